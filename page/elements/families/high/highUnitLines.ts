/*
 * Builds the part and hardware lines of tall units. highPartList frames the lines a family passes
 * in with carcass, legs and vertical profiles, while the exported helpers make floor, shelf, front
 * and hinge lines for those families. Sizes are read from highCarcass, highSize and highDoorPair,
 * which the drawing uses too, so a change there affects both.
 */
import type { CabinetItem, GolaKind } from "../../../shell/project/projectRecord";
import { type Board, cutSizes } from "../../boards";
import { capEdges, sideEdges } from "../../lines/baseCarcassLines";
import { doorHingeSet } from "../../lines/hingeLines";
import { boards, frontGrain, noEdges } from "../../lines/kitchenBoards";
import { legAndFixingLines } from "../../lines/legLines";
import { moving } from "../../lines/moving";
import type { ElementPartList, HardwareLine, LineName, PartLine } from "../../partListRecords";
import { seenSide, sideName } from "../../sides";
import type { HungFront } from "../../units/hungFronts";
import { hasVerticalGola, verticalGolaSides } from "../../units/verticalGola";
import { type HighSide, highCarcass, highDoorPair, highSize } from "./highUnits";

/** The part list of a tall unit: the family's own lines plus carcass, legs and upright profiles. */
export function highPartList(
  item: CabinetItem,
  code: string,
  parts: readonly PartLine[],
  hardware: readonly HardwareLine[],
): ElementPartList {
  const { bottom, top } = highCarcass(item);
  const size = highSize(item);
  // The top reuses this line for its material, edges and note; its name and cut sizes are spread
  // after `cap` so that they replace those of the bottom.
  const cap = {
    ...highFloorLine("Pod", bottom),
    edges: capEdges,
    note: "Uvučen 20 mm sa stražnje strane kao kod D elemenata",
  };
  return {
    code,
    ...size,
    parts: [
      ...sideLines(item),
      cap,
      { ...cap, name: "Strop", ...cutSizes(top, "x", "z") },
      ...parts,
    ],
    hardware: [...legAndFixingLines(size.legHeight), ...hardware, ...verticalGolaLines(item)],
  };
}

function sideLines(item: CabinetItem): PartLine[] {
  const { sides } = highCarcass(item);
  const line = (side: HighSide, qty: number, note: string): PartLine => ({
    group: "Korpus",
    name: side.line,
    qty,
    ...cutSizes(side.panel, "z", "y"),
    material: boards.carcass,
    edges: sideEdges,
    note,
  });
  const beside = sides.filter(({ profile }) => profile !== "none");
  // Without profiles both sides have the same size, so one line with quantity 2 covers them.
  if (beside.length === 0) return [line(sides[0], 2, noEdges)];

  // The sides are stored by x, but the part list names them as seenSide reports them, so the sign
  // of x alone must not decide between left and right.
  const isLeft = ({ panel }: HighSide) => seenSide(item, panel.centre.x) === "left";
  // Subtracting the flags puts the left side first: for a left `a` and a right `b` the result is 0
  // - 1 = -1. toSorted returns a new array, so `beside` keeps its order.
  const names = beside
    .toSorted((a, b) => Number(isLeft(b)) - Number(isLeft(a)))
    .map((side) => `${isLeft(side) ? "lijeva" : "desna"} ${side.profile}`);
  // The depth of the first side holds for both, since highCarcass takes the same recess off each
  // side that has a profile.
  const note = `Uz GOLA profil: ${names.join(" + ")} · dubina ${beside[0].panel.size.z} mm`;
  const plain = sides.find(({ profile }) => profile === "none");
  // Two profiles give one line with quantity 2 and no plain side; one profile gives a line for
  // each side, because their depths differ.
  return [
    line(beside[0], beside.length, note),
    ...(plain ? [line(plain, 1, isLeft(plain) ? "Lijeva" : "Desna")] : []),
  ];
}

export const highFloorLine = (name: string, floor: Board): PartLine => ({
  group: "Korpus",
  name,
  qty: 1,
  ...cutSizes(floor, "x", "z"),
  material: boards.carcass,
  edges: "Prednja U702 1 mm",
});

export const highShelfLine = (shelf: Board, qty: number): PartLine => ({
  group: "Korpus",
  name: "Pomična polica",
  qty,
  ...cutSizes(shelf, "x", "z"),
  material: boards.carcass,
  edges: "Prednja duža W960 0,4 mm",
});

export const highFrontLine = (item: CabinetItem, name: string, front: Board): PartLine => ({
  group: "Fronte",
  name,
  qty: 1,
  ...cutSizes(front, "x", "y"),
  material: boards.front,
  edges: "Sve strane U702 1 mm",
  grain: frontGrain(item),
});

/** Both doors of a pantry or a fridge housing. */
export function highDoorLines(item: CabinetItem): PartLine[] {
  const { lower, upper } = highDoorPair(item);
  return [
    highFrontLine(item, "Donja vrata", lower.panel),
    highFrontLine(item, "Gornja vrata", upper.panel),
  ];
}

export function highDoorHinges(item: CabinetItem): HardwareLine[] {
  const { lower, upper } = highDoorPair(item);
  return [...highHinges(item, "Donja vrata", lower), ...highHinges(item, "Gornja vrata", upper)];
}

/**
 * The hinge set is chosen by the height of the door panel, so each door of a pair gets its own
 * set.
 */
export const highHinges = (item: CabinetItem, line: string, { panel }: HungFront): HardwareLine[] =>
  moving(line, doorHingeSet(panel.size.y, 1, "solid", item.openingType));

/**
 * Any other colour, or none, falls back to "zlatna" in verticalGolaLines.
 */
const colorNames: Readonly<Record<string, string>> = { black: "crna", white: "bijela" };

function verticalGolaLines(item: CabinetItem): HardwareLine[] {
  if (!hasVerticalGola(item)) return [];
  const { left, right } = verticalGolaSides(item);
  const color = colorNames[item.golaColor ?? ""] ?? "zlatna";
  // Both sides get their height from the same value in highCarcass, so the first one gives the
  // length for either profile.
  const length = highCarcass(item).sides[0].panel.size.y;
  const profile = (kind: GolaKind, side: -1 | 1) =>
    kind === "none"
      ? []
      : highGolaLines(
          kind,
          length,
          sideName(item, side, `vertikalni – lijevi · ${color}`, `vertikalni – desni · ${color}`),
          "šifru potvrditi prema boji",
        );
  return [...profile(left, -1), ...profile(right, 1)];
}

/** A GOLA profile of a tall unit with its holders. */
export function highGolaLines(
  kind: GolaKind,
  length: number,
  where: LineName,
  status: string,
): HardwareLine[] {
  const bastler = { supplier: "Bastler", code: "" };
  // Name and keyName are formed the same way; keyName is added only if `where` has one, because
  // spreading undefined adds nothing.
  const nameOf = (place: string) => `GOLA CLAP'N'FIT ${kind} profil ${place}`;
  // The profile is counted in millimetres, so its quantity is the length, while its holders are
  // counted in pieces, two per profile whatever its length.
  return [
    {
      ...bastler,
      name: nameOf(where.name),
      ...(where.keyName && { keyName: nameOf(where.keyName) }),
      qty: length,
      unit: "mm",
      status,
    },
    {
      ...bastler,
      name: `Nosač GOLA ${kind} profila`,
      qty: 2,
      unit: "kom",
      status: "šifru potvrditi",
    },
  ];
}
