import { isRecord } from "../isRecord";
import { computeProjectSignature } from "../project/computeProjectSignature";
import {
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

/** Every complete cost report leaves its price here, for offers. */
export function storeOfferCostSnapshot(totalCents: number, missing: boolean): void {
  const project = workspace.currentProject;
  if (!project.id) return;
  const snapshot = { signature: computeProjectSignature(project), totalCents, missing };
  const snapshots = { ...readOfferCostSnapshots(), [project.id]: snapshot };
  pageStore.set(offerCostsKey, JSON.stringify(snapshots));
}

/** The price at which a stored project comes into an invoice; the empty text when it has none. */
export async function projectPriceForDocuments(
  projectId: string,
  renderCostReport: () => unknown,
): Promise<string> {
  let project = workspace.currentProject;
  if (projectId === project.id) {
    try {
      await renderCostReport();
    } catch (error) {
      console.error(error);
      return "";
    }
  } else {
    const stored = await readStoredProject(projectId);
    if (!stored) return "";
    project = stored;
  }
  return offerPriceFromSnapshot(project, readOfferCostSnapshots()[projectId]);
}
