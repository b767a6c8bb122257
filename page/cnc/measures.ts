/** Halves go up, also those that binary fractions leave a hair below; the result is never -0. */
export function roundTo(value: number, decimals: number): number {
  const factor = 10 ** decimals;
  return Math.round(value * factor + 1e-7) / factor + 0;
}

export function roundAll<List extends readonly number[]>(values: List, decimals: number): List {
  return values.map((value) => roundTo(value, decimals)) as unknown as List;
}

export const isBetween = (value: number, least: number, most: number): boolean =>
  value >= least && value <= most;

export const isPositive = (value: unknown): value is number =>
  typeof value === "number" && Number.isFinite(value) && value > 0;

/** The first of the entries with the smallest measure. */
export function leastBy<Entry>(
  entries: readonly Entry[],
  measure: (entry: Entry) => number,
): Entry | undefined {
  return entries.toSorted((a, b) => measure(a) - measure(b))[0];
}

/** `count` values from `first` to `last`; a single one lies in the middle. */
export function spreadEvenly(first: number, last: number, count: number): number[] {
  if (count === 1) return [(first + last) / 2];
  return raster(first, (last - first) / (count - 1), count);
}

export const raster = (first: number, pitch: number, count: number): number[] =>
  Array.from({ length: count }, (_, index) => first + index * pitch);

/** Returns the map's entry for the key, which is created on first use. */
export function entryOf<Key, Entry>(map: Map<Key, Entry>, key: Key, create: () => Entry): Entry {
  if (!map.has(key)) map.set(key, create());
  return map.get(key)!;
}
