import { buildCncArchive } from "../../page/cnc/export/buildCncArchive";
import { prepareCncExport } from "../../page/cnc/export/prepareCncExport";
import { readCncModel } from "../../page/cnc/view/readCncModel";
import { elementModelOf } from "../../page/elements/view/rebuildScene";
import { control } from "../../page/shell/view/dom";
import { cabinets, median } from "./timing";

/** Presses the button; the first press also loads the rules. */
async function switchView(): Promise<void> {
  const button = control("cncView");
  const wasOn = button.getAttribute("aria-pressed");
  button.click();
  while (button.getAttribute("aria-pressed") === wasOn)
    await new Promise((next) => setTimeout(next));
}

/** Runs a measurement with the CNC view on. */
export const withCncView =
  (measure: () => number | Promise<number>) => async (): Promise<number> => {
    await switchView();
    try {
      return await measure();
    } finally {
      await switchView();
    }
  };

/** Once, so that no geometry is in the cache yet. */
export async function cncViewOn(): Promise<number> {
  const spent = await median(1, switchView);
  await switchView();
  return spent;
}

/** A tall unit, from reading its model to the bytes of the archive. */
export function cncExport(): Promise<number> {
  const item = cabinets().find(({ model }) => model === "HIGH_PANTRY")!;
  return median(9, () => {
    const prepared = prepareCncExport(item, readCncModel(elementModelOf(item.id)!), [], "homag");
    if ("refusal" in prepared) throw new Error(prepared.refusal);
    buildCncArchive(prepared);
  });
}
