/** Small repeatable random numbers from 0 to 1: the same seed always gives the same picture. */
export function randomFrom(seed: string): () => number {
  let state = 2166136261;
  for (let index = 0; index < seed.length; index++)
    state = Math.imul(state ^ seed.charCodeAt(index), 16777619);
  return () => {
    state = Math.imul(state ^ (state >>> 15), state | 1);
    state ^= state + Math.imul(state ^ (state >>> 7), state | 61);
    return ((state ^ (state >>> 14)) >>> 0) / 4294967296;
  };
}

/** A value of about −1 to 1 at a place of the picture; u and v run from 0 to 1 over one tile. */
export type Noise = (u: number, v: number) => number;

/**
 * Gradient noise with `columns` × `rows` cells over the tile. It closes at the tile's edges, so
 * that boards larger than one picture show no seam.
 */
export function tiledNoise(columns: number, rows: number, seed: string): Noise {
  const random = randomFrom(`${seed}/${columns}/${rows}`);
  const gradients = new Float32Array(columns * rows * 2);
  for (let index = 0; index < gradients.length; index += 2) {
    const angle = random() * Math.PI * 2;
    gradients[index] = Math.cos(angle);
    gradients[index + 1] = Math.sin(angle);
  }
  const pull = (column: number, row: number, dx: number, dy: number) => {
    const index = 2 * ((row % rows) * columns + (column % columns));
    return gradients[index]! * dx + gradients[index + 1]! * dy;
  };
  return (u, v) => {
    const x = (u - Math.floor(u)) * columns;
    const y = (v - Math.floor(v)) * rows;
    const column = Math.min(columns - 1, Math.floor(x));
    const row = Math.min(rows - 1, Math.floor(y));
    const dx = x - column;
    const dy = y - row;
    const sx = dx * dx * dx * (dx * (dx * 6 - 15) + 10);
    const sy = dy * dy * dy * (dy * (dy * 6 - 15) + 10);
    const top = mix(pull(column, row, dx, dy), pull(column + 1, row, dx - 1, dy), sx);
    const bottom = mix(
      pull(column, row + 1, dx, dy - 1),
      pull(column + 1, row + 1, dx - 1, dy - 1),
      sx,
    );
    return 1.5 * mix(top, bottom, sy);
  };
}

/** Several noises on top of each other, each twice as fine and half as strong as the one before. */
export function layeredNoise(columns: number, rows: number, layers: number, seed: string): Noise {
  const noises = Array.from({ length: layers }, (_, layer) =>
    tiledNoise(columns * 2 ** layer, rows * 2 ** layer, `${seed}#${layer}`),
  );
  return (u, v) => noises.reduce((sum, noise, layer) => sum + noise(u, v) / 2 ** layer, 0);
}

export function mix(from: number, to: number, share: number): number {
  return from + (to - from) * share;
}

export function clamp(value: number, low = 0, high = 1): number {
  return Math.max(low, Math.min(high, value));
}

/** 0 below `low`, 1 above `high`, a soft step between them. */
export function softStep(low: number, high: number, value: number): number {
  const share = clamp((value - low) / (high - low));
  return share * share * (3 - 2 * share);
}
