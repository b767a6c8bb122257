import { type Intersection, type Object3D, type Plane, Raycaster, Vector3 } from "three";
import { familyOf } from "../../elements/families";
import { workspace } from "../../shell/view/workspaceState";
import type { ToolName } from "./activeTool";
import { itemById } from "./itemPoints";
import { Screen } from "./screen";
import { isShown, worldNormal } from "./snapping/snapPicker";

/**
 * One tool of the 3D view. Tools get a pointer event in the order of `tools.ts`, until one returns
 * `true`.
 */
export interface SceneTool {
  press?(pointer: ScenePointer): boolean;
  move?(pointer: ScenePointer): boolean;
  release?(pointer: ScenePointer): boolean;
  doubleClick?(pointer: ScenePointer): boolean;
  /** The system took the pointer away in the middle of a drag. */
  interrupt?(): void;
  /** The pointer left the view. */
  leave?(): void;
  /** Called when the active tool changes; cancels everything in progress. */
  end?(next: ToolName | null): void;
}

const raycaster = new Raycaster();

/** One pointer event over the 3D view. Its ray is cast once, and all tools share the hits. */
export class ScenePointer {
  private pickableHits: Intersection[] | null = null;

  constructor(readonly event: MouseEvent) {}

  get isLeft(): boolean {
    return this.event.button === 0;
  }

  get isRight(): boolean {
    return this.event.button === 2;
  }

  /** Visible meshes under the pointer, nearest first, but what lies in a wall comes before that wall. */
  get hits(): readonly Intersection[] {
    this.pickableHits ??= openingFirst(this.cast(workspace.pickableMeshes));
    return this.pickableHits;
  }

  /** The visible ones of these objects under the pointer, nearest first. */
  cast(objects: Object3D[]): Intersection[] {
    this.aim();
    return raycaster.intersectObjects(objects, false).filter(({ object }) => isShown(object));
  }

  /** Where the pointer meets a plane. */
  on(plane: Plane): Vector3 | null {
    this.aim();
    return raycaster.ray.intersectPlane(plane, new Vector3());
  }

  private aim() {
    const { camera, renderer } = workspace;
    new Screen(camera, renderer.domElement, this.event).aim(raycaster.ray);
  }
}

/** A window or door whose front lies in or behind a wall's face could never be clicked otherwise. */
function openingFirst(hits: Intersection[]): Intersection[] {
  const [first] = hits;
  const wall = itemById(first?.object.userData.itemId);
  if (wall?.type !== "wall") return hits;
  const normal = worldNormal(first);
  const opening = hits.find(({ object, point }) => {
    const item = itemById(object.userData.itemId);
    const depth = normal.dot(first.point) - normal.dot(point);
    // A mirror on the wall's other face is hidden by the wall.
    return item && familyOf(item)?.liesOnWall && depth < (wall.depth ?? 100) - 1;
  });
  return opening ? [opening, ...hits.filter((hit) => hit !== opening)] : hits;
}
