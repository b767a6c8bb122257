import { renderScene } from "../../page/shell/view/scene/renderLoop";
import { workspace } from "../../page/shell/view/workspaceState";
import { fitCameraToProject } from "../../page/workspace/view/cameraViews";
import { commitEdit } from "../../page/workspace/view/refreshWorkspace";
import { changeAllWidths, changeWidth } from "./changeWidth";
import { median } from "./timing";

const { renderer } = workspace;
const render = renderer.render.bind(renderer);
/** Pictures are drawn only where they are measured. */
let isDrawing = false;
renderer.render = (scene, camera) => isDrawing && render(scene, camera);
// Filling pixels is left out: it depends on the graphics card, and there may be none.
for (const name of ["clear", "drawArrays", "drawElements"] as const) {
  renderer.getContext()[name] = () => {};
}

function drawPicture() {
  isDrawing = true;
  renderScene();
  isDrawing = false;
}

/** With the whole project in the view, while the camera moves: shadows are not drawn again. */
export function drawCalls(): number {
  fitCameraToProject();
  drawPicture();
  drawPicture();
  return renderer.info.render.calls;
}

export const picture = (): Promise<number> => median(30, drawPicture);

async function changeAndDraw(change: () => void) {
  change();
  commitEdit();
  // Fittings whose files are loaded join their models within a few microtasks.
  for (let turn = 0; turn < 5; turn += 1) await Promise.resolve();
  drawPicture();
}

export const editOne = (): Promise<number> =>
  median(30, (index) => changeAndDraw(() => changeWidth(index)));
export const editAll = (): Promise<number> => median(6, () => changeAndDraw(changeAllWidths));

/** How many more geometries, textures and shaders the graphics card holds after many edits. */
export async function gpuGrowth(): Promise<number> {
  const countAfter = async (edits: number) => {
    for (let index = 0; index < edits; index += 1)
      await changeAndDraw(() => changeWidth(index % 8));
    const { memory, programs } = renderer.info;
    return memory.geometries + memory.textures + programs!.length;
  };
  const settled = await countAfter(16);
  return (await countAfter(296)) - settled;
}
