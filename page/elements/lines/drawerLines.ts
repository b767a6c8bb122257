/*
 * Turns the drawers of a cabinet into lines of its part and hardware lists. For a layout, the
 * types are counted into `TypeCount` entries, and the chosen drawer system decides which functions
 * write the boards, runners and fittings. `applyDrawerSystem` takes another path: it reads the
 * counts back from the names of the backs in a finished list and replaces the drawer lines there.
 * No state is kept between calls, but part names tie the steps together, since `moves` on a
 * hardware line repeats a part's name or the start of it.
 */
import type { CabinetItem } from "../../shell/project/projectRecord";
import { cutSizes } from "../boards";
import type { ElementPartList, HardwareLine, PartLine } from "../partListRecords";
import { baseDrawerFronts } from "../units/drawers/baseDrawers";
import type { DrawerLayout } from "../units/drawers/drawerLayout";
import {
  type DrawerSystem,
  drawerBackSize,
  drawerBottomSize,
} from "../units/drawers/kitchenDrawerBoards";
import { runnerLength } from "../units/drawers/runnerLength";
import { fdsClassicCode, fdsClassicLengths } from "./fdsClassic";
import { boards, frontGrain } from "./kitchenBoards";
import { screwLine } from "./legLines";
import { moving } from "./moving";

/** Drawers of one type in a unit. */
interface TypeCount {
  type: string;
  count: number;
}

/**
 * Every other value, also a missing one, leads to the Antaro branch.
 */
const isFds = (item: CabinetItem) => item.drawerSystem === "fds";

/** One line for fronts of one name and height. */
export function drawerFrontLines(item: CabinetItem): PartLine[] {
  const lines: PartLine[] = [];
  for (const { front, line: name } of baseDrawerFronts(item)) {
    const size = cutSizes(front, "x", "y");
    // Computed heights may differ by a rounding error, so 140 and 140.0004 share a line while 140
    // and 140.5 do not. The shared line keeps the size of the first front.
    const equal = lines.find((line) => line.name === name && Math.abs(line.h - size.h) < 0.001);
    if (equal) {
      equal.qty++;
      continue;
    }
    lines.push({
      group: "Fronte",
      name,
      qty: 1,
      ...size,
      material: boards.front,
      edges: "Sve strane U702 1 mm",
      grain: frontGrain(item),
    });
  }
  return lines;
}

/** Bottoms and backs of the drawers behind the fronts of a layout. */
export function drawerBoxLines(
  item: CabinetItem,
  width: number,
  { types }: DrawerLayout,
): PartLine[] {
  return boxLines(item, width, countTypes(types));
}

function boxLines(item: CabinetItem, width: number, drawers: readonly TypeCount[]): PartLine[] {
  // `drawerBoardLines` writes a line for bottoms even with quantity 0, so a unit without drawers
  // has to stop here.
  if (countDrawers(drawers) === 0) return [];
  return drawerBoardLines(isFds(item) ? "fds" : "antaro", width, runnerLength(item), drawers);
}

/** One line for the bottoms, also when there are none, then one for each entry's backs. */
export function drawerBoardLines(
  system: DrawerSystem,
  width: number,
  length: number,
  drawers: readonly TypeCount[],
): PartLine[] {
  const fds = system === "fds";
  // `applyDrawerSystem` finds the boards to replace by the group "Ladice".
  const box = { group: "Ladice", material: boards.drawerBox };
  // The names serve as keys too: `applyDrawerSystem` reads the type from the end of "Leđa Blum
  // Antaro M", and the hardware lines repeat the backs' names in `moves`.
  return [
    {
      ...box,
      name: fds ? "Dno ladice FDS Classic" : "Dno ladice",
      qty: countDrawers(drawers),
      ...drawerBottomSize(system, width, length),
      edges: "Jedna duža W960 0,4 mm",
    },
    ...drawers.map(({ type, count }) => ({
      ...box,
      name: `Leđa ${fds ? "FDS Classic" : "Blum Antaro"} ${type}`,
      qty: count,
      ...drawerBackSize(system, width, type),
      edges: "Jedna duža i dvije kraće W960 0,4 mm",
    })),
  ];
}

/** Runners and screws for the drawers of a layout. */
export function drawerRunnerLines(item: CabinetItem, { types }: DrawerLayout): HardwareLine[] {
  const drawers = countTypes(types);
  const total = countDrawers(drawers);
  if (total === 0) return [];
  const runners = isFds(item) ? fdsRunnerLines(item, drawers) : antaroRunnerLines(item, drawers);
  // Ten screws for each drawer, so three drawers need 30. "Dno ladice" also begins the name of the
  // FDS bottoms, so these screws belong to the bottoms of either system.
  return [...runners, ...moving("Dno ladice", [screwLine("SPAX 3,5 × 17", 10 * total)])];
}

