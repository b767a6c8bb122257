import {
  type Mesh,
  type Object3D,
  type PerspectiveCamera,
  Plane,
  type Ray,
  Raycaster,
  Vector3,
} from "three";
import type { Axis } from "../../elements/geometry";
import { MeasureOverlay } from "./measureOverlay";
import type { ScenePointer, SceneTool } from "./sceneTool";
import { type ClientPoint, isDrag, type Pixel, Screen } from "./screen";
import { perpendicularFootOnFace, SnapPicker } from "./snapping/snapPicker";
import type { SnapResult } from "./snapping/snapResult";

/** A drag from its press to its end; every callback gets the same record. */
export interface DragRecord {
  object: Object3D;
  /** In the parent's frame. */
  start: Vector3;
  worldStart: Vector3;
  /** The grabbed point. */
  source: Vector3;
  /** From the pointer to the grabbed point on the screen, so that the object doesn't jump at first. */
  besidePointer: Pixel;
  /** The grabbed point is a corner. */
  isCorner: boolean;
  /** Through the grabbed point, parallel to the screen. */
  plane: Plane;
  /** The lowest vertical offset that the drag may reach. */
  offsetToFloor: number;
  pointerId: number;
  press: ClientPoint;
  moved: boolean;
  /** The point, edge or face on which the grabbed point lies exactly. */
  snap: SnapResult | null;
  /** Restored at the end. */
  controlsEnabled: boolean;
}

/** How an object follows the pointer while its point snaps to nothing. */
export type Freedom = "level" | "vertical" | "screen";

interface MoveToolOptions<Target extends object> {
  view(): { element: HTMLElement; camera: PerspectiveCamera; controls: { enabled: boolean } };
  enabled(): boolean;
  /** The meshes to snap to; during a drag without the dragged object. */
  meshes(drag?: DragRecord & Target): Mesh[];
  /** Replaces the snap of a press where the pointer means something else. */
  grab(snap: SnapResult | null, pointer: ScenePointer): SnapResult | null;
  /**
   * The target of a press. Null leaves the press to other tools; a result without `object` only
   * consumes it.
   */
  resolve(snap: SnapResult): (Target & { object?: Object3D }) | null;
  /** The vertical offset that puts the object on the floor; negative where there is room below. */
  offsetToFloor(target: Target & { object: Object3D }): number;
  freedom(drag: DragRecord & Target, event: PointerEvent): Freedom;
  /** The offset of an object that follows a surface under the pointer instead. */
  offsetOnSurface(drag: DragRecord & Target, ray: Ray, freedom: Freedom): Vector3 | null;
  /** The offset that takes the object to a snap; null for a snap that doesn't count. */
  offsetToSnap(drag: DragRecord & Target, snap: SnapResult, freedom: Freedom): Vector3 | null;
  onStart?(drag: DragRecord & Target): void;
  /** After each step. */
  onPreview?(drag: DragRecord & Target): void;
  /** `typed` is true when the distance was typed instead of dragged. */
  onCommit(drag: DragRecord & Target, typed: boolean): void;
  onCancel?(drag: DragRecord & Target): void;
  /** A guide near the pointer wins over the model. */
  pickGuide?(event: PointerEvent): SnapResult | null;
}

export interface MoveTool extends SceneTool {
  cancel(): void;
  /** Ends a drag with an exact distance; false without a drag. */
  commitDistance(value: number, axis: Axis | null): boolean;
  /** Ends a drag at its current position; false without a drag. */
  commit(): boolean;
  draw(): void;
  readonly active: boolean;
}

/** A flatter ray meets a level plane so far away that one pixel would move the object by metres. */
const leastSlope = 0.1;

