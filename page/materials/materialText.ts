import { parseSizeNumber } from "./sizeNumber";

export type BoardSupplier = "Elgrad" | "Conty" | "Iverpan";

const suppliers: Readonly<Record<string, BoardSupplier>> = {
  ELGRAD: "Elgrad",
  CONTY: "Conty",
  IVERPAN: "Iverpan",
};

export interface MaterialText {
  /** The text before the thickness, less the supplier's prefix. */
  decor: string;
  /** Named by a prefix such as "CONTY · ". */
  supplier: BoardSupplier | null;
  thicknessMm: number;
}

/** Reads "W960 ST7 18 mm" or "CONTY · 103 FS01 18 mm"; null without a thickness at the end. */
export function readMaterialText(text: string): MaterialText | null {
  const match = /^(.*\S)\s+(\d+(?:[.,]\d+)?)\s*mm$/i.exec(text);
  if (!match) return null;
  return { ...splitSupplierPrefix(match[1]), thicknessMm: Number(match[2].replace(",", ".")) };
}

/** Separates the supplier's prefix from a decor. */
export function splitSupplierPrefix(text: string): {
  decor: string;
  supplier: BoardSupplier | null;
} {
  const match = /^\s*(ELGRAD|CONTY|IVERPAN)\s*·\s*/i.exec(text);
  return match
    ? { decor: text.slice(match[0].length), supplier: suppliers[match[1].toUpperCase()] }
    : { decor: text, supplier: null };
}

export interface TapeText {
  family: "ABS" | "MEL";
  thicknessMm: number;
  /** The tape's own decor; empty when it is the board's. */
  decor: string;
}

/** Reads "ABS 1", "MEL 0,4 mm" or "ABS 2 U702". */
export function readTapeText(text: string): TapeText | null {
  const match = /^(ABS|MEL)\s*(\d+(?:[.,]\d+)?)(?:\s*mm)?(?:\s+(\S.*))?$/i.exec(text.trim());
  if (!match) return null;
  return {
    family: match[1].toUpperCase() as TapeText["family"],
    thicknessMm: Number(match[2].replace(",", ".")),
    decor: match[3] ?? "",
  };
}

/** The first number before "mm" anywhere in a text: 18 of "W960 ST7 18 mm", 19.2 of "MDF 19,2mm OM". */
export function writtenThicknessMm(text: string): number | null {
  return parseSizeNumber(/(\d+(?:[.,]\d+)?)\s*mm/i.exec(text)?.[1]);
}

export const withoutThickness = (material: string): string =>
  material.replace(/\s+\d+(?:[.,]\d+)?\s*mm\s*$/i, "");