function fdsRunnerLines(item: CabinetItem, drawers: readonly TypeCount[]): HardwareLine[] {
  const length = runnerLength(item);
  return drawers.map(({ type, count }) => {
    // The code is empty when no set is made in this opening, colour, type and length; the line is
    // still listed, with a status that asks for the code.
    const code = fdsClassicCode(item.fdsOpening, item.drawerColor, type, length);
    return {
      supplier: "Forest Agram",
      code,
      name: `FDS Classic ${type} ${length} mm`,
      qty: count,
      unit: "set",
      status: code ? "kataloški zapis" : "šifru potvrditi",
      moves: `Leđa FDS Classic ${type}`,
    };
  });
}

/**
 * White has no entry: `inDrawerColor` then leaves a line as it is, and `chosenFdsLines` falls back
 * to "bijela".
 */
const colorNames: Readonly<Record<string, string>> = {
  grey: "svijetlosiva",
  anthracite: "antracit",
};

/** Which drawers an Antaro line moves: those of the type in its name, else all. */
function ofDrawers(line: HardwareLine): HardwareLine {
  // A railing's name holds no type letter, but railings are written for type D only. In "TANDEMBOX
  // antaro stranice M 450" the pattern finds M; "TANDEMBOX pokrov" has no such letter and goes
  // with the bottoms of all drawers.
  const type = line.name.startsWith("Reling") ? "D" : / ([NMKD])\b/.exec(line.name)?.[1];
  return { ...line, moves: type ? `Leđa Blum Antaro ${type}` : "Dno ladice" };
}

/** Of Antaro's painted parts only the white ones have known codes. */
function inDrawerColor(line: HardwareLine, { drawerColor = "white" }: CabinetItem): HardwareLine {
  const color = colorNames[drawerColor];
  if (!color || !/pokrov|Reling|prihvat leđa|stranice/.test(line.name)) return line;
  // The white ending is cut off before the colour is added: in anthracite, "TANDEMBOX pokrov, silk
  // bijeli" becomes "TANDEMBOX pokrov · antracit". The code is emptied because it belongs to the
  // white part.
  return { ...line, code: "", name: `${line.name.replace(/, silk bijel[ie]$/, "")} · ${color}` };
}

/** Of the parts that are as long as the drawer, codes are known for 500 mm only. */
const codeAt500 = (code: string, length: number) => (length === 500 ? code : "");

function antaroRunnerLines(item: CabinetItem, drawers: readonly TypeCount[]): HardwareLine[] {
  const total = countDrawers(drawers);
  const length = runnerLength(item);
  // The length is named only when it isn't 500: "TANDEMBOX antaro stranice M" stands for 500 mm,
  // and "TANDEMBOX antaro stranice M 450" for 450 mm.
  const named = length === 500 ? "" : ` ${length}`;
  // Each drawer takes one pair of runners, sides, back fixings and front fixings, and two covers.
  // With two M and one D that makes 3 pairs of runners, 6 covers and 1 railing set.
  return [
    runnersLine(item, total),
    ...drawers.flatMap(({ type, count }) => [
      blum("", `TANDEMBOX antaro stranice ${type}${named}`, count, "par"),
      blum(`Z30${type}000S`, `TANDEMBOX prihvat leđa ${type}`, count, "par"),
      ...(type === "D" ? [railingLine(`Reling TANDEMBOX antaro${named}`, length, count)] : []),
    ]),
    blum("090ZSF35A2", "TANDEMBOX prihvat fronte", total, "par"),
    blum("090ZAA532C", "TANDEMBOX pokrov", 2 * total, "kom"),
  ].map((line) => inDrawerColor(ofDrawers(line), item));
}

function runnersLine(item: CabinetItem, drawers: number): HardwareLine {
  const length = runnerLength(item);
  const name = `TANDEMBOX vodilice ${length}, standardni BLUMOTION`;
  return blum(codeAt500("095785001B", length), name, drawers, "par");
}

const railingLine = (name: string, length: number, drawers: number) =>
  blum(codeAt500("09ZRG437RS", length), name, drawers, "set");

function blum(
  code: string,
  name: string,
  qty: number,
  unit: string,
  status = "šifru potvrditi",
): HardwareLine {
  return { supplier: "Iverpan", code, name, qty, unit, status };
}

/**
 * Gives a list with Antaro drawers M and D the item's own drawer system, types and runner length, in
 * place. Lists that already hold other Antaro types were built for the item and stay as they are.
 */
