/*
 * Turns a layout into a comma-separated job that lists boards and parts but no cutting patterns.
 * Sheets are first reduced to distinct boards, then pieces to counted parts. A part refers to its
 * board by number, so the boards must be numbered before the pieces are read.
 */
import type { SawExport } from "../sawExport";
import type { SawInterchange } from "../sawInterchange";

const byteOrderMark = "\uFEFF";

export const sawImportProbe: SawExport = {
  control: "exportSawProbe",
  label: "SAW – PROBA UVOZA",
  kind: "probe",
  fileName: (project) => `${project}-PROBA-UVOZA.saw`,
  failure: "SAW proba nije izrađena",
  write: (layout) => ({ text: writeSawImportProbe(layout) }),
};

/**
 * Boards and parts without any cut: with it the saw's software can be tried on a job while nothing
 * can be sawn.
 */
export function writeSawImportProbe({ sheets, pieces, unplaced }: SawInterchange): string {
  if (sheets.length === 0 || pieces.length === 0 || unplaced.length > 0) {
    throw new Error("Neispravna ili nepotpuna krojna shema");
  }
  const boards = new Map<string, { number: number; line: string }>();
  const boardOfSheet = new Map<string, number>();
  for (const { sheetId, material, stockWidth, stockHeight, thickness = 18 } of sheets) {
    // Sheets of the same material and size become one board line; the first of them supplies its
    // thickness, or 18 when it has none.
    const key = JSON.stringify([material, stockWidth, stockHeight]);
    // Numbers follow first appearance, from 1: two equal sheets both get 1, and the next new size
    // gets 2.
    const number = boards.get(key)?.number ?? boards.size + 1;
    boardOfSheet.set(sheetId, number);
    if (boards.has(key)) continue;
    const size = `${stockWidth},${stockHeight},999,0.00,${thickness}`;
    boards.set(key, { number, line: `BRD2,${number},${size},${sawText(material)},` });
  }

  const parts = new Map<string, { fields: string; count: number }>();
  for (const { pieceId, sheetId, name, width, height, grain } of pieces) {
    const board = boardOfSheet.get(sheetId);
    if (board === undefined) throw new Error(`Ploča nedostaje za komad ${pieceId}`);
    // JSON keeps the values apart, so a comma inside a name can't make two different parts look
    // alike.
    const key = JSON.stringify([board, name, width, height, grain]);
    const fields = `PNL2,${sawText(name)},${board},${width.toFixed(1)},${height.toFixed(1)}`;
    const part = parts.get(key) ?? { fields, count: 0 };
    part.count += 1;
    parts.set(key, part);
  }

  const lines = [
    "1,0",
    "",
    "BRD1,",
    ...[...boards.values()].map(({ line }) => line),
    "",
    "PNL1,",
    ...[...parts.values()].map(({ fields, count }) => `${fields},${count},0,,,,,1,0.0,0.0`),
    "",
    "", // the text ends in a line end
  ];
  return byteOrderMark + lines.join("\r\n");
}

/** Fields are separated by commas, without quotes. */
const sawText = (text: string) => text.replace(/[\r\n,]/g, " ").trim();
