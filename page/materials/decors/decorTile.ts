import assetImageSizes from "../../../data/assetImageSizes.json";

export interface MillimetrePair {
  x: number;
  y: number;
}

/** Measured on the makers' boards: here the picture's own shape would show the decor at a wrong scale. */
const tileSizeOverrides: ReadonlyMap<string, MillimetrePair> = new Map([
  ["H1145 ST10", { x: 1000, y: 999.023 }],
  ["H1367 ST40", { x: 1000, y: 668.57 }],
  ["H3331 ST10", { x: 1000, y: 999.02 }],
  ["H1714 ST19", { x: 1000, y: 989.03 }],
  ["W960 ST7", { x: 1000, y: 990 }],
  ["U702 PM", { x: 1000, y: 990 }],
  ["U702 ST9", { x: 328.03, y: 1000 }],
  ["H1181 ST37", { x: 1200, y: 1198.83 }],
]);

const imageSizes = new Map<string, { w: number; h: number }>(Object.entries(assetImageSizes));

/** Length of board that one picture covers across and up, or null when it is unknown. */
export function decorTileSizeMm(code: string, url: string | undefined): MillimetrePair | null {
  const key = code
    .toUpperCase()
    .replace(/[_\s]+/g, " ")
    .trim();
  const override = tileSizeOverrides.get(key);
  if (override) return override;
  const image = url === undefined ? undefined : imageSizes.get(url);
  if (!image || !(image.w > 0) || !(image.h > 0)) return null;
  return { x: 1000, y: (1000 * image.h) / image.w };
}

/**
 * Brings the texture coordinates of a box to the decor's true scale, in place. The box has one segment
 * per side: four vertices for each of the faces +x, −x, +y, −y, +z, −z, coordinates from 0 to 1.
 */
export function scaleBoxUvToTile(
  uv: { [index: number]: number },
  w: number,
  h: number,
  d: number,
  tile: MillimetrePair,
): void {
  const spans = [
    [d, h],
    [d, h],
    [w, d],
    [w, d],
    [w, h],
    [w, h],
  ];
  spans.forEach(([across, up], face) => {
    for (let vertex = face * 4; vertex < face * 4 + 4; vertex += 1) {
      uv[vertex * 2] *= across / tile.x;
      uv[vertex * 2 + 1] *= up / tile.y;
    }
  });
}

/**
 * Texture coordinates of a panel of any shape, from its vertices (x, y, z one after the other).
 * Without a tile one picture covers the panel.
 */
export function panelUv(
  positions: ArrayLike<number>,
  panel: { orientation?: string; size: { w: number; h: number; d: number } },
  tile: MillimetrePair | null,
): Float32Array {
  const side = panel.orientation === "side";
  const flat = panel.orientation === "horizontal";
  const across = tile?.x ?? (side ? panel.size.d : panel.size.w);
  const up = tile?.y ?? (flat ? panel.size.d : panel.size.h);
  const uv = new Float32Array((positions.length / 3) * 2);
  for (let vertex = 0; vertex < uv.length / 2; vertex += 1) {
    const [x, y, z] = [0, 1, 2].map((axis) => positions[vertex * 3 + axis]);
    uv[vertex * 2] = (side ? z : x) / across;
    uv[vertex * 2 + 1] = (flat ? z : y) / up;
  }
  return uv;
}

/**
 * The same for a board seen from the front whose large faces lie along its outline, such as a side or a
 * ceiling under a slope: each face is mapped as on a box, by its normal.
 */
export function facewiseUv(
  positions: ArrayLike<number>,
  normals: ArrayLike<number>,
  tile: MillimetrePair,
): Float32Array {
  const uv = new Float32Array((positions.length / 3) * 2);
  for (let vertex = 0; vertex < uv.length / 2; vertex += 1) {
    const [x, y, z] = [0, 1, 2].map((axis) => positions[vertex * 3 + axis]);
    const [sideways, up] = [0, 1].map((axis) => Math.abs(normals[vertex * 3 + axis]) > 0.01);
    uv[vertex * 2] = (sideways && !up ? z : x) / tile.x;
    uv[vertex * 2 + 1] = (up ? z : y) / tile.y;
  }
  return uv;
}

/** The middle square of a NETT FRONT decor's picture: makers' pictures show the edges too. */
export function squareCrop(
  width: number,
  height: number,
): { side: number; left: number; top: number } {
  const side = Math.floor(Math.min(width, height) * 0.64);
  return { side, left: (width - side) / 2, top: (height - side) / 2 };
}