export function applyDrawerSystem(list: ElementPartList, item: CabinetItem): ElementPartList {
  // A list with a drawer layout is changed only if that layout is marked as regular.
  if (list.drawerLayout && !list.regularDrawerLayout) return list;
  const backs = list.parts.filter(({ name }) => name.includes("Leđa Blum Antaro"));
  // This also passes when there are no Antaro backs at all; the check for zero drawers below then
  // returns the list unchanged. A list already switched to FDS ends there too, so a second call
  // does nothing to it.
  if (!backs.every(({ name }) => /Antaro [MD]$/.test(name))) return list;
  const countOf = (type: string) =>
    backs.find(({ name }) => name.endsWith(`Antaro ${type}`))?.qty ?? 0;
  // Each drawer has one back, so the quantities of the backs are the numbers of drawers.
  const shallow = countOf("M");
  const deep = countOf("D");
  if (shallow + deep === 0) return list;

  const fds = isFds(item);
  // The counts stay and only the types change: 3 M and 1 D become 3 A and 1 D for FDS when the
  // item names no types. If both chosen types are D, FDS gets one entry of 4, while Antaro keeps
  // entries of 3 and 1.
  const drawers = [
    {
      type: (fds ? item.fdsShallowType : item.shallowDrawerType) ?? (fds ? "A" : "M"),
      count: shallow,
    },
    { type: (fds ? item.fdsDeepType : item.deepDrawerType) ?? "D", count: deep },
  ].filter(({ count }) => count > 0);
  // FDS sets are ordered by type; Antaro keeps a line for the shallow and one for the deep drawers.
  const listed = fds ? mergeTypes(drawers) : drawers;

  // All boards of the drawer group go, bottoms included, and the new ones are added at the end. A
  // list without a width is taken as 600 mm wide.
  list.parts = [
    ...list.parts.filter(({ group }) => group !== "Ladice"),
    ...boxLines(item, list.width ?? 600, listed),
  ];
  // Only lines named after Antaro parts are dropped. Screws for the drawer bottoms stay and still
  // fit, because the number of drawers hasn't changed and "Dno ladice" is part of both systems'
  // bottom names.
  list.hardware = [
    ...(fds ? chosenFdsLines(item, listed) : chosenAntaroLines(item, listed)),
    ...list.hardware.filter(({ name }) => !/TANDEMBOX|Antaro|Reling/.test(name)),
  ];
  list.drawerSystem = item.drawerSystem ?? "antaro";
  return list;
}

function chosenFdsLines(item: CabinetItem, drawers: readonly TypeCount[]): HardwareLine[] {
  const length = runnerLength(item);
  const opening = item.fdsOpening === "push" ? "Push-to-Open" : "Soft Close";
  const color = colorNames[item.drawerColor ?? "white"] ?? "bijela";
  // Deep drawers come first here. `toReversed` makes a copy, so the order of the caller's entries
  // is kept.
  return drawers.toReversed().map(({ type, count }) => {
    const code = fdsClassicCode(item.fdsOpening, item.drawerColor, type, length);
    // When this length isn't made, the status names those that are: for white push-to-open D
    // drawers "350, 400, 450, 500, 550".
    const available = fdsClassicLengths(item.fdsOpening, item.drawerColor, type).join(", ");
    return {
      supplier: "Forest Agram",
      code,
      name: `FDS Classic ${type} ${length} mm · ${opening} · ${color}`,
      qty: count,
      unit: "set",
      moves: `Leđa FDS Classic ${type}`,
      status: code ? "cijena putem web trgovine" : `Nije dostupno; raspoloživo: ${available} mm`,
    };
  });
}

function chosenAntaroLines(item: CabinetItem, drawers: readonly TypeCount[]): HardwareLine[] {
  const length = runnerLength(item);
  const total = countDrawers(drawers);
  // The mirror image of the order in `antaroRunnerLines`: covers first, runners last, and the
  // types from deep to shallow. The names give the length even at 500 mm.
  return [
    blum("090ZAA532C", "TANDEMBOX pokrov, silk bijeli", 2 * total, "kom"),
    blum("090ZSF35A2", "TANDEMBOX prihvat fronte", total, "par"),
    ...drawers
      .toReversed()
      .flatMap(({ type, count }) => [
        ...(type === "D"
          ? [railingLine(`Reling TANDEMBOX antaro ${length}, silk bijeli`, length, count)]
          : []),
        blum(
          `Z30${type}000S`,
          `TANDEMBOX prihvat leđa ${type}, silk bijeli`,
          count,
          "par",
          "šifru dobavljača potvrditi",
        ),
        blum("", `TANDEMBOX antaro stranice ${type} ${length}, silk bijele`, count, "par"),
      ]),
    runnersLine(item, total),
  ].map((line) => inDrawerColor(ofDrawers(line), item));
}

/** In order of first occurrence. */
function countTypes(types: readonly string[]): TypeCount[] {
  // Each drawer enters with a count of 1, so M, D, M gives M 2 and D 1.
  return mergeTypes(types.map((type) => ({ type, count: 1 })));
}

function mergeTypes(drawers: readonly TypeCount[]): TypeCount[] {
  const counts = new Map<string, number>();
  // A `Map` keeps a key at its first place when its value is set again, which gives the entries
  // their order.
  for (const { type, count } of drawers) counts.set(type, (counts.get(type) ?? 0) + count);
  return [...counts].map(([type, count]) => ({ type, count }));
}

const countDrawers = (drawers: readonly TypeCount[]) =>
  drawers.reduce((total, { count }) => total + count, 0);
