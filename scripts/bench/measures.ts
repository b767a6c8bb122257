/*
 * Turns single user actions into functions that time them, and joins them with the picture and CNC
 * measures in one object on globalThis. They work on the open project and the shared workspace, so
 * one measure leaves its traces for the next: changed widths, another selection, a new cutting
 * layout. The drag and the cost report press the page's own buttons and press them again to leave
 * the tool or dialog.
 */
import { type PerspectiveCamera, Vector3 } from "three";
import { elementContext } from "../../page/elements/view/elementContext";
import { elementModelOf } from "../../page/elements/view/rebuildScene";
import { collectProjectPartLists } from "../../page/partlists/elementPartList";
import { optimizeCutting } from "../../page/production/cutting/optimizeCutting";
import { setCurrentLayout } from "../../page/production/view/currentLayout";
import { gatherForCutting } from "../../page/production/view/gatherForCutting";
import { loadPackingSolver } from "../../page/production/view/loadPackingSolver";
import { control } from "../../page/shell/view/dom";
import { commitProject } from "../../page/shell/view/projectStore";
import { workspace } from "../../page/shell/view/workspaceState";
import { refreshWorkspace } from "../../page/workspace/view/refreshWorkspace";
import { selectItem } from "../../page/workspace/view/selection/selection";
import { changeWidth } from "./changeWidth";
import { cncExport, cncViewOn, withCncView } from "./cncMeasures";
import { drawCalls, editAll, editOne, gpuGrowth, picture } from "./pictureMeasures";
import { cabinets, median } from "./timing";

/**
 * Runs inside the program's page, on its own state: what one action of the user costs the window's
 * thread.
 */

const commit = () =>
  median(45, (index) => {
    // Without a new width there would be no change to commit, and caches could answer.
    changeWidth(index);
    commitProject();
  });

const selection = () =>
  median(60, (index) => {
    const items = cabinets();
    // Steps of seven: with 10 cabinets the runs select 0, 7, 4, 1 and so on. Unless the number of
    // cabinets is a multiple of 7, all have their turn before one is repeated.
    selectItem(items[(7 * index) % items.length].id);
  });

const rebuild = () =>
  median(15, (index) => {
    changeWidth(index);
    // Unlike commit, this leaves out commitProject and calls the refresh directly.
    refreshWorkspace();
  });

/** One move of the pointer while a cabinet is drawn over others and finds their points. */
async function drag(): Promise<number> {
  const view = workspace.renderer.domElement;
  const { left, top, width, height } = view.getBoundingClientRect();
  const eye = workspace.camera as PerspectiveCamera;
  // Turns a point in the room into window coordinates: projected x from -1 to 1 spans the view's
  // width, and y is flipped. It works on a clone because project overwrites its vector.
  const send = (name: string, target: Vector3, buttons: number) => {
    const { x, y } = target.clone().project(eye);
    const init = {
      ...{ clientX: left + ((x + 1) * width) / 2, clientY: top + ((1 - y) * height) / 2 },
      ...{ bubbles: true, pointerId: 1, isPrimary: true, button: 0, buttons },
    };
    view.dispatchEvent(new PointerEvent(name, init));
  };
  // The browser's own method throws for a pointer id that belongs to no active pointer, as with
  // these made-up events.
  view.setPointerCapture = () => {}; // no real pointer presses
  const items = cabinets();
  const front = (index: number, up: number) => {
    const model = elementModelOf(items[index % items.length].id)!;
    return model.localToWorld(new Vector3(290, up, -300));
  };
  selectItem(items[1].id);
  control("chooseMove").click();
  send("pointerdown", front(1, 400), 1);
  // The first move aims at cabinet 2 at height 100, the last at cabinet 6 at height 990.
  // dispatchEvent returns after the listeners have run, so their work is in the time.
  const spent = await median(90, (index) =>
    send("pointermove", front(2 + (index % 5), 100 + 10 * index), 1),
  );
  // No pointerup is sent: Escape and a second press of the button take its place.
  document.dispatchEvent(new KeyboardEvent("keydown", { key: "Escape", bubbles: true }));
  control("chooseMove").click();
  return spent;
}

const partLists = () => median(45, () => collectProjectPartLists(elementContext()));

/** A short search: how good layouts are is measured on jobs with a known reference. */
const layout = () =>
  median(1, async () => {
    // Gathering the pieces, the search and setting the layout are all in the one measured run. The
    // fingerprint comes from the same gathering as the pieces that were cut.
    const { toCut, fingerprint, notFromSheets } = gatherForCutting();
    const groups = await optimizeCutting(toCut, loadPackingSolver, { timeLimit: 0.2 });
    setCurrentLayout({ groups, fingerprint, notFromSheets, piecesLeftOut: 0 });
  });

const costReport = () =>
  median(15, () => {
    // Closing is part of the time too, and lets the next run start from a closed report.
    control("openCosting").click();
    control("vtCloseCost").click();
  });

/** The functions that `bench.ts` calls from outside. */
export const measures = {
  ...{ commit, selection, rebuild, drag, partLists, layout, costReport },
  ...{ drawCalls, picture, editOne, editAll, gpuGrowth, cncViewOn },
  cncExport: withCncView(cncExport),
  drawCallsWithCnc: withCncView(drawCalls),
  pictureWithCnc: withCncView(picture),
  editOneWithCnc: withCncView(editOne),
};
// Code outside the page can't reach a module's exports by name, but it can reach a global.
Object.assign(globalThis, { measures });
