/*
 * Reads a cutting list inside a worker and posts back either rows or refusal text.
 */
import { errorText } from "../../../shell/errorText";
import { readCutList } from "../importCutListSheet";

addEventListener("message", ({ data: bytes }: MessageEvent<Uint8Array>) => {
  try {
    postMessage({ rows: readCutList(bytes) });
  } catch (error) {
    postMessage({ refusal: errorText(error) });
  }
});
