import { vi } from "vitest";
import type { CncModel } from "../../page/cnc/audit/auditRecords";
import {
  type CncExport,
  prepareCncExport,
  type Refusal,
} from "../../page/cnc/export/prepareCncExport";
import { buildAllCncPreviews } from "../../page/cnc/view/cncPreview";
import { readCncModel } from "../../page/cnc/view/readCncModel";
import { newItem } from "../../page/editor/newItem";
import { elementModelOf, rebuildScene } from "../../page/elements/view/rebuildScene";
import type { ProjectItem } from "../../page/shell/project/projectRecord";
import { workspace } from "../../page/shell/view/workspaceState";
import { contextOf } from "./sampleUnits";

// Models are built for real; only their pictures and fittings never arrive.
vi.stubGlobal("document", {
  getElementById: () => null,
  createElementNS: () => ({ addEventListener() {}, removeEventListener() {} }),
});
vi.mock("three/addons/loaders/GLTFLoader.js", () => ({
  GLTFLoader: class {
    loadAsync = () => new Promise(() => {});
  },
}));
vi.mock("three/addons/loaders/VRMLLoader.js", () => ({
  VRMLLoader: class {
    loadAsync = () => new Promise(() => {});
  },
}));

/** A new element of the palette with these changes. */
export function paletteItem(kind: string, changes: object = {}): ProjectItem {
  const origin = { x: 0, z: 0 };
  return { ...newItem(kind, kind, origin, origin, contextOf().project), ...changes };
}

/** Builds the items with the CNC view on and reads the panels and markers of the first. */
export function machinedModel(item: ProjectItem, ...others: ProjectItem[]): CncModel {
  workspace.currentProject = contextOf(item, ...others).project;
  workspace.cncViewEnabled = true;
  rebuildScene();
  buildAllCncPreviews();
  return readCncModel(elementModelOf(item.id)!);
}

/** Throws when the export is refused. */
export function preparedExport(item: ProjectItem, formatId = "homag"): CncExport {
  const prepared = exportOf(item, formatId);
  if ("refusal" in prepared) throw new Error(prepared.refusal);
  return prepared;
}

export const exportOf = (item: ProjectItem, formatId = "homag"): CncExport | Refusal =>
  prepareCncExport(item, machinedModel(item), [], formatId);
