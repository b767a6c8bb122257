/*
 * Turns the optimised groups into the elements of the results area: a section with statistics and
 * clickable tiles for each group. The drawings come from a cache that the cut plan print shares.
 * Tiles carry their group's and sheet's positions as data attributes, and other code goes back
 * from an element to its sheet through them, so the order here must stay that of the layout.
 */
import { formatAmount } from "../../shell/numbers";
import { el } from "../../shell/view/dom";
import type { CutSheet, OptimizedGroup } from "../cutting/cuttingRecords";
import { renderSheetSvg } from "../cutting/renderSheetSvg";
import { type SheetStatistics, sheetStatistics } from "../cutting/sheetStatistics";

/** One section for each material: its statistics in one band, its sheets below. */
export function layoutSections(groups: readonly OptimizedGroup[]): HTMLElement[] {
  return groups.map((group, groupIndex) =>
    el(
      "section",
      { className: "optimizer-group" },
      el(
        "header",
        {},
        el("h3", {}, group.material),
        el("p", {}, `Ploča ${group.sheetWidth} × ${group.sheetHeight} mm · ${group.supplier}`),
      ),
      statisticsBlock(sheetStatistics(group)),
      el(
        "div",
        { className: "optimizer-tiles" },
        ...group.result.sheets.map((sheet, index) => sheetTile(group, sheet, groupIndex, index)),
      ),
    ),
  );
}

/**
 * The sheet object is the key, so a drawing can be freed together with its layout. It also means
 * that a sheet must not be changed after it was first drawn: the old drawing would be shown.
 */
const drawings = new WeakMap<CutSheet, string>();

/** Each sheet is drawn once, for its tile, the detail view and the print. */
export function sheetDrawing(group: OptimizedGroup, sheet: CutSheet): string {
  const drawing = drawings.get(sheet) ?? renderSheetSvg(sheet, group.result.trim, group.material);
  drawings.set(sheet, drawing);
  return drawing;
}

/**
 * The data attributes hold positions in the arrays, counted from 0, and pieceUnderPointer indexes
 * the layout with them. The texts use the sheet's own index instead.
 */
function sheetTile(
  group: OptimizedGroup,
  sheet: CutSheet,
  groupIndex: number,
  sheetIndex: number,
): HTMLElement {
  const drawing = el("div", { className: "sheet-drawing" });
  drawing.innerHTML = sheetDrawing(group, sheet);
  return el(
    "button",
    {
      type: "button",
      className: "optimizer-tile",
      title: `Povećaj ploču ${sheet.index}`,
      dataset: { vtGroupIndex: String(groupIndex), vtSheetIndex: String(sheetIndex) },
    },
    el("header", {}, `${group.material} · ploča ${sheet.index}`),
    drawing,
    el(
      "footer",
      {},
      `${sheet.placements.length} kom. `,
      el("b", {}, `${sheet.utilization.toFixed(1)}%`),
      el("small", {}, `${sheet.width} × ${sheet.height} mm`),
    ),
  );
}

/**
 * A missing value becomes a dash without a unit, whereas 0 is a real result and is formatted.
 * Without a unit no space is added after the number.
 */
const amount = (value: number | null, unit = "") =>
  value === null ? "—" : `${formatAmount(value)}${unit && ` ${unit}`}`;

/**
 * The class name is also a hook: the optimiser collects these blocks by it for the print, which
 * matches them to the groups by position. There must be exactly one for each group.
 */
function statisticsBlock(numbers: SheetStatistics): HTMLElement {
  return el(
    "div",
    { className: "vt-full-statistics" },
    el("h4", {}, "STATISTIKA OPTIMIZACIJE"),
    statisticsColumn("Ploče i dijelovi", [
      ["Ukupno ploča", amount(numbers.sheets)],
      ["Površina svih ploča", amount(numbers.sheetAreaM2, "m²")],
      [
        "Zadano pozicija / komada",
        `${amount(numbers.piecesAsked)} / ${amount(numbers.piecesPlaced)}`,
      ],
      ["Površina elemenata", amount(numbers.pieceAreaM2, "m²")],
      ["Opseg elemenata", amount(numbers.pieceOutlineM, "m")],
      ["Duljina reza", amount(numbers.cutLengthM, "m")],
    ]),
    statisticsColumn("Iskorištenost i kantiranje", [
      ["Iskorištenost korisne površine", amount(numbers.utilization, "%")],
      ["Neiskorištena korisna površina", amount(numbers.unusedAreaM2, "m²")],
      ["ABS kantiranje", amount(numbers.absM, "m")],
      ["MEL kantiranje", amount(numbers.melM, "m")],
    ]),
    el(
      "div",
      { className: "statistics-tapes" },
      el("h5", {}, "Kantiranje sortirano po dekorima / trakama"),
      el(
        "table",
        {},
        el("tr", {}, el("th", {}, "Vrsta i oznaka trake"), el("th", {}, "Dužina (m)")),
        ...numbers.tapes.map(({ name, metres }) =>
          el("tr", {}, el("td", {}, name), el("td", {}, amount(metres))),
        ),
      ),
    ),
  );
}

const statisticsColumn = (title: string, lines: readonly (readonly [string, string])[]) =>
  el(
    "div",
    {},
    el("h5", {}, title),
    el(
      "dl",
      {},
      ...lines.map(([label, value]) => el("div", {}, el("dt", {}, label), el("dd", {}, value))),
    ),
  );
