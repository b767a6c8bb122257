/** A reader of the written programs that shares no code with their writers. */
interface ReadProgram {
  /** Length, width and thickness. */
  size: number[];
  cuts: ReadCut[];
}

export interface ReadCut {
  /** X and Y; also Z for a drilling in an edge. */
  from: number[];
  /** The end of a slot or groove. */
  to?: number[];
  /** The way of a drill in an edge, along X and Y. */
  direction?: number[];
  depth: number;
  /** Absent where G-code cuts a slot with whatever tool it has. */
  diameter?: number;
}

const mprDirections: Record<string, number[]> = {
  XP: [1, 0],
  XM: [-1, 0],
  YP: [0, 1],
  YM: [0, -1],
};
const cixDirections: Record<number, number[]> = { 1: [0, 1], 2: [-1, 0], 3: [0, -1], 4: [1, 0] };

const numbersOf = (block: string, pattern: RegExp): Record<string, number> =>
  Object.fromEntries([...block.matchAll(pattern)].map(([, name, value]) => [name, Number(value)]));

function readMpr(text: string): ReadProgram {
  const [head, , ...blocks] = text.split(/^</m);
  const field = /^(\w+)="(.*)"/gm;
  const { L, B, D } = numbersOf(head, field);
  const cuts = blocks.map((block): ReadCut => {
    const { XA, YA, ZA, XE, YE, DU, NB, TI: depth } = numbersOf(block, field);
    if (block.startsWith("109")) return { from: [XA, YA], to: [XE, YE], depth, diameter: NB };
    if (block.startsWith("102")) return { from: [XA, YA], depth, diameter: DU };
    const direction = mprDirections[/BM="(..)"/.exec(block)![1]];
    return { from: [XA, YA, ZA], direction, depth, diameter: DU };
  });
  return { size: [L, B, D], cuts };
}

function readCix(text: string): ReadProgram {
  const { LPX, LPY, LPZ } = numbersOf(text, /^(LP.)= (.*)/gm);
  const blocks = text.split(/^NAME=(?=BG|START_POINT)/m).slice(1);
  const cuts = blocks.map((block): ReadCut => {
    const {
      SIDE,
      X,
      Y,
      Z,
      XE,
      YE,
      DP: depth,
      DIA: diameter,
    } = numbersOf(block, /NAME=(\w+),VALUE=(.*)/g);
    if (block.startsWith("START_POINT")) return { from: [X, Y], to: [XE, YE], depth, diameter };
    if (SIDE === 0) return { from: [X, Y], depth, diameter };
    return { from: [X, Y, Z], direction: cixDirections[SIDE], depth, diameter };
  });
  return { size: [LPX, LPY, LPZ], cuts };
}

function readGcode(text: string): ReadProgram {
  const cuts: ReadCut[] = [];
  let [at, diameter] = [{ X: 0, Y: 0, Z: 0 }, undefined as number | undefined];
  for (const line of text.split("\r\n")) {
    if (line.startsWith("(ALAT")) diameter = Number(line.split(" ")[2]);
    if (!/^G[01] /.test(line)) continue;
    const next = { ...at, ...numbersOf(line, /([XYZ])(\S+)/g) };
    if (line.startsWith("G0") && Math.min(at.Z, next.Z) < 0 && next.Z <= at.Z) {
      throw new Error(`Rapid move inside the board: ${line}`);
    }
    if (next.Z < 0 && at.Z > 0) cuts.push({ from: [at.X, at.Y], depth: -next.Z, diameter });
    else if (next.Z < 0) cuts[cuts.length - 1].to = [next.X, next.Y];
    at = next;
  }
  return { size: /PL0CA (.*) mm/.exec(text)![1].split(" X ").map(Number), cuts };
}

export const programReaders: Record<string, (text: string) => ReadProgram> = {
  mpr: readMpr,
  cix: readCix,
  nc: readGcode,
};
