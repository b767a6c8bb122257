import { type Mesh, type Object3D, Vector3 } from "three";
import type { ProjectItem } from "../../shell/project/projectRecord";
import { isFxAssemblyItem } from "../parts/partTagging";
import type { PartTag } from "../parts/partTags";
import { meshesOf } from "./attachModels";
import { blankBoundsOf } from "./buildCutPanelGeometry";

export type PartMesh = Mesh & { userData: PartTag };

/** The meshes of a model that can be changed one by one, in slot order. A hidden part has none. */
export function editableParts(item: ProjectItem, model: Object3D): PartMesh[] {
  const isAssembly = isFxAssemblyItem(item);
  const parts = new Map<string, PartMesh>();
  for (const mesh of meshesOf(model)) {
    const { partKey, fxAssemblyPanel } = mesh.userData;
    if (!partKey || parts.has(partKey) || (isAssembly && !fxAssemblyPanel)) continue;
    parts.set(partKey, mesh as PartMesh);
  }
  return [...parts.values()].sort((a, b) => a.userData.partIndex - b.userData.partIndex);
}

/** A part's size along its own axes, after the user's changes and before cuts. */
export const meshGeometrySize = ({ geometry }: Mesh): Vector3 =>
  blankBoundsOf(geometry).getSize(new Vector3());
