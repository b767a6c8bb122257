/*
 * Keeps one guide that is being pulled away from a picked edge, from the pick until it is saved in
 * the project or dropped. The start fixes a plane to drag on and the directions allowed; pointer
 * moves then become a signed offset along one of them, and each change redraws the preview and the
 * readout. Committing ends the draft before it writes the shifted guide. The draft sits in a
 * module variable, so starting another one replaces it.
 */
import { Plane, Vector3 } from "three";
import { axes } from "../../../elements/geometry";
import { asList } from "../../../shell/asList";
import { newId } from "../../../shell/newId";
import { showHint } from "../../../shell/view/messageLine";
import { commitProject } from "../../../shell/view/projectStore";
import { workspace } from "../../../shell/view/workspaceState";
import { axisColor, dominantAxis } from "../../axis";
import { resetOperationValue, showOperationReadout } from "../input/operationReadout";
import { emptyGroup, markDashedLine, markLine } from "../sceneMarks";
import type { ScenePointer } from "../sceneTool";
import { extendGuideLine, guideReach, renderGuides } from "./guideLines";

export interface GuideEdge {
  a: Vector3;
  b: Vector3;
  /** Of the face that the edge was picked on. */
  surfaceNormal: Vector3 | null;
}

/** A guide that is being moved away from its edge. */
interface GuideDraft {
  /** The edge, extended to a guide's length. */
  ends: [Vector3, Vector3];
  middle: Vector3;
  surfaceNormal: Vector3 | null;
  dragPlane: Plane;
  directions: Vector3[];
  direction: Vector3;
  /** Signed, along `direction`. */
  offset: number;
}

let draft: GuideDraft | null = null;

export const hasGuideDraft = (): boolean => draft !== null;

/** A guide moves within the edge's face; without one, level or along the axes that cross the edge. */
function offsetDirections({ a, b, surfaceNormal }: GuideEdge): Vector3[] {
  const along = b.clone().sub(a).normalize();
  // The cross product is square to the edge and lies in the face. It shrinks to zero when the
  // normal runs along the edge, and then the choices below apply.
  const inFace = surfaceNormal?.clone().cross(along);
  if (inFace && inFace.lengthSq() > 1e-12) return [inFace.normalize()];
  // An edge within about 11 degrees of level moves sideways at its own height: one along X, (1, 0,
  // 0), gets the direction (0, 0, 1).
  if (Math.abs(along.y) < 0.2) return [new Vector3(-along.z, 0, along.x).normalize()];
  // Drops an axis within about 23 degrees of the edge, since moving along it would hardly leave
  // the line. An upright edge keeps X and Z. No more than one axis can be that close, so a first
  // direction remains.
  return axes
    .map((_, index) => new Vector3().setComponent(index, 1))
    .filter((axis) => Math.abs(axis.dot(along)) < 0.92);
}

export function startGuideFromEdge(edge: GuideEdge): void {
  const surfaceNormal = edge.surfaceNormal?.clone().normalize() ?? null;
  const middle = edge.a.clone().lerp(edge.b, 0.5);
  // Without a face, the drag plane faces the camera and passes through the edge's middle.
  const facing = surfaceNormal ?? workspace.camera.getWorldDirection(new Vector3());
  const directions = offsetDirections(edge);
  draft = {
    ends: extendGuideLine(edge.a, edge.b, guideReach()),
    middle,
    surfaceNormal,
    dragPlane: new Plane().setFromNormalAndCoplanarPoint(facing, middle),
    directions,
    direction: directions[0],
    offset: 0,
  };
  resetOperationValue();
  previewGuideOffset(draft);
}

export function followGuideOffset(pointer: ScenePointer): void {
  const delta = draft && pointer.on(draft.dragPlane)?.sub(draft.middle);
  if (!draft || !delta) return;
  // The direction that the pointer has followed furthest wins, and a tie keeps the earlier one.
  // With X and Z allowed, a delta of (30, 0, -80) selects Z and an offset of -80.
  draft.direction = draft.directions.reduce((best, direction) =>
    Math.abs(delta.dot(direction)) > Math.abs(delta.dot(best)) ? direction : best,
  );
  draft.offset = delta.dot(draft.direction);
  previewGuideOffset(draft);
}

function previewGuideOffset({ ends, middle, direction, offset }: GuideDraft) {
  // Works on clones: the draft's ends must stay on the edge, because each offset counts from
  // there.
  const shifted = (point: Vector3) => point.clone().addScaledVector(direction, offset);
  // `dominantAxis` ignores vectors as short as a unit one.
  const axis = dominantAxis(direction.clone().setLength(100));
  const color = axisColor(axis);
  emptyGroup(workspace.measureDraftGroup);
  workspace.measureDraftGroup.add(
    markDashedLine(ends.map(shifted), color, 47, [45, 22]),
    markLine([middle, shifted(middle)], color, 47),
  );
  showOperationReadout("measure", Math.abs(offset), axis);
}

/** Lays the guide at its current offset, or at a typed distance on that side. False without a draft. */
export function commitGuide(length: number | null = null): boolean {
  if (!draft) return false;
  const { ends, direction, surfaceNormal, offset: dragged } = draft;
  // A typed length gives the size and the drag gives the side: 50 typed after a drag to -30 lays
  // the guide at -50. Without a drag the side is positive.
  const offset = length === null ? dragged : Math.abs(length) * (dragged < 0 ? -1 : 1);
  dropGuideDraft();
  // Too close to the edge to save, yet the draft has ended, so the caller still learns that the
  // confirmation was used. From 0.5 upwards the rounded distance is at least 1.
  if (Math.abs(offset) < 0.5) return true;
  const [a, b] = ends.map((end) => ({ ...end.addScaledVector(direction, offset) }));
  const distance = Math.round(Math.abs(offset));
  const guide = {
    id: newId(),
    a,
    b,
    distance,
    surfaceNormal: surfaceNormal && { ...surfaceNormal },
  };
  const { currentProject: project } = workspace;
  project.guides = [...asList(project.guides), guide];
  commitProject();
  renderGuides();
  showHint(`Vodilica je zabilježena na ${distance} mm.`);
  return true;
}

export function dropGuideDraft(): void {
  if (!draft) return;
  draft = null;
  emptyGroup(workspace.measureDraftGroup);
  resetOperationValue();
  showOperationReadout("measure");
}
