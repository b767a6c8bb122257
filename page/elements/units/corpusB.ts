import type { CncSettings } from "../../cnc/cncSettings";
import type { ElementPartList, PartLine } from "../partListRecords";

/** Bottom and top lie under and over the sides, over the full width. */
export interface CorpusBSizes {
  capWidth: number;
  capDepth: number;
  sideHeight: number;
  backHeight: number;
}

/** A top behind the GOLA L profile is set back by this much. */
export const golaRecessDepth = 17;

const modelsWithCorpusB = new Set([
  "WARDROBE_LOWER",
  "WARDROBE_LOWER_DRAWERS",
  "WARDROBE_TOP",
  "WARDROBE_PEDESTAL",
  "WARDROBE_DRAWER_DOOR",
  "KOMODA_LADICE",
  "KOMODA_VRATA",
  "ORMARIC_GEBERITA",
  "DOOR",
  "D3L",
  "D2D",
  "GOLA_DOOR",
  "GOLA_D3L",
  "GOLA_D2L",
  "UPPER_1",
  "UPPER_2",
  "UPPER_FLAP",
  "GOLA_UPPER_1",
  "GOLA_UPPER_2",
  "GOLA_UPPER_FLAP",
  "HIGH_PANTRY",
  "HIGH_FRIDGE",
  "HIGH_OVEN",
]);

export function supportsCorpusB(model: string | undefined): boolean {
  return modelsWithCorpusB.has(model ?? "");
}

export function corpusBDimensions(
  width: number,
  height: number,
  depth: number,
  thickness = 18,
): CorpusBSizes {
  const fits =
    [width, height, depth, thickness].every(Number.isFinite) &&
    thickness > 0 &&
    width > 2 * thickness &&
    height > 2 * thickness + 5 &&
    depth > 20;
  if (!fits) throw new Error("Korpus B nema dovoljno prostora za pod, strop, stranice i leđa.");
  const sideHeight = height - 2 * thickness;
  return { capWidth: width, capDepth: depth, sideHeight, backHeight: sideHeight - 5 };
}

/**
 * Part lines written for construction A, turned into construction B. With `tieToTop` the front rail
 * becomes the top and the rear rail goes; `golaRecess` keeps the bottom's depth and shortens the top.
 */
function applyCorpusBParts(
  parts: readonly PartLine[],
  sizes: CorpusBSizes,
  tieToTop: boolean,
  golaRecess = false,
): PartLine[] {
  const topDepth = sizes.capDepth - (golaRecess ? golaRecessDepth : 0);
  return parts.flatMap((part) => {
    if (part.group === "Leđa" && part.name === "Leđa elementa") {
      return { ...part, h: sizes.backHeight };
    }
    if (part.group !== "Korpus") return part;
    switch (part.name) {
      case "Bočna stranica":
      case "Bočna stranica bez GOLA profila":
        return { ...part, h: sizes.sideHeight };
      case "Pod":
        return { ...part, w: sizes.capWidth, h: golaRecess ? part.h : sizes.capDepth };
      case "Strop":
        return { ...part, w: sizes.capWidth, h: topDepth };
      case "Prednji veznik":
        return tieToTop ? { ...part, name: "Strop", w: sizes.capWidth, h: topDepth } : part;
      case "Zadnji veznik":
        return tieToTop ? [] : part;
      default:
        return part;
    }
  });
}

export function applyCorpusBToPartList(
  list: ElementPartList,
  sizes: CorpusBSizes,
  tieToTop: boolean,
  golaRecess = false,
): ElementPartList {
  return { ...list, parts: applyCorpusBParts(list.parts, sizes, tieToTop, golaRecess) };
}

interface HangingItem {
  type: string;
  model?: string;
  cncSettings?: CncSettings;
  /** The shelves of a drawer-door unit already touch such a back. */
  pedestalFullBack?: boolean;
}

/** 17 mm for a cabinet that hangs on LAMA hangers, else 0. */
export function lamaHangerOffset(item: HangingItem): number {
  const hangs =
    item.type === "cabinet" &&
    item.model !== "ORMARIC_GEBERITA" &&
    item.cncSettings?.hanger === "lama";
  return hangs ? 17 : 0;
}

/**
 * How much further back panels reach behind a LAMA hanger. Bottoms and tops of wardrobes, chests
 * and bathroom bases already end at the rear, and corner units keep their shape.
 */
export function lamaReach(item: HangingItem): { caps: number; shelves: number } {
  const model = item.model ?? "";
  const offset = /CORNER|DIAGONAL/.test(model) ? 0 : lamaHangerOffset(item);
  const capsEndAtRear = /^(WARDROBE|KOMODA|KUPAONSKA)/.test(model);
  return { caps: capsEndAtRear ? 0 : offset, shelves: item.pedestalFullBack ? 0 : offset };
}

/** The same reach for the part lines of a generator, found by their names. */
export function applyLamaHangerToCutList(
  list: ElementPartList,
  item: HangingItem,
): ElementPartList {
  const reach = lamaReach(item);
  if (reach.shelves === 0) return list;
  const parts = list.parts.map((part) => {
    const name = part.name.toLowerCase();
    const isShelf = name.includes("polic");
    const isCap = name.startsWith("pod") || name.startsWith("strop");
    if ((isShelf || isCap) && !/front|ladic|stakl/.test(name)) {
      const growth = isShelf ? reach.shelves : reach.caps;
      if (growth === 0) return part;
      return withNote({ ...part, h: part.h + growth }, "LAMA: stražnji rub produljen 17 mm");
    }
    if (closesRear(part)) {
      return withNote(
        part,
        "LAMA: leđa poravnata sa stražnjim rubom stranica; kanal uz stražnji rub",
      );
    }
    return part;
  });
  return { ...list, parts };
}

/** Drawers have backs of their own, and a sink's stands in front of the pipes. */
const closesRear = ({ group, name }: PartLine) =>
  /leđa|leda/i.test(name) && group !== "Ladice" && name !== "Leđa sudopera";

function withNote(part: PartLine, note: string): PartLine {
  return { ...part, note: part.note ? `${part.note}; ${note}` : note };
}
