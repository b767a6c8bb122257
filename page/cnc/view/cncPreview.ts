import type { Object3D } from "three";
import { elementModelOf } from "../../elements/view/rebuildScene";
import { withFrontsShut } from "../../elements/view/withFrontsShut";
import type { ProjectItem } from "../../shell/project/projectRecord";
import { workspace } from "../../shell/view/workspaceState";
import { type CncItem, usesCorpusB } from "../cncItem";
import { entryOf } from "../measures";
import type { PartBox } from "../partBox";
import type { CncMarker } from "../preview/cncMarker";
import { liftFittingStatus } from "../preview/liftFittingHoles";
import { liftSystemOf } from "../preview/liftFittings";
import { previewMarkers } from "../preview/previewMarkers";
import { drawMarkers } from "./drawMarkers";
import { readPartBoxes, toFrameOf } from "./readCncModel";

/** The marker groups in each model, with the inputs that they were made from. */
const previews = new WeakMap<Object3D, { inputs: string; groups: Object3D[] }>();

export function buildAllCncPreviews(): void {
  for (const item of workspace.currentProject.items) buildCncPreview(item);
}

/** Brings an element's markers up to date. A model whose item hasn't changed keeps those it has. */
export function buildCncPreview(projectItem: ProjectItem): void {
  const item = projectItem as CncItem;
  const model = elementModelOf(item.id);
  if (!model) return;
  if (!workspace.cncViewEnabled || usesCorpusB(item)) {
    clearCncPreviewMarkers(item.id);
    return;
  }
  const inputs = JSON.stringify(item);
  if (previews.get(model)?.inputs === inputs) return;
  clearCncPreviewMarkers(item.id);
  previews.set(model, { inputs, groups: withFrontsShut([model], () => addMarkers(item, model)) });
}

/** The markers' geometries belong to the build cache, which frees those that no model uses. */
export function clearCncPreviewMarkers(itemId: string): void {
  const model = elementModelOf(itemId);
  if (!model) return;
  for (const group of previews.get(model)?.groups ?? []) group.removeFromParent();
  previews.delete(model);
  delete model.userData.cncPreviewCount;
  delete model.userData.liftCncStatus;
}

/** One group for the carcass and one for each part that carries markers with it. */
function addMarkers(item: CncItem, model: Object3D): Object3D[] {
  const meshes = readPartBoxes(model);
  const markers = previewMarkers(item, [...meshes.keys()]);
  if (markers.length === 0) return [];
  const byCarrier = new Map<PartBox | undefined, CncMarker[]>();
  for (const marker of markers) entryOf(byCarrier, marker.attachedTo, () => []).push(marker);

  model.userData.cncPreviewCount = byCarrier.get(undefined)?.length ?? 0;
  const liftSystem = liftSystemOf(item);
  if (liftSystem) model.userData.liftCncStatus = liftFittingStatus(liftSystem);

  return [...byCarrier].map(([part, carried]) => {
    const group = drawMarkers(carried);
    const carrier = (part && meshes.get(part)) ?? model;
    group.userData[part ? "cncDoorMarker" : "cncDebugMarkers"] = true;
    // Marker positions are in the element's frame, whichever part carries them.
    group.applyMatrix4(toFrameOf(carrier, model));
    carrier.add(group);
    return group;
  });
}
