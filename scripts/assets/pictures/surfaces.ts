import { clamp, layeredNoise, mix, type Noise, randomFrom, softStep, tiledNoise } from "./noise";

/** Red, green and blue from 0 to 255. */
type Rgb = readonly [number, number, number];
/** The colour at a place of the tile; u runs to the right, v down, both from 0 to 1. */
export type Surface = (u: number, v: number) => Rgb;

function rgb(hex: string): Rgb {
  const value = Number.parseInt(hex.slice(1), 16);
  return [value >> 16, (value >> 8) & 255, value & 255];
}

function blend(from: Rgb, to: Rgb, share: number): Rgb {
  return [mix(from[0], to[0], share), mix(from[1], to[1], share), mix(from[2], to[2], share)];
}

function brighten(color: Rgb, factor: number): Rgb {
  return [color[0] * factor, color[1] * factor, color[2] * factor];
}

export function plain(color: string): Surface {
  const value = rgb(color);
  return () => value;
}

export interface Wood {
  readonly light: string;
  readonly dark: string;
  /** Growth lines over the tile's width. */
  readonly rings: number;
  /** How far the growth lines wander, in lines: 0.5 straight, 3 with flowers. */
  readonly flow: number;
  /** Depth of the pores: oak and ash about 0.5, maple and beech near 0. */
  readonly pores: number;
  /** Contrast of the growth lines from 0 to 1. */
  readonly figure: number;
  /** Places of knots in the tile. */
  readonly knots?: readonly { readonly u: number; readonly v: number; readonly size: number }[];
}

/** Wood with its grain along v: standing fronts and sides show it upright. */
export function wood(look: Wood, seed: string): Surface {
  const light = rgb(look.light);
  const dark = rgb(look.dark);
  const knotColor = brighten(dark, 0.5);
  const sway = tiledNoise(3, 1, `${seed} sway`);
  const flower = tiledNoise(5, 2, `${seed} flower`);
  const quiver = tiledNoise(14, 9, `${seed} quiver`);
  const boards = tiledNoise(6, 1, `${seed} boards`);
  const cloud = layeredNoise(12, 2, 3, `${seed} cloud`);
  const fibre = tiledNoise(170, 4, `${seed} fibre`);
  const fineFibre = tiledNoise(420, 11, `${seed} fine`);
  const pore = tiledNoise(360, 34, `${seed} pore`);
  const random = randomFrom(`${seed} years`);
  const years = Array.from({ length: look.rings }, () => 0.35 + 0.65 * random());
  return (u, v) => {
    let push = 0;
    let knot = 0;
    for (const place of look.knots ?? []) {
      // Shortest way on the tile, so that a knot near an edge goes on at the other one.
      const du = u - place.u - Math.round(u - place.u);
      const dv = (v - place.v - Math.round(v - place.v)) * 0.3;
      const distance = Math.hypot(du, dv) / place.size;
      push += (du / (Math.abs(du) + 0.004)) * Math.exp(-distance) * place.size * look.rings;
      knot = Math.max(knot, 1 - softStep(0.12, 0.45, distance + 0.1 * quiver(u, v)));
    }
    const line =
      u * look.rings +
      look.flow * (sway(u, v + 0.21) + 0.4 * flower(u, v)) +
      0.22 * quiver(u, v) -
      push;
    const year = Math.floor(line);
    const phase = line - year;
    // Early wood begins abruptly after each winter and fades into the denser late wood.
    const ring =
      softStep(0, 0.18, phase) *
      (1 - softStep(0.25, 1, phase)) *
      years[((year % look.rings) + look.rings) % look.rings]!;
    const pores = softStep(0.25, 0.8, pore(u, v)) * (0.3 + 0.7 * ring) * look.pores;
    const tone =
      0.34 +
      look.figure * (ring - 0.25) +
      0.13 * boards(u, v + 0.4) +
      0.13 * cloud(u, v) +
      0.2 * fibre(u, v) +
      0.13 * fineFibre(u, v) +
      pores;
    const color = blend(light, dark, clamp(tone, -0.15, 1.25));
    return knot > 0 ? blend(color, knotColor, knot * 0.8) : color;
  };
}

interface Stone {
  readonly ground: string;
  readonly cloud: string;
  readonly vein: string;
  /** Strength of the veins from 0 to 1. */
  readonly veins: number;
  /** Cloud cells over the tile: few for marble, many for slate. */
  readonly scale: number;
  readonly grit: number;
}