/** Drags an object by one of its points, which snaps to the points, edges and faces of others. */
export function createMoveTool<Target extends object>(options: MoveToolOptions<Target>): MoveTool {
  type Drag = DragRecord & Target;
  const picker = new SnapPicker();
  const raycaster = new Raycaster();
  let drag: Drag | null = null;
  let ownOverlay: MeasureOverlay | null = null;

  function overlay(): MeasureOverlay {
    if (!ownOverlay) {
      const { element, camera } = options.view();
      ownOverlay = new MeasureOverlay(element.parentElement!, camera);
      ownOverlay.svg.removeAttribute("data-measure-overlay");
      ownOverlay.svg.dataset.moveOverlay = "";
    }
    return ownOverlay;
  }

  function pick(
    event: PointerEvent,
    during?: Drag,
    counts?: (snap: SnapResult) => boolean,
  ): SnapResult | null {
    const { camera, element } = options.view();
    return picker.pick(event, camera, element, options.meshes(during), { counts });
  }

  function start(event: PointerEvent, snap: SnapResult, target: Target & { object: Object3D }) {
    const { element, camera, controls } = options.view();
    const { object } = target;
    object.updateWorldMatrix(true, true);
    const source = snap.point.clone();
    const screen = new Screen(camera, element, event);
    const { x, y } = screen.project(source) ?? screen.pointer;
    const facing = camera.getWorldDirection(new Vector3());
    drag = {
      ...target,
      start: object.position.clone(),
      worldStart: object.getWorldPosition(new Vector3()),
      source,
      besidePointer: { x: x - screen.pointer.x, y: y - screen.pointer.y },
      isCorner: snap.kind === "vertex",
      plane: new Plane().setFromNormalAndCoplanarPoint(facing, source),
      offsetToFloor: options.offsetToFloor(target),
      pointerId: event.pointerId,
      press: event,
      moved: false,
      snap: null,
      controlsEnabled: controls.enabled,
    };
    options.onStart?.(drag);
    controls.enabled = false;
    overlay().cancel();
    element.setPointerCapture(event.pointerId);
  }

  function follow(event: PointerEvent, current: Drag) {
    const { element, camera } = options.view();
    if (!current.moved && !isDrag(current.press, event)) return;
    const screen = new Screen(camera, element, event);
    const { pointer } = screen;
    const { x, y } = current.besidePointer;
    screen.aim(raycaster.ray, { x: pointer.x + x, y: pointer.y + y });
    const offset = raycaster.ray.intersectPlane(current.plane, new Vector3());
    if (!offset) return;
    current.moved = true;
    element.style.cursor = "grabbing";
    const freedom = options.freedom(current, event);
    if (freedom === "level") level(offset, current);
    if (freedom === "vertical") offset.set(current.source.x, offset.y, current.source.z);
    offset.sub(current.source).round();
    offset.copy(options.offsetOnSurface(current, raycaster.ray, freedom) ?? offset);
    offset.y = Math.max(offset.y, current.offsetToFloor);

    const offsetTo = (snap: SnapResult | null) => {
      const toSnap = snap && options.offsetToSnap(current, snap, freedom);
      return toSnap && toSnap.y >= current.offsetToFloor ? toSnap : null;
    };
    let snap = options.pickGuide?.(event) ?? null;
    if (!offsetTo(snap)) {
      snap = pick(event, current, (candidate) => offsetTo(candidate) !== null);
      if (snap?.kind === "face") {
        snap = snapOntoFace(snap, current.source.clone().add(offset), screen);
      }
    }
    const toSnap = offsetTo(snap);

    place(current, toSnap ?? offset);
    options.onPreview?.(current);
    current.snap = toSnap && snap;
    overlay().setHover(current.snap);
  }

  /** Moves the point to where the pointer meets the grabbed point's height. */
  function level(point: Vector3, { source }: Drag) {
    const { ray } = raycaster;
    const height = new Plane(new Vector3(0, 1, 0), -source.y);
    if (Math.abs(ray.direction.y) > leastSlope) ray.intersectPlane(height, point);
    point.y = source.y;
  }

  /** A face holds the grabbed point while that is within 12 pixels of it. */
  function snapOntoFace(snap: SnapResult, target: Vector3, screen: Screen): SnapResult | null {
    const { camera } = options.view();
    const foot = perpendicularFootOnFace(target, snap.hit);
    const pixel =
      (2 * target.distanceTo(camera.position) * Math.tan((camera.fov * Math.PI) / 360)) /
      screen.height;
    if (!foot || foot.point.distanceTo(target) > 12 * pixel) return null;
    return { ...snap, point: foot.point };
  }

  function place({ object, worldStart }: Drag, offset: Vector3) {
    object.position.addVectors(worldStart, offset);
    object.parent?.worldToLocal(object.position);
    object.updateWorldMatrix(true, true);
  }

  function end(): Drag | null {
    const ended = drag;
    if (!ended) return null;
    drag = null;
    const { element, controls } = options.view();
    controls.enabled = ended.controlsEnabled;
    if (element.hasPointerCapture(ended.pointerId)) element.releasePointerCapture(ended.pointerId);
    element.style.cursor = "";
    overlay().cancel();
    return ended;
  }

  function cancel() {
    const ended = end();
    if (!ended) return;
    ended.object.position.copy(ended.start);
    ended.object.updateWorldMatrix(true, true);
    options.onCancel?.(ended);
  }

  const isForeign = (event: MouseEvent) => (event as PointerEvent).pointerId !== drag?.pointerId;

  return {
    cancel,

    commitDistance(value, axis) {
      const ended = end();
      if (!ended) return false;
      const offset = new Vector3();
      if (axis) offset[axis] = value;
      else {
        offset.subVectors(ended.object.getWorldPosition(new Vector3()), ended.worldStart);
        if (offset.lengthSq() < 1e-12) offset.set(1, 0, 0);
        offset.setLength(1).multiplyScalar(value);
      }
      place(ended, offset);
      options.onCommit(ended, true);
      return true;
    },

    commit() {
      const ended = end();
      if (ended?.moved) options.onCommit(ended, false);
      return ended !== null;
    },

    draw() {
      if (!options.enabled() && !drag) overlay().cancel();
      overlay().draw();
    },

    get active() {
      return drag !== null;
    },

    press(pointer) {
      if (drag) return true;
      if (!pointer.isLeft || !options.enabled()) return false;
      const event = pointer.event as PointerEvent;
      const snap = options.grab(pick(event), pointer);
      const target = snap && options.resolve(snap);
      if (!target) return false;
      if (target.object) {
        start(event, snap, target as Target & { object: Object3D });
      }
      return true;
    },

    move({ event }) {
      if (drag) {
        if (isForeign(event)) return false;
        follow(event as PointerEvent, drag);
        return true;
      }
      if (options.enabled() && event.buttons === 0) {
        const snap = pick(event as PointerEvent);
        overlay().setHover(snap?.kind === "face" ? null : snap);
      } else overlay().cancel();
      return false;
    },

    release({ event }) {
      if (!drag || isForeign(event)) return false;
      const ended = end();
      if (ended?.moved) options.onCommit(ended, false);
      return true;
    },

    interrupt: cancel,
    end: cancel,

    leave() {
      if (!drag) overlay().cancel();
    },
  };
}
