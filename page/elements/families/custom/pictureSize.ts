type Size = readonly [width: number, height: number];

/** The formats that browsers draw, by their first characters, and where each keeps its size. */
const formats: readonly (readonly [start: RegExp, readSize: (view: DataView) => Size])[] = [
  [/^\x89PNG/, (view) => [view.getUint32(16), view.getUint32(20)]],
  [/^\xff\xd8/, jpegSize],
  [/^GIF8/, (view) => [view.getUint16(6, true), view.getUint16(8, true)]],
  [/^BM/, (view) => [view.getInt32(18, true), Math.abs(view.getInt32(22, true))]],
  [/^RIFF.{4}WEBPVP8 /s, (view) => [bits(view, 26, 0, 14), bits(view, 26, 16, 14)]],
  [/^RIFF.{4}WEBPVP8L/s, (view) => [bits(view, 21, 0, 14) + 1, bits(view, 21, 14, 14) + 1]],
  [/^RIFF.{4}WEBPVP8X/s, (view) => [bits(view, 24, 0, 24) + 1, bits(view, 26, 8, 24) + 1]],
  [/^.{4}ftyp/s, avifSize],
];

/** Width and height from a picture's header; zeros for bytes that no browser draws. */
export function pictureSize(bytes: Uint8Array): Size {
  const start = String.fromCharCode(...bytes.subarray(0, 16));
  const format = formats.find(([pattern]) => pattern.test(start));
  try {
    return format?.[1](new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength)) ?? [0, 0];
  } catch {
    return [0, 0]; // the file ends within its header
  }
}

const bits = (view: DataView, offset: number, first: number, count: number) =>
  (view.getUint32(offset, true) >>> first) & (2 ** count - 1);

/** In the frame header, which can come after megabytes of colour profiles and previews. */
function jpegSize(view: DataView): Size {
  let offset = 2;
  for (;;) {
    while (view.getUint8(offset) !== 0xff) offset++;
    while (view.getUint8(offset) === 0xff) offset++;
    const marker = view.getUint8(offset++);
    const isFrame = marker >= 0xc0 && marker <= 0xcf && ![0xc4, 0xc8, 0xcc].includes(marker);
    if (isFrame) return [view.getUint16(offset + 5), view.getUint16(offset + 3)];
    const hasContent = marker > 1 && (marker < 0xd0 || marker > 0xd7);
    if (hasContent) offset += view.getUint16(offset);
  }
}

/** The largest of its sizes: a big picture is stored in tiles, which have theirs too. */
function avifSize(view: DataView): Size {
  let largest: Size = [0, 0];
  for (let offset = 8; offset + 16 <= view.byteLength; offset++) {
    if (view.getUint32(offset) !== 0x69737065) continue; // "ispe"
    const size = [view.getUint32(offset + 8), view.getUint32(offset + 12)] as const;
    if (size[0] * size[1] > largest[0] * largest[1]) largest = size;
  }
  return largest;
}
