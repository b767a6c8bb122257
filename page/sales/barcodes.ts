import { drawingSVG, pdf417, qrcode, type RenderOptions } from "bwip-js/generic";
import { type Hub3Payment, pdf417ByteCodewords } from "./offer/hub3Payment";

/** The generator's types list only the options that all symbols share. */
type SymbolOptions = RenderOptions & Record<string, unknown>;

/** SVG markup. Columns, error correction and row height are those of the HUB3 standard. */
export function renderHub3Barcode({ payload }: Hub3Payment): string {
  const options: SymbolOptions = {
    bcid: "pdf417",
    text: pdf417ByteCodewords(payload),
    raw: true,
    columns: 9,
    eclevel: 4,
    rowmult: 3,
    scale: 1,
    padding: 2,
    backgroundcolor: "FFFFFF",
  };
  return pdf417(options, drawingSVG());
}

/** SVG markup with a quiet zone of four modules; the generator draws a module two units wide. */
export function renderQrCode(text: string): string {
  const options: SymbolOptions = {
    bcid: "qrcode",
    text,
    eclevel: "M",
    fixedeclevel: true,
    scale: 1,
    padding: 8,
    backgroundcolor: "FFFFFF",
  };
  return qrcode(options, drawingSVG());
}
