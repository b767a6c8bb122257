import { isRecord } from "../isRecord";
import { computeProjectSignature } from "../project/computeProjectSignature";
import {
  type DocumentPrice,
  documentPrice,
  type OfferCostSnapshot,
  offerCostsKey,
  offerPriceFromSnapshot,
} from "../project/offerPrice";
import { pageStore, readStored } from "./pageStore";
import { readStoredProject } from "./projectStore";
import { workspace } from "./workspaceState";

/** Stored prices by project id. */
export function readOfferCostSnapshots(): Record<string, OfferCostSnapshot> {
  return readStored<Record<string, OfferCostSnapshot>>(offerCostsKey, isRecord) ?? {};
}

/** The cost report leaves its price here, for offers; `missing` marks an incomplete one. */
export function storeOfferCostSnapshot(totalCents: number, missing: boolean): void {
  const project = workspace.currentProject;
  if (!project.id) return;
  const snapshot = { signature: computeProjectSignature(project), totalCents, missing };
  const snapshots = { ...readOfferCostSnapshots(), [project.id]: snapshot };
  pageStore.set(offerCostsKey, JSON.stringify(snapshots));
}

/** Prices the open project anew and stores its price, or says that it couldn't. */
export type RenderCostReport = () => { isCurrent: boolean };

/**
 * The open project's price in the cost report; the empty text while that is incomplete, null when only
 * an earlier report's price exists.
 */
export function currentProjectPrice(renderCostReport: RenderCostReport): string | null {
  try {
    if (!renderCostReport().isCurrent) return null;
  } catch (error) {
    console.error(error);
    return "";
  }
  const project = workspace.currentProject;
  return offerPriceFromSnapshot(project, readOfferCostSnapshots()[project.id ?? ""]);
}

/** The price at which a stored project comes into an invoice. */
export async function projectPriceForDocuments(
  projectId: string,
  renderCostReport: RenderCostReport,
): Promise<DocumentPrice> {
  const isOpen = projectId === workspace.currentProject.id;
  const current = isOpen ? currentProjectPrice(renderCostReport) : null;
  const project = isOpen ? workspace.currentProject : await readStoredProject(projectId);
  const snapshot = readOfferCostSnapshots()[projectId];
  return documentPrice(current, project ? offerPriceFromSnapshot(project, snapshot) : "");
}
