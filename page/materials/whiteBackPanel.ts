import defaults from "../../data/materials/whiteBackPanels.json";
import { writtenThicknessMm } from "./materialText";

interface WhiteBackPanel {
  sheetWidth: number;
  sheetHeight: number;
  /** Euro per m². */
  unitPrice: number;
  stockCode: string;
}

/** The white 3 mm back panel of each board supplier; a row of the user's table wins over it. */
export const whiteBackPanelDefaults: ReadonlyMap<string, WhiteBackPanel> = new Map(
  Object.entries(defaults),
);

/** Whether a text names a plain white 3 mm hardboard. */
export function isWhiteBackPanelMaterial(text: string): boolean {
  return (
    /\b(lesonit|lesomal|hdf|mdf)\b/i.test(text) &&
    /bijel/i.test(text) &&
    !/obostran|sirov|lakiran|grund|antracit|crn/i.test(text) &&
    writtenThicknessMm(text) === 3
  );
}
