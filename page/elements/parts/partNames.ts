import type { CabinetItem, ProjectItem } from "../../shell/project/projectRecord";
import { sideName } from "../sides";
import type { PartTag } from "./partTags";

/**
 * The part name shown to the user. Lists and models were once out of step, so a flat "back" and an
 * upright "shelf" are renamed by their shape.
 */
export function resolvePartDisplayName(
  tag: Partial<Pick<PartTag, "fxPartName" | "partName" | "partBase">>,
): string {
  const name = tag.fxPartName || tag.partName || "";
  if (!tag.partBase) return name;
  const { w, h, d } = tag.partBase;
  const flat = h <= 0.23 * Math.min(w, d) && h <= 40;
  const upright = d <= 0.23 * Math.min(w, h) && d <= 25;
  const fixed = /fiksn|fixn|konstrukcij|međupod|medupod/i.test(name);
  if (!fixed && flat && /leđa|leda|lesonit|hdf/i.test(name)) return "Polica";
  if (upright && /polic[aeiu]|shelf/i.test(name)) return "Leđa";
  return name;
}

/** Names the parts of room-corner units, in slot order. */
export function nameCornerParts(item: ProjectItem, tags: readonly PartTag[]): void {
  if (item.type !== "cabinet") return;
  const doors = cornerDoorNames(item);
  if (doors.length === 0) return;
  const shelves = Math.max(0, item.shelfCount ?? 2);
  const names = [
    "Pod",
    "Strop",
    ...Array.from({ length: shelves }, (_, index) => `Pomična polica ${index + 1}`),
    ...bothSides(item, "Lijeva stranica", "Desna stranica"),
    "Puna leđa",
    "Lesonit",
    ...doors,
  ];
  const inOrder = [...tags].sort((a, b) => a.partIndex - b.partIndex);
  names.slice(0, inOrder.length).forEach((name, index) => {
    const tag = inOrder[index];
    const { w, h, d } = tag.partBase;
    tag.partName = name;
    tag.partFormulaText = `${name} · stvarna ploča · ${w} × ${h} × ${d} mm`;
    delete tag.fxPartName;
  });
}

function cornerDoorNames(item: CabinetItem): string[] {
  const { model = "" } = item;
  if (model.includes("DIAGONAL")) return ["Dijagonalna vrata"];
  return model.includes("CORNER_90") ? bothSides(item, "Lijeva vrata", "Desna vrata") : [];
}

/** The board at the -x end takes its slot first. */
const bothSides = (item: CabinetItem, left: string, right: string) =>
  [-1, 1].map((x) => sideName(item, x, left, right).name);
