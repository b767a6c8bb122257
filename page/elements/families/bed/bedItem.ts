import type { ItemFields } from "../../../shell/project/projectRecord";
import { type FieldChecks, is } from "../../../shell/valueChecks";

/** A frame around a mattress, with the headboard at +z. `width`, `height` and `depth` are derived. */
export interface BedItem extends ItemFields {
  type: "bedFrame";
  mattressLength: number;
  mattressWidth: number;
  /** From the floor. */
  headboardHeight: number;
  footboardHeight: number;
  bedSideHeight: number;
  /** 36 means two glued layers of 18 mm. */
  bedThickness: number;
  bedEdgeThickness?: number;
  corpusMaterial?: string;
  /** Two round legs carry the foot end. */
  bedLegs?: boolean;
  bedLegHeight?: number;
  bedLegColor?: string;
  /** "left" is at -x. */
  bedDrawerSide?: "none" | "left" | "right";
  bedDrawerMount?: "casters" | "runners";
  /** How far the drawer reaches under the bed. */
  bedDrawerDepth?: number;
  bedSlatSupport?: boolean;
  /** Older projects have these two in place of `bedSlatSupport`. */
  bedSlatSupportAxis?: number;
  bedSlatSupportTop?: number;
}

declare module "../../../shell/project/projectRecord" {
  interface ItemRecords {
    bedFrame: BedItem;
  }
}

/** The sizes that every bed has, with their labels, in the order of the form and of the dialog. */
export const bedSizes = [
  ["mattressLength", "Duljina madraca (mm)"],
  ["mattressWidth", "Širina madraca (mm)"],
  ["headboardHeight", "Visina uzglavlja (mm)"],
  ["footboardHeight", "Visina uznožja (mm)"],
  ["bedSideHeight", "Visina bočne stranice (mm)"],
  ["bedThickness", "Debljina ploča (mm)"],
] as const;

export const storedBed = {
  ...Object.fromEntries(bedSizes.map(([key]) => [key, is.required(is.number)])),
  ...{ bedEdgeThickness: is.sizeOrZero, corpusMaterial: is.text },
  ...{ bedLegs: is.flag, bedLegHeight: is.sizeOrZero, bedLegColor: is.text },
  bedDrawerSide: is.oneOf("none", "left", "right"),
  bedDrawerMount: is.oneOf("casters", "runners"),
  bedDrawerDepth: is.sizeOrZero,
  ...{ bedSlatSupport: is.flag, bedSlatSupportAxis: is.number },
} satisfies FieldChecks<BedItem>;

export const hasBedSlatSupport = ({ bedSlatSupport, bedSlatSupportAxis }: BedItem): boolean =>
  bedSlatSupport ?? Boolean(bedSlatSupportAxis);

export const needsBedCentralBeam = (item: BedItem): boolean =>
  hasBedSlatSupport(item) && item.mattressWidth > 1200;

export const wantsBedDrawer = ({ bedDrawerSide = "none" }: BedItem): boolean =>
  bedDrawerSide !== "none";
