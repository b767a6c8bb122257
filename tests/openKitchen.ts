/*
 * Gives tests a running program that already shows a known room, with ways to point into that room
 * and to read back what was saved. The items go in through the page's own file input as a project
 * file, so loading is exercised too. A second camera in the test process, with the same position
 * and target, turns points of the room into points of the window. Reads of the store run inside
 * the page, where its IndexedDB lives.
 */
import { writeFileSync } from "node:fs";
import { join } from "node:path";
import { PerspectiveCamera, Vector3 } from "three";
import { createProjectDocument } from "../page/shell/projectDocument";
import type { ProjectItem, ProjectRecord } from "../page/shell/projectRecord";
import { type OpenProgram, openProgram } from "./openProgram";
import { sampleRoom } from "./sampleKitchen";

export interface OpenKitchen extends OpenProgram {
  /** Where a point of the room lies in the window. */
  at(x: number, y: number, z: number): [x: number, y: number];
  /** The item as it is stored now. */
  stored(itemId: string): Promise<Partial<ProjectItem>>;
  /** A text of the page's store; undefined when there is none. */
  storedText(key: string): Promise<string | undefined>;
  textOf(selector: string): Promise<string | null>;
}

const camera = [3400, 2400, -4200] as [number, number, number];
const target = [1600, 600, -400] as [number, number, number];

/** Opens the program with these items in a room, seen from a fixed place. */
export async function openKitchen(items: ProjectItem[]): Promise<OpenKitchen> {
  const program = await openProgram();
  const { page, folders } = program;
  // Without a graphics card, every pixel takes its time.
  await page.setViewport({ width: 1200, height: 760, deviceScaleFactor: 0.5 });
  await page.waitForSelector("#drawLine:disabled, #drawLine[aria-pressed]");
  const kitchen = createProjectDocument(
    {
      ...{ project: sampleRoom(items), view: { camera, target } },
      ...{ offerCostSnapshot: null, offerPresentation: null },
    },
    new Date(),
  );
  const file = join(folders.documents, "kitchen.json");
  writeFileSync(file, JSON.stringify(kitchen));
  const input = await page.$("input#projectFile");
  await input!.uploadFile(file);
  await page.waitForFunction(() => !document.body.classList.contains("home-mode"));
  await page.waitForFunction(
    () => document.querySelector("#viewerHint")?.textContent === "Projekt „Kuhinja” je učitan.",
  );
  const view = await page.$eval("#scene", (scene) => {
    const { left, top, width, height } = scene.getBoundingClientRect();
    return { left, top, width, height };
  });
  // at() is right only while these numbers agree with the page's own camera, and `view` is
  // measured once, so the window must keep its size afterwards.
  const eye = new PerspectiveCamera(38, view.width / view.height, 2, 20_000);
  eye.position.set(...camera);
  eye.lookAt(...target);
  // No renderer updates this camera, and project() needs its inverse world matrix.
  eye.updateMatrixWorld();

  const storedText = (key: string) =>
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

  return {
    ...program,
    storedText,
    at(x, y, z) {
      const place = new Vector3(x, y, z).project(eye);
      // Projected coordinates run from -1 to 1, with y upwards. In a view 800 wide that starts at
      // 100, x = 0 gives 100 + 1 * 800 / 2 = 500, and y = 1 gives the top edge.
      const right = view.left + ((place.x + 1) * view.width) / 2;
      return [right, view.top + ((1 - place.y) * view.height) / 2];
    },
    async stored(itemId) {
      const text = await storedText("ombrel-project-v2");
      const project = JSON.parse(text!) as ProjectRecord;
      // An item that is not in the project gives an empty object, so a test can compare it or poll
      // for it without a throw.
      return project.items.find(({ id }) => id === itemId) ?? {};
    },
    textOf: (selector) => page.$eval(selector, (element) => element.textContent),
  };
}
