import { Box3 } from "three";
import { workspace } from "../workspaceState";
import { cachedPerModel } from "./modelRevision";

const boundsOf = cachedPerModel((model) => new Box3().setFromObject(model));

/** The box around all models; empty without any. */
export function projectBounds(): Box3 {
  const bounds = new Box3();
  for (const model of workspace.itemRootGroup.children) bounds.union(boundsOf(model));
  return bounds;
}
