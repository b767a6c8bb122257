/*
 * Shows the project's stored guides in the scene, makes them available for picking and removes
 * them. The project is the source: rendering empties the guide group and rebuilds it from the
 * stored guides, so whoever changes them must render again. The drawn lines are finite, while
 * picking treats the same guides as endless.
 */
import { Vector3 } from "three";
import { asList } from "../../../shell/asList";
import { commitProject } from "../../../shell/view/projectStore";
import { projectBounds } from "../../../shell/view/scene/projectBounds";
import { workspace } from "../../../shell/view/workspaceState";
import { readGuides } from "../../guides";
import { emptyGroup, markDashedLine } from "../sceneMarks";
import type { ClientPoint } from "../screen";
import { pickLineSnap } from "../snapping/lineSnap";
import type { SnapLine, SnapResult } from "../snapping/snapResult";

/** The project's guides as endless lines. */
export function guideSnapLines(): SnapLine[] {
  return readGuides(workspace.currentProject).map(({ id, a, b, surfaceNormal }) => ({
    a: new Vector3().copy(a),
    b: new Vector3().copy(b),
    infinite: true,
    guideId: id,
    surfaceNormal: surfaceNormal && new Vector3().copy(surfaceNormal),
  }));
}

/** Half the length at which guides are drawn: well beyond everything in the room. */
export function guideReach(): number {
  const size = projectBounds().getSize(new Vector3());
  // Bounds of 4000 by 3000 by 0 have a diagonal of 5000 and give 7500; small or empty ones get
  // 5000.
  return Math.max(5000, 1.5 * size.length());
}

/** The segment from `a` to `b`, extended about its middle to `reach` on either side. */
export function extendGuideLine(a: Vector3, b: Vector3, reach: number): [Vector3, Vector3] {
  // Ends less than 1 apart are too close to give a dependable direction, so the segment is
  // returned as it is, in copies.
  if (a.distanceToSquared(b) < 1) return [a.clone(), b.clone()];
  const middle = a.clone().lerp(b, 0.5);
  const half = b.clone().sub(a).setLength(reach);
  // The first end must be computed first, because `add` changes `middle` itself. From 0 to 1000
  // with a reach of 5000, the line runs from -4500 to 5500.
  return [middle.clone().sub(half), middle.add(half)];
}

export function renderGuides(): void {
  const { guideLineGroup } = workspace;
  emptyGroup(guideLineGroup);
  const guides = guideSnapLines();
  if (guides.length === 0) return;
  const reach = guideReach();
  for (const { a, b } of guides) {
    guideLineGroup.add(markDashedLine(extendGuideLine(a, b, reach), "#168cff", 44, [55, 28]));
  }
}

export function pickGuideLine(event: ClientPoint, radius = 12): SnapResult | null {
  const { camera, renderer } = workspace;
  return pickLineSnap(event, camera, renderer.domElement, guideSnapLines(), radius);
}

export function removeGuide(guideId: string): void {
  const { currentProject: project } = workspace;
  // Compares ids as text, so an id stored as a number is found too.
  project.guides = asList(project.guides).filter((guide) => String(guide?.id) !== guideId);
  commitProject();
  renderGuides();
}
