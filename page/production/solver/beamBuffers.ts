// The typed arrays of `beamSearch`. A search takes about a millisecond and thousands follow each other,
// so they reuse these buffers instead of allocating their own.

/** Every way in which a kind may lie is a shape. */
export interface Shapes {
  readonly kindOf: Int32Array;
  readonly wide: Float64Array;
  readonly high: Float64Array;
  readonly areaOf: Float64Array;
  readonly worthOf: Float64Array;
}

let sharedShapes: Shapes | undefined;

export function borrowShapes(room: number): Shapes {
  if (!sharedShapes || sharedShapes.kindOf.length < room) {
    sharedShapes = {
      kindOf: new Int32Array(room),
      wide: new Float64Array(room),
      high: new Float64Array(room),
      areaOf: new Float64Array(room),
      worthOf: new Float64Array(room),
    };
  }
  return sharedShapes;
}

/** How each layout came about: its last move and the layout before it. */
export interface Trace {
  readonly parentOf: Int32Array;
  readonly moveOf: Int32Array;
}

let sharedTrace: Trace | undefined;

export function borrowTrace(room: number): Trace {
  if (!sharedTrace || sharedTrace.parentOf.length < room) {
    sharedTrace = { parentOf: new Int32Array(room), moveOf: new Int32Array(room) };
  }
  return sharedTrace;
}

/** The partial layouts of one step; each array has one entry for each layout. */
export interface States {
  readonly room: number;
  readonly board: Int32Array;
  /** Edges of the open strip. */
  readonly y0: Float64Array;
  readonly y1: Float64Array;
  /** Edges of its open column. */
  readonly x0: Float64Array;
  readonly x1: Float64Array;
  /** Top of the open column's stack. */
  readonly y2: Float64Array;
  /** Area of all pieces, and of those on the boards before the open one. */
  readonly placed: Float64Array;
  readonly closed: Float64Array;
  readonly worth: Float64Array;
  readonly hash: Int32Array;
  readonly trace: Int32Array;
  /** Pieces still to place, a row of kinds for each state. */
  readonly left: Int32Array;
}

let sharedStates: readonly [States, States] | undefined;

export function borrowStates(beam: number, kinds: number): readonly [States, States] {
  if (!sharedStates || sharedStates[0].room < beam || sharedStates[0].left.length < beam * kinds) {
    const make = (): States => ({
      room: beam,
      board: new Int32Array(beam),
      y0: new Float64Array(beam),
      y1: new Float64Array(beam),
      x0: new Float64Array(beam),
      x1: new Float64Array(beam),
      y2: new Float64Array(beam),
      placed: new Float64Array(beam),
      closed: new Float64Array(beam),
      worth: new Float64Array(beam),
      hash: new Int32Array(beam),
      trace: new Int32Array(beam),
      left: new Int32Array(beam * kinds),
    });
    sharedStates = [make(), make()];
  }
  return sharedStates;
}

/** The possible next moves of one step: `move` extends the layout `node`. A lower score is better. */
export interface Candidates {
  readonly score: Float64Array;
  /** Equal for interchangeable layouts. */
  readonly key: Int32Array;
  readonly node: Int32Array;
  readonly move: Int32Array;
  /** Indices of candidates, for selecting without moving them. */
  readonly place: Int32Array;
  /** A hash table from `key` to an index into `place`. */
  readonly table: Int32Array;
}

let sharedCandidates: Candidates | undefined;

export function borrowCandidates(room: number): Candidates {
  if (!sharedCandidates || sharedCandidates.score.length < room) {
    sharedCandidates = {
      score: new Float64Array(room),
      key: new Int32Array(room),
      node: new Int32Array(room),
      move: new Int32Array(room),
      place: new Int32Array(room),
      table: new Int32Array(2 ** Math.ceil(Math.log2(room * 2))),
    };
  }
  return sharedCandidates;
}
