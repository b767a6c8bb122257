import { read, type WorkBook } from "@e965/xlsx";
import { errorText } from "../../../shell/errorText";
import { importCutListSheet } from "../importCutListSheet";

addEventListener("message", ({ data: bytes }: MessageEvent<Uint8Array>) => {
  try {
    postMessage({ rows: importCutListSheet(readWorkbook(bytes)) });
  } catch (error) {
    postMessage({ refusal: errorText(error) });
  }
});

function readWorkbook(bytes: Uint8Array): WorkBook {
  try {
    return read(bytes, { type: "array" });
  } catch (error) {
    throw new Error("Datoteka je oštećena ili nije Excel radna knjiga.", { cause: error });
  }
}
