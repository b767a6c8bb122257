import type { PartOverride } from "../../shell/project/projectRecord";
import type { Point3 } from "../geometry";
import type { SeenEnds } from "../sides";

/** Identity of a panel within its element: `id` becomes the key of its overrides. */
export interface PartDefinition {
  id: string;
  name: string;
  templateId?: string;
  formulaText?: string;
}

/** Size and centre of a part as the family laid it out, before any override. */
export interface PartBase extends Point3 {
  w: number;
  h: number;
  d: number;
}

export interface PartSlot {
  /** From 1, in drawing order; 0 outside an element. */
  index: number;
  legacyKey?: string;
  definition?: PartDefinition;
  partKey?: string;
  edit?: PartOverride;
}

/** The part fields in a panel mesh's `userData`. */
export interface PartTag {
  partKey: string;
  partIndex: number;
  partLegacyKey: string;
  partName: string | null;
  partTemplateId: string | null;
  groupTemplateId: string | null;
  partBase: PartBase;
  partSeenEnds: SeenEnds;
  partDefaultAnchors: { x: "min" | "max"; y: "min" | "max"; z: "min" | "max" };
  partFormula: Record<"w" | "h" | "d" | "x" | "y" | "z", string>;
  partFormulaText?: string;
  fxAssemblyPanel?: boolean;
  /** Index of the part-list line in `expandedElementParts`; -1: the part is in no list. */
  partCalculationIndex: number;
  fxPartName?: string;
}
