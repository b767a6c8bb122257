import { isRecord } from "../../shell/isRecord";
import { computeProjectSignature } from "../../shell/project/computeProjectSignature";
import { type OfferCostSnapshot, offerPriceFromSnapshot } from "../../shell/project/offerPrice";
import { isProjectFormat, type ProjectDocument } from "../../shell/project/projectDocument";
import type { ProjectRecord } from "../../shell/project/projectRecord";
import { describeProjectForOffer, type ProjectSummary } from "../../shell/project/projectSummary";

/** A project file's data for an offer's line. */
export interface OfferedProject {
  id: string;
  description: string;
  dimensionsAvailable: boolean;
  /** Empty when no complete cost report matches the project. */
  unitPrice: string;
}

interface ProgramState {
  openProject: ProjectRecord;
  /** Measures the open project, whose models are at hand. */
  currentOfferPresentation(): ProjectSummary;
  costSnapshots: Readonly<Record<string, OfferCostSnapshot>>;
}

export function projectForOffer(content: unknown, program: ProgramState): OfferedProject {
  const file = (content ?? {}) as Partial<ProjectDocument>;
  const { project } = file;
  const hasItems = Array.isArray(project?.items) && project.items.every(isRecord);
  if (!isProjectFormat(file.format) || !project?.id || !hasItems) {
    throw new Error("Neispravan projekt.");
  }
  const isOpen = computeProjectSignature(project) === computeProjectSignature(program.openProject);
  const summary = isOpen ? program.currentOfferPresentation() : file.offerPresentation;
  const { name, dimensionsAvailable } = describeProjectForOffer(project, summary);
  return {
    id: String(project.id),
    description: name,
    dimensionsAvailable,
    unitPrice:
      offerPriceFromSnapshot(project, file.offerCostSnapshot) ||
      offerPriceFromSnapshot(project, program.costSnapshots[project.id]),
  };
}

/** Names the values that the user still has to type into an imported line; empty when it is complete. */
export function importAdvice({ unitPrice, dimensionsAvailable }: OfferedProject): string {
  if (!unitPrice) return "Nema potpunog troškovnika. Upiši dogovorenu cijenu.";
  if (dimensionsAvailable) return "";
  return "Stariji projekt nema spremljene vanjske mjere. Dopuni opis ili ponovno spremi projekt.";
}
