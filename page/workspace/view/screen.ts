import { type Camera, Matrix4, type Ray, Vector3 } from "three";
import { clamp } from "../../shell/arithmetic";

/** Where a view's drawing surface lies on the page. */
export interface ViewElement {
  getBoundingClientRect(): Pick<DOMRect, "left" | "top" | "width" | "height">;
}

export interface ClientPoint {
  clientX: number;
  clientY: number;
}

/** A movement of less than 3 pixels since the press is jitter, not a drag. */
export const isDrag = (press: ClientPoint, now: ClientPoint): boolean =>
  Math.hypot(now.clientX - press.clientX, now.clientY - press.clientY) >= 3;

export interface Pixel {
  x: number;
  y: number;
}

/** A snapshot of one view, for projecting the room's points and the pointer onto its surface. */
export class Screen {
  readonly camera: Camera;
  readonly width: number;
  readonly height: number;
  readonly pointer: Pixel;
  readonly viewProjection = new Matrix4();
  private readonly clip = new Vector3();

  constructor(camera: Camera, element: ViewElement, event?: ClientPoint) {
    const { left, top, width, height } = element.getBoundingClientRect();
    this.camera = camera;
    this.width = Math.max(1, width);
    this.height = Math.max(1, height);
    this.pointer = { x: (event?.clientX ?? 0) - left, y: (event?.clientY ?? 0) - top };
    camera.updateMatrixWorld();
    this.viewProjection.multiplyMatrices(camera.projectionMatrix, camera.matrixWorldInverse);
  }

  /** Null for points behind the viewer or too far away. */
  project(point: { x: number; y: number; z: number }): Pixel | null {
    const clip = this.clip.set(point.x, point.y, point.z).applyMatrix4(this.viewProjection);
    if (!(clip.z >= -1 && clip.z <= 1)) return null;
    return { x: ((clip.x + 1) * this.width) / 2, y: ((1 - clip.y) * this.height) / 2 };
  }

  /** From the pointer to a point; null when the point is out of view. */
  distanceTo(point: { x: number; y: number; z: number }): number | null {
    const pixel = this.project(point);
    return pixel && Math.hypot(pixel.x - this.pointer.x, pixel.y - this.pointer.y);
  }

  /** Aims a ray from the camera through a place on the surface. */
  aim(ray: Ray, { x, y }: Pixel = this.pointer): void {
    const through = this.clip.set((2 * x) / this.width - 1, 1 - (2 * y) / this.height, 0.5);
    through.unproject(this.camera);
    ray.origin.setFromMatrixPosition(this.camera.matrixWorld);
    ray.direction.copy(through).sub(ray.origin).normalize();
  }
}

/** The part of a segment nearest to a point, 0 at `a` and 1 at `b`, and how far it is. */
export function nearestOnSegment(point: Pixel, a: Pixel, b: Pixel) {
  const [dx, dy] = [b.x - a.x, b.y - a.y];
  const lengthSquared = dx * dx + dy * dy;
  const along = ((point.x - a.x) * dx + (point.y - a.y) * dy) / (lengthSquared || 1);
  const t = clamp(along, 0, 1);
  const distance = Math.hypot(a.x + t * dx - point.x, a.y + t * dy - point.y);
  return { t, distance, lengthSquared };
}
