import { computeProjectSignature } from "./computeProjectSignature";
import type { ProjectRecord } from "./projectRecord";

/** The price of a project as its last cost report found it; kept by project id. */
export interface OfferCostSnapshot {
  signature: string;
  totalCents: number;
  /** A line had no price, or the cutting layout didn't hold the whole project. */
  missing?: boolean;
}

export const offerCostsKey = "vt-project-offer-costs-v1";

/** The price with two decimals; the empty text when there is none for the project as it is now. */
export function offerPriceFromSnapshot(
  project: ProjectRecord,
  snapshot: OfferCostSnapshot | null | undefined,
): string {
  if (!snapshot || snapshot.missing || !Number.isSafeInteger(snapshot.totalCents)) return "";
  // Earlier versions priced a project without the sliding doors that had no place, as if it were complete.
  if (project.items.some((item) => item.type === "slidingDoors" && item.slidingError)) return "";
  if (snapshot.signature !== computeProjectSignature(project)) return "";
  return (snapshot.totalCents / 100).toFixed(2);
}

/** A project's price as an offer or invoice takes it. */
export interface DocumentPrice {
  /** The empty text when there is none. */
  unitPrice: string;
  /** It comes from an earlier cost report; prices may have changed since. */
  isEarlier: boolean;
}

/** `current` is null when the project has at most the price of an earlier report. */
export const documentPrice = (current: string | null, earlier: string): DocumentPrice => ({
  unitPrice: current ?? earlier,
  isEarlier: current === null && earlier !== "",
});

export const earlierPriceNote = "Cijena je iz ranijeg troškovnika. Provjeri je.";
