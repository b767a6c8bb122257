import { base64ToBytes } from "../../../shell/base64ToBytes";
import { isRecord } from "../../../shell/isRecord";
import type { GlbContent } from "./checkEmbeddedGlb";
import { pictureSize } from "./pictureSize";

type Fields = Record<string, unknown>;

/** The memory of a model's decoded pictures. Two entries are decoded twice, also from the same bytes. */
export function pictureBytes(
  images: readonly Fields[],
  { description, binary }: GlbContent,
): number {
  const { buffers = [], bufferViews } = description;
  const contents = (buffers as Fields[]).map(({ uri }) =>
    uri === undefined ? binary : bytesOfDataUrl(uri),
  );
  return images.reduce((sum, { bufferView, uri }) => {
    const { buffer, byteOffset = 0, byteLength } = entryOf(bufferViews, bufferView);
    const start = Number(byteOffset);
    const picture =
      bufferView === undefined
        ? bytesOfDataUrl(uri)
        : contents[Number(buffer)]?.subarray(start, start + Number(byteLength));
    const [width, height] = pictureSize(picture ?? new Uint8Array());
    return sum + 4 * width * height;
  }, 0);
}

/** An empty record where a reference leads nowhere; the loader reports that. */
export function entryOf(list: unknown, index: unknown): Fields {
  const entry = Array.isArray(list) ? list[Number(index)] : undefined;
  return isRecord(entry) ? entry : {};
}

/** Empty for a data URL that the browser can't read either. */
function bytesOfDataUrl(url: unknown): Uint8Array {
  const [head, ...rest] = String(url).split(",");
  const text = rest
    .join(",")
    .replace(/%([\da-f]{2})/gi, (_, code) => String.fromCharCode(Number.parseInt(code, 16)));
  try {
    return /; *base64$/i.test(head)
      ? base64ToBytes(text)
      : Uint8Array.from(text, (character) => character.charCodeAt(0));
  } catch {
    return new Uint8Array();
  }
}
