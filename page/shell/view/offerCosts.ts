import { type OfferCostSnapshot, offerCostsKey } from "../offerPrice";
import { computeProjectSignature } from "../projectSignature";
import { pageStore, readStored } from "./pageStore";
import { workspace } from "./workspaceState";

/** Stored prices by project id. */
export function readOfferCostSnapshots(): Record<string, OfferCostSnapshot> {
  const isRecord = (value: unknown) => typeof value === "object" && value !== null;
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