/** Way to the nearest zero line of the noise, in tile widths: veins keep their width along it. */
function lineDistance(noise: Noise, u: number, v: number): number {
  const step = 0.002;
  const value = noise(u, v);
  const slope = Math.hypot(noise(u + step, v) - value, noise(u, v + step) - value) / step;
  return Math.abs(value) / Math.max(slope, 0.4);
}

/** Marble and slate: clouds with fine veins that run askew. */
export function stone(look: Stone, seed: string): Surface {
  const ground = rgb(look.ground);
  const cloudColor = rgb(look.cloud);
  const veinColor = rgb(look.vein);
  const cloud = layeredNoise(look.scale, look.scale, 5, `${seed} cloud`);
  const bend = layeredNoise(4, 4, 4, `${seed} bend`);
  const vein = tiledNoise(3, 3, `${seed} vein`);
  const fineVein = tiledNoise(7, 6, `${seed} fine vein`);
  const strength = layeredNoise(5, 5, 2, `${seed} strength`);
  const grit = tiledNoise(300, 300, `${seed} grit`);
  return (u, v) => {
    const du = u + 0.05 * bend(u, v);
    const dv = v + 0.05 * bend(v + 0.37, u);
    const presence = clamp(0.45 + 1.1 * strength(u, v));
    const thick = 1 - softStep(0.0005, 0.004 + 0.008 * presence, lineDistance(vein, du, dv));
    const thin = 1 - softStep(0.0003, 0.003, lineDistance(fineVein, du, dv));
    const share = look.veins * Math.max(thick * presence, thin * 0.7 * clamp(presence * 1.6 - 0.8));
    const color = blend(ground, cloudColor, clamp(0.45 + 0.55 * cloud(du, dv)));
    return brighten(blend(color, veinColor, share), 1 + look.grit * grit(u, v));
  };
}

interface Mineral {
  readonly light: string;
  readonly dark: string;
  readonly scale: number;
  readonly grit: number;
}

/** Concrete and oxidised metal: soft clouds and fine grit, no veins. */
export function mineral(look: Mineral, seed: string): Surface {
  const light = rgb(look.light);
  const dark = rgb(look.dark);
  const cloud = layeredNoise(look.scale, look.scale, 6, `${seed} cloud`);
  const trowel = layeredNoise(3, 14, 3, `${seed} trowel`);
  const grit = tiledNoise(260, 260, `${seed} grit`);
  const pit = tiledNoise(120, 120, `${seed} pit`);
  return (u, v) => {
    const tone = 0.5 + 0.42 * cloud(u, v) + 0.14 * trowel(u, v);
    const pits = softStep(0.72, 0.9, pit(u, v)) * look.grit * 1.6;
    return brighten(blend(light, dark, clamp(tone)), 1 + look.grit * grit(u, v) - pits);
  };
}

/** Brushed metal: the brush runs along v. */
export function brushed(light: string, dark: string, seed: string): Surface {
  const from = rgb(light);
  const to = rgb(dark);
  const streak = tiledNoise(240, 3, `${seed} streak`);
  const fine = tiledNoise(500, 9, `${seed} fine`);
  const sheen = tiledNoise(3, 2, `${seed} sheen`);
  return (u, v) =>
    blend(from, to, clamp(0.5 + 0.3 * streak(u, v) + 0.2 * fine(u, v) + 0.2 * sheen(u, v)));
}

/** Woven cloth of crossing threads. */
export function linen(light: string, dark: string, seed: string): Surface {
  const from = rgb(light);
  const to = rgb(dark);
  const warp = tiledNoise(220, 10, `${seed} warp`);
  const weft = tiledNoise(10, 220, `${seed} weft`);
  const cloud = layeredNoise(6, 6, 2, `${seed} cloud`);
  return (u, v) =>
    blend(from, to, clamp(0.5 + 0.42 * warp(u, v) + 0.42 * weft(u, v) + 0.1 * cloud(u, v)));
}

/** Terrazzo: chips of several stones in a fine ground. */
export function terrazzo(ground: string, chips: readonly string[], seed: string): Surface {
  const base = rgb(ground);
  const colors = chips.map(rgb);
  const layers = colors.map((_, index) =>
    tiledNoise(34 + 9 * index, 34 + 9 * index, `${seed}${index}`),
  );
  const grit = tiledNoise(300, 300, `${seed} grit`);
  return (u, v) => {
    const chip = layers.findIndex((layer) => layer(u, v) > 0.46);
    return brighten(chip < 0 ? base : colors[chip]!, 1 + 0.03 * grit(u, v));
  };
}

/** Grain across instead of upright, as the front supplier photographs its boards. */
export function turned(surface: Surface): Surface {
  return (u, v) => surface(v, u);
}
