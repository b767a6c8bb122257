import type { Page } from "puppeteer-core";
import { PerspectiveCamera, Vector3 } from "three";
import type { ProjectItem, ProjectRecord } from "../../page/shell/project/projectRecord";

/** Where a point of the room lies in the window. */
export type PointOnScreen = (x: number, y: number, z: number) => [x: number, y: number];

/** A window for walks. Without a graphics card, every pixel takes its time. */
export const smallWindow = { width: 1200, height: 760, deviceScaleFactor: 0.25 };

/** For the current position of the camera. */
export async function pointsOnScreen(page: Page): Promise<PointOnScreen> {
  const { camera, scene } = await page.evaluate(() => {
    window.dispatchEvent(new Event("pagehide")); // the page stores its view
    const key = Object.keys(sessionStorage).find((name) => name.startsWith("ombrel-camera-view-"))!;
    const { left, top, width, height } = document.querySelector("#scene")!.getBoundingClientRect();
    return { camera: JSON.parse(sessionStorage[key]), scene: { left, top, width, height } };
  });
  const eye = new PerspectiveCamera(38, scene.width / scene.height, 2, 20_000);
  eye.position.fromArray(camera.position);
  eye.lookAt(new Vector3().fromArray(camera.target));
  eye.updateMatrixWorld();
  return (x, y, z) => {
    const place = new Vector3(x, y, z).project(eye);
    const right = scene.left + ((place.x + 1) * scene.width) / 2;
    return [right, scene.top + ((1 - place.y) * scene.height) / 2];
  };
}

/** Draws an entry of the element list into the 3D view. The browser takes its time to begin a drag. */
export async function dropIntoRoom(page: Page, kind: string): Promise<void> {
  const entry = `[data-kind="${kind}"]`;
  const [source, scene] = [(await page.$(entry))!, (await page.$("#scene"))!];
  await source.drag(scene);
  await page.waitForSelector(`${entry}.dragging`);
  await scene.drop(source);
}

/** Reads the page's store and the screen. */
export function readingOf(page: Page) {
  const storedText = (key: string): Promise<string | undefined> =>
    page.evaluate(async (key) => {
      const [{ name }] = await indexedDB.databases();
      const read = <Value>(request: IDBRequest<Value>) =>
        new Promise<Value>((resolve) => {
          request.onsuccess = () => resolve(request.result);
        });
      const database = await read(indexedDB.open(name!));
      const texts = database.transaction("texts").objectStore("texts");
      const text = await read<string | undefined>(texts.get(key));
      database.close();
      return text;
    }, key);
  const storedItems = async () =>
    (JSON.parse((await storedText("ombrel-project-v2"))!) as ProjectRecord).items;

  return {
    /** A text of the page's store; undefined when there is none. */
    storedText,
    storedItems,
    /** The item as it is stored now. */
    stored: async (itemId: string): Promise<Partial<ProjectItem>> =>
      (await storedItems()).find(({ id }) => id === itemId) ?? {},
    textOf: (selector: string) => page.$eval(selector, (element) => element.textContent),
  };
}
