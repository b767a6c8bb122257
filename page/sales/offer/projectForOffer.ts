/*
 * Turns the content of a project file into the description and price of an offer's line, and words
 * what the user still has to check. The project that is open in the program is measured and priced
 * there; for another, the file's saved summary and the cost snapshots have to do. A missing price
 * doesn't stop the import.
 */
import { isRecord } from "../../shell/isRecord";
import { computeProjectSignature } from "../../shell/project/computeProjectSignature";
import {
  type DocumentPrice,
  documentPrice,
  earlierPriceNote,
  type OfferCostSnapshot,
  offerPriceFromSnapshot,
} from "../../shell/project/offerPrice";
import { isProjectFormat, type ProjectDocument } from "../../shell/project/projectDocument";
import type { ProjectRecord } from "../../shell/project/projectRecord";
import { describeProjectForOffer, type ProjectSummary } from "../../shell/project/projectSummary";

/** A project file's data for an offer's line. */
export interface OfferedProject extends DocumentPrice {
  id: string;
  description: string;
  dimensionsAvailable: boolean;
}

interface ProgramState {
  openProject: ProjectRecord;
  /** Measures the open project, whose models are at hand. */
  currentOfferPresentation(): ProjectSummary;
  /** Null when the open project can't be priced now. */
  currentProjectPrice(): string | null;
  costSnapshots: Readonly<Record<string, OfferCostSnapshot>>;
}

export function projectForOffer(content: unknown, program: ProgramState): OfferedProject {
  const file = (content ?? {}) as Partial<ProjectDocument>;
  const { project } = file;
  // The content is unknown data, so the items are checked before the signature and the description
  // are made from them.
  const hasItems = Array.isArray(project?.items) && project.items.every(isRecord);
  if (!isProjectFormat(file.format) || !project?.id || !hasItems) {
    throw new Error("Neispravan projekt.");
  }
  // Signatures decide, not ids: a file whose signature differs is treated as another project even
  // under the same id.
  const isOpen = computeProjectSignature(project) === computeProjectSignature(program.openProject);
  const summary = isOpen ? program.currentOfferPresentation() : file.offerPresentation;
  const { name, dimensionsAvailable } = describeProjectForOffer(project, summary);
  const current = isOpen ? program.currentProjectPrice() : null;
  // The file's own snapshot comes first, and the program's snapshot for this id is the fallback.
  const earlier =
    offerPriceFromSnapshot(project, file.offerCostSnapshot) ||
    offerPriceFromSnapshot(project, program.costSnapshots[project.id]);
  return {
    id: String(project.id),
    description: name,
    dimensionsAvailable,
    ...documentPrice(current, earlier),
  };
}

/** What the user still has to type or check in an imported line; empty when nothing. */
export function importAdvice(project: OfferedProject): string {
  // A missing price is the only advice given then; the other notes wait until there is one.
  if (!project.unitPrice) return "Nema potpunog troškovnika. Upiši dogovorenu cijenu.";
  const advice = [
    project.isEarlier && earlierPriceNote,
    !project.dimensionsAvailable &&
      "Stariji projekt nema spremljene vanjske mjere. Dopuni opis ili ponovno spremi projekt.",
  ];
  return advice.filter(Boolean).join(" ");
}
