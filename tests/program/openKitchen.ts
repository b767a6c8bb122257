/*
 * Starts the program with a finished project, so that a walk needn't build one. The items become a
 * project document, which is written as JSON and uploaded through the page's file input. The
 * caller gets the program, readers of its store and a projection for mouse clicks.
 */
import { writeFileSync } from "node:fs";
import { join } from "node:path";
import { createProjectDocument } from "../../page/shell/project/projectDocument";
import type { ProjectItem } from "../../page/shell/project/projectRecord";
import { sampleRoom } from "../samples/sampleKitchen";
import { openProgram } from "./openProgram";
import { pointsOnScreen, readingOf, smallWindow } from "./roomOnScreen";

const camera = [3400, 2400, -4200] as [number, number, number];
const target = [1600, 600, -400] as [number, number, number];

/** Opens the program with these items in a room, seen from a fixed place. */
export async function openKitchen(items: ProjectItem[]) {
  const program = await openProgram();
  const { page, folders } = program;
  await page.setViewport(smallWindow);
  await page.waitForSelector("body:not([aria-busy])");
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
  // The hint bears the project's name, so it shows that this very file has been loaded.
  await page.waitForFunction(
    () => document.querySelector("#viewerHint")?.textContent === "Projekt „Kuhinja” je učitan.",
  );
  // The projection is a snapshot, so it's taken after the project has set its camera.
  return { ...program, ...readingOf(page), at: await pointsOnScreen(page) };
}
