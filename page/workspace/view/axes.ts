/*
 * Draws three coloured, lettered lines from the room's corner into the shared axes group and
 * remembers whether the user wants them shown. A redraw replaces lines and letters but reuses
 * their materials, then applies the current choice, so a rebuild doesn't bring hidden axes back.
 * Toggling only flips the group's visibility and the button and stores the choice, without drawing
 * anything anew.
 */
import {
  BufferGeometry,
  CanvasTexture,
  Line,
  LineBasicMaterial,
  Sprite,
  SpriteMaterial,
  SRGBColorSpace,
  Vector3,
} from "three";
import { el, elementById } from "../../shell/view/dom";
import { pageStore } from "../../shell/view/pageStore";
import { workspace } from "../../shell/view/workspaceState";

const storeKey = "ombrel-show-axes";

/** The materials live as long as the page; only the lines follow the room's size. */
const axes = (
  [
    ["X", "#d62f2f"],
    ["Y", "#1976d2"],
    ["Z", "#28a745"],
  ] as const
).map(([letter, color]) => ({
  line: new LineBasicMaterial({ color, depthTest: false, toneMapped: false }),
  letter,
  color,
  label: null as SpriteMaterial | null,
}));

/** Draws the room's axes from its corner; called after every rebuild. */
export function renderAxes(): void {
  const { axesGroup, currentProject } = workspace;
  const { roomLength, roomWidth, roomHeight, wallDepth } = currentProject.defaults ?? {};
  // A missing or zero wall depth counts as 100, so the corner then lies at x 50 and z -50.
  const half = (wallDepth || 100) / 2;
  const corner = new Vector3(half, 4, -half);
  const ends = [
    new Vector3(roomLength || 4000, 0, 0),
    new Vector3(0, roomHeight || 2600, 0),
    new Vector3(0, 0, -(roomWidth || 3000)),
  ];
  // Each line has a geometry of its own, which `clear` would not free. The sprites are passed over
  // because three.js gives them one common geometry.
  for (const object of axesGroup.children) if (object instanceof Line) object.geometry.dispose();
  axesGroup.clear();
  axes.forEach((axis, index) => {
    // `add` changes the vector inside `ends`, which is built anew on each call. A room 4000 long
    // with half a wall of 50 ends its X axis at 4050.
    const end = ends[index].add(corner);
    const line = new Line(new BufferGeometry().setFromPoints([corner, end]), axis.line);
    line.renderOrder = 40;
    axis.label ??= letterMaterial(axis.letter, axis.color);
    const label = new Sprite(axis.label);
    label.position.copy(end);
    label.scale.set(95, 95, 1);
    label.renderOrder = 41;
    axesGroup.add(line, label);
  });
  showAxesState();
}

function letterMaterial(letter: string, color: string): SpriteMaterial {
  const canvas = el("canvas", { width: 96, height: 96 });
  const context = canvas.getContext("2d")!;
  context.font = "bold 62px Arial";
  context.textAlign = "center";
  context.textBaseline = "middle";
  context.fillStyle = color;
  context.fillText(letter, 48, 49);
  const map = new CanvasTexture(canvas);
  // Canvas colours are sRGB. Without this mark the letter would come out paler than its line.
  map.colorSpace = SRGBColorSpace;
  return new SpriteMaterial({ map, depthTest: false, transparent: true, toneMapped: false });
}

/** The choice of the last run. */
export function loadAxesChoice(): void {
  // Anything but the stored text "false" shows the axes, so they are on until the user hides them.
  workspace.axesVisible = pageStore.get(storeKey) !== "false";
}

export function toggleAxes(): void {
  workspace.axesVisible = !workspace.axesVisible;
  pageStore.set(storeKey, String(workspace.axesVisible));
  showAxesState();
}

function showAxesState() {
  workspace.axesGroup.visible = workspace.axesVisible;
  elementById("toggleAxes")?.classList.toggle("active", workspace.axesVisible);
}
