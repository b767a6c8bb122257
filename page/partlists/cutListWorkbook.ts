import { strFromU8, strToU8, unzipSync, zipSync } from "fflate";
import { type ElementPartList, edgeSlots, type PartLine } from "../elements/partListRecords";
import { splitEdgeTapes } from "../elements/parts/splitEdgeTapes";
import {
  edgeBandCodeLetter,
  materialThicknessMm,
  partGrainAxes,
  recogniseDecor,
  safeFileNamePart,
} from "../hardware/partText";
import type { OptimizedGroup } from "../production/cutting/cuttingRecords";
import { fillSheetRows, type SheetRange, type SheetRow } from "./fillSheetRows";
import { wholeCutSizes } from "./wholeCutSizes";

/** "PW" is the supplier's order form with code letters for tapes, "EXCEL" a plain list with their names. */
export type CutListKind = "PW" | "EXCEL";

interface Template extends SheetRange {
  file: string;
  sheet: string;
  row(part: ListedPart): SheetRow;
}

/** One row of either list. */
interface ListedPart {
  number: number;
  project: string;
  elementCode: string;
  /** Position of the element among the listed ones, from 1. */
  elementNumber: number;
  line: PartLine;
  first: number;
  second: number;
  /** In the order of `edgeSlots`. */
  tapes: readonly string[];
}

export const cutListTemplates: Readonly<Record<CutListKind, Template>> = {
  PW: {
    file: "veltrano-narudzba-predlozak.xlsx",
    sheet: "xl/worksheets/sheet2.xml",
    firstRow: 3,
    lastRow: 495,
    lastColumn: "Q",
    row({ number, project, elementCode, elementNumber, line, first, second, tapes }) {
      const [L, M, N, O] = tapes.map(edgeBandCodeLetter);
      return {
        ...{ A: number, B: project, D: `${elementCode} · ${elementNumber}` },
        ...{ E: decorOf(line), F: materialThicknessMm(line.material), G: line.name, H: line.qty },
        ...{ I: first, J: second, K: 0, L, M, N, O, P: line.material },
      };
    },
  },
  EXCEL: {
    file: "veltrano-excel-predlozak.xlsx",
    sheet: "xl/worksheets/sheet1.xml",
    firstRow: 6,
    lastRow: 632,
    lastColumn: "M",
    row({ number, elementCode, line, first, second, tapes }) {
      const [J, K, L, M] = tapes.map(plainTapeName);
      return {
        ...{ A: number, B: elementCode, C: decorOf(line), D: materialThicknessMm(line.material) },
        ...{ E: line.name, F: line.qty, G: first, H: second, J, K, L, M },
      };
    },
  },
};

const decorOf = ({ material }: PartLine) => recogniseDecor(material) || material;

/** A tape in the board's own decor is "the same". */
function plainTapeName(tape: string): string {
  const letter = edgeBandCodeLetter(tape);
  if (letter === "A") return "ABS ISTI";
  return letter === "M" ? "MEL ISTI" : tape;
}

/**
 * The pieces of a layout as part lists: every part with as many copies as lie on the sheets. `lists` are
 * the project's lists that were laid out, since pieces know their part by its position.
 */
export function laidOutPartLists(
  lists: readonly ElementPartList[],
  groups: readonly OptimizedGroup[],
): ElementPartList[] {
  const copies = new Map<string, number>();
  const placements = groups.flatMap(({ result }) => result.sheets).flatMap((s) => s.placements);
  for (const { id } of placements) copies.set(id, (copies.get(id) ?? 0) + 1);

  const laidOut = lists.map((list, listIndex) => ({
    ...list,
    parts: list.parts
      .filter(({ qty }) => qty > 0)
      .map((line, index) => ({ ...line, qty: copies.get(`${listIndex}-${index}`) ?? 0 }))
      .filter(({ qty }) => qty > 0),
  }));
  const listed = laidOut.flatMap(({ parts }) => parts).reduce((sum, { qty }) => sum + qty, 0);
  if (listed !== placements.length) {
    throw new Error(`broj dijelova se ne podudara (${listed}/${placements.length}).`);
  }
  return laidOut.filter(({ parts }) => parts.length > 0);
}

/** Fills the template; `template` is the workbook file as it is served. */
export function fillCutListWorkbook(
  kind: CutListKind,
  template: Uint8Array,
  rows: readonly SheetRow[],
): Uint8Array<ArrayBuffer> {
  const files = unzipSync(template);
  const { sheet, ...range } = cutListTemplates[kind];
  if (!files[sheet]) throw new Error("Nije pronađen ulazni list Krojna lista.");
  files[sheet] = strToU8(fillSheetRows(strFromU8(files[sheet]), rows, range));
  const workbook = "xl/workbook.xml";
  if (kind === "PW" && files[workbook]) {
    files[workbook] = strToU8(recalculateOnOpening(strFromU8(files[workbook])));
  }
  return zipSync(files);
}

/** Rows of the list, in the order of elements and parts. Throws when the template has too few. */
export function cutListRows(
  kind: CutListKind,
  lists: readonly ElementPartList[],
  projectName: string,
): SheetRow[] {
  const { firstRow, lastRow, row } = cutListTemplates[kind];
  const project =
    projectName.trim() || lists.flatMap(({ code }) => code || []).join(", ") || "Projekt";
  const parts = lists.flatMap((list, index) =>
    list.parts.map((line) => ({ line, elementCode: list.code, elementNumber: index + 1 })),
  );
  const capacity = lastRow - firstRow + 1;
  if (parts.length > capacity) {
    throw new Error(
      `${kind} predložak podržava najviše ${capacity} redaka dijelova. Podijeli projekt, na primjer po prostorijama.`,
    );
  }
  return parts.map((part, index) => {
    const tapes = splitEdgeTapes(part.line);
    return row({
      ...part,
      ...partGrainAxes({ ...part.line, ...wholeCutSizes(part.line) }),
      ...{ number: index + 1, project, tapes: edgeSlots.map((slot) => tapes[slot]) },
    });
  });
}

/** The order form's sums are formulas without stored values. */
function recalculateOnOpening(workbook: string): string {
  const settings = ' calcMode="auto" fullCalcOnLoad="1" forceFullCalc="1"';
  if (/<calcPr\b/.test(workbook)) {
    return workbook.replace(
      /<calcPr\b([^>]*?)(\/?>)/,
      (_whole, attributes: string, end: string) => {
        const others = attributes.replace(
          /\s(?:calcMode|fullCalcOnLoad|forceFullCalc)="[^"]*"/g,
          "",
        );
        return `<calcPr${others}${settings}${end}`;
      },
    );
  }
  // The elements of a workbook have a fixed order.
  const followers =
    /<(?:oleSize|customWorkbookViews|pivotCaches|smartTagPr|smartTagTypes|webPublishing|fileRecoveryPr|webPublishObjects|extLst)\b|<\/workbook>/;
  return workbook.replace(followers, (follower) => `<calcPr${settings}/>${follower}`);
}

/** Name of the element when the list holds only one. */
export function listFileCode(lists: readonly Pick<ElementPartList, "code">[]): string {
  return (lists.length === 1 && safeFileNamePart(lists[0].code)) || "projekt";
}
