import { Mesh, MeshStandardMaterial, type Object3D } from "three";
import type { ProjectItem } from "../../shell/project/projectRecord";
import { ledStripBox, readLedPlacements } from "../parts/ledPlacements";
import { editableParts, meshGeometrySize } from "./editableParts";
import { boxGeometry } from "./panelGeometry";

const stripMaterial = new MeshStandardMaterial({
  color: "#fff7de",
  emissive: "#ffdb74",
  emissiveIntensity: 2.2,
  roughness: 0.3,
});

/** Each strip is a child of its part's mesh, so it moves with a door or drawer. */
export function addLedProfileMeshes(item: ProjectItem, model: Object3D): void {
  const placements = readLedPlacements(item);
  if (placements.length === 0) return;
  const parts = editableParts(item, model);
  for (const placement of placements) {
    const part = parts.find(({ userData }) => userData.partKey === placement.partKey);
    if (!part) continue;
    const { size, centre } = ledStripBox(placement, meshGeometrySize(part));
    const geometry = boxGeometry({ w: size.x, h: size.y, d: size.z }, stripMaterial);
    const strip = new Mesh(geometry, stripMaterial);
    strip.position.copy(centre);
    // Without `excludeAnchors` it would widen the box that placing and copying measure.
    strip.userData = { ledAccessory: true, excludeAnchors: true };
    part.add(strip);
  }
}
