/*
 * Marks one item at a time with a tinted box and its edges, both made once when the module loads.
 * Showing an item clears the group, fits the two objects to the item's envelope and adds them
 * again; without an item the group stays empty.
 */
import { BoxGeometry, EdgesGeometry, MathUtils, Mesh, MeshBasicMaterial } from "three";
import { LineMaterial } from "three/addons/lines/LineMaterial.js";
import { LineSegments2 } from "three/addons/lines/LineSegments2.js";
import { LineSegmentsGeometry } from "three/addons/lines/LineSegmentsGeometry.js";
import type { ProjectItem } from "../../shell/projectRecord";
import { workspace } from "../../shell/view/workspaceState";
import { envelopeOf } from "./itemPoints";

const color = 0x168cff;
const box = new BoxGeometry(1, 1, 1);

/** One box for every item: it is only stretched and moved, so hovering makes nothing new. */
const tint = new Mesh(
  box,
  new MeshBasicMaterial({
    ...{ color, opacity: 0.1, transparent: true },
    ...{ depthTest: false, depthWrite: false, toneMapped: false },
  }),
);
const edges = new LineSegments2(
  new LineSegmentsGeometry().fromEdgesGeometry(new EdgesGeometry(box)),
  new LineMaterial({
    ...{ color, linewidth: 2, opacity: 0.9, transparent: true },
    ...{ depthTest: false, toneMapped: false },
  }),
);
// Neither part tests depth, so these orders put the edges over the tint.
tint.renderOrder = 27;
edges.renderOrder = 28;

/** Draws the box around an item, or removes it. */
export function showSelectionBox(item: ProjectItem | null | undefined): void {
  const { selectionBoxGroup } = workspace;
  selectionBoxGroup.clear();
  if (!item) return;
  const { width, totalHeight, depth, turn, center } = envelopeOf(item);
  for (const part of [tint, edges]) {
    // The cube has sides of 1, so the scale is the size itself. The lower limit of 1 keeps a flat
    // item from giving a zero scale.
    part.scale.set(Math.max(1, width), Math.max(1, totalHeight), Math.max(1, depth));
    part.position.set(center.x, center.y, center.z);
    part.rotation.set(
      ...([turn.x, turn.y, turn.z].map(MathUtils.degToRad) as [number, number, number]),
    );
  }
  selectionBoxGroup.add(tint, edges);
}
