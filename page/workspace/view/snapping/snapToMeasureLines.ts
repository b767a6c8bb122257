import { workspace } from "../../../shell/view/workspaceState";
import { guideSnapLines } from "../guides/guideLines";
import type { MeasureOverlay } from "../measureOverlay";
import type { ClientPoint } from "../screen";
import { pickLineSnap } from "./lineSnap";
import type { SnapLine, SnapResult } from "./snapResult";

/** Snaps to guides and finished measurements; where two cross, the snap belongs to the older guide. */
export function snapToMeasureLines(event: ClientPoint, radius = 12): SnapResult | null {
  const { camera, renderer, measureOverlay } = workspace;
  const finished = (measureOverlay as MeasureOverlay | null)?.finished ?? [];
  const lines = finished.map(
    ({ start, end }, measurementIndex): SnapLine => ({ a: start, b: end, measurementIndex }),
  );
  return pickLineSnap(event, camera, renderer.domElement, [...guideSnapLines(), ...lines], radius);
}
