/*
 * Verifies a solver's answer by reading its certificate into nodes and testing them in several
 * independent ways, then measures the layout. Pieces are first compared with the ordered items in
 * size, direction and number, then with the usable area of their plate. Two separate tests cover
 * the cuts: one tries to separate the bare rectangles by straight cuts, the other follows the
 * parent links of the recorded tree. The figures returned at the end are computed only when every
 * test has passed.
 */
import type { SolverAnswer, SolverInstance } from "./solverContract";

interface CheckedAnswer {
  readonly boards: number;
  readonly pieces: number;
  /** Pieces that need a third cut of their own. */
  readonly thirdCuts: number;
  /** Area of the largest rest of at least `usefulRest` on both sides, and of all such rests. */
  readonly largestRest: number;
  /**
   * An area sum, not a number of rests.
   */
  readonly usefulRests: number;
}

interface Node {
  readonly id: number;
  readonly plate: number;
  readonly x: number;
  readonly y: number;
  readonly w: number;
  readonly h: number;
  /**
   * From 0 up it is an index into `item_types`, -1 is a rest, and anything lower is an
   * intermediate part that must be divided further.
   */
  readonly type: number;
  readonly cut: number;
  readonly parent: number | null;
}

/**
 * Checks a layout against the job alone and shares no code with the search: a fault there must not
 * be able to hide itself. Throws at the first thing that a saw could not do.
 */
export function checkCuttingAnswer(
  instance: SolverInstance,
  answer: SolverAnswer,
  usefulRest = 200,
): CheckedAnswer {
  const bin = instance.bin_types[0];
  const kerf = instance.cut_thickness;
  // Typed as `never` so that it can stand behind `??` and leave `item` defined for the lines after
  // it.
  const fail = (what: string, node?: Node): never => {
    throw new Error(`Neispravan raspored: ${what}${node ? ` (${JSON.stringify(node)})` : ""}.`);
  };
  // The geometry comes from the certificate alone; the solver's own output is used only for its
  // feasibility flag and item count.
  const nodes = readNodes(answer.certificate);
  const pieces = nodes.filter((node) => node.type >= 0);

  // Every piece once, in its size, turned only when it may turn.
  const placed = instance.item_types.map(() => 0);
  for (const piece of pieces) {
    const item = instance.item_types[piece.type] ?? fail("nepoznat komad", piece);
    // Sizes are compared exactly, so the certificate must carry the same numbers as the job,
    // without rounding.
    const straight = piece.w === item.width && piece.h === item.height;
    const turned = !item.oriented && piece.w === item.height && piece.h === item.width;
    if (!straight && !turned) fail("kriva mjera ili smjer goda", piece);
    if (piece.cut < 2) fail("komad bez poprečnog reza", piece);
    placed[piece.type]!++;
  }
  instance.item_types.forEach((item, index) => {
    const count = placed[index]!;
    // A knapsack job may leave pieces out but never cut more than ordered; any other objective
    // needs the exact number.
    const whole = instance.objective === "knapsack" ? count <= item.copies : count === item.copies;
    if (!whole) fail(`komad ${index} je izrezan ${count} puta, a treba ${item.copies}`);
  });
  const solution = answer.output.Solution;
  if (!solution.Feasible.Feasible || solution.NumberOfItems !== pieces.length) {
    fail("broj komada se ne slaže");
  }

  // Taken from all nodes, so a plate without pieces counts against the available copies, while
  // `boards` in the result counts only plates that hold a piece.
  const plates = [...new Set(nodes.map((node) => node.plate))];
  if (plates.length > bin.copies) fail("previše ploča");
  for (const plate of plates) {
    const onPlate = pieces.filter((piece) => piece.plate === plate);
    for (const piece of onPlate) {
      const inside =
        piece.x >= bin.left_trim &&
        piece.y >= bin.bottom_trim &&
        piece.x + piece.w <= bin.width - bin.right_trim &&
        piece.y + piece.h <= bin.height - bin.top_trim;
      if (!inside) fail("komad izvan korisne ploče", piece);
    }
    // Vertical first cuts separate the pieces along x, so the first grouping must look at x.
    const across = instance.first_stage_orientation === "vertical";
    if (!canBeSawn(onPlate, across, instance.number_of_stages, kerf)) {
      fail(`ploča ${plate} se ne može razrezati ravnim rezovima u zadanom broju faza`);
    }
  }
  checkTree(nodes, kerf, fail);

  const useful = nodes
    .filter((node) => node.type === -1 && node.w >= usefulRest && node.h >= usefulRest)
    .map((node) => node.w * node.h);
  return {
    boards: new Set(pieces.map((piece) => piece.plate)).size,
    pieces: pieces.length,
    thirdCuts: pieces.filter((piece) => piece.cut === 3).length,
    largestRest: Math.max(0, ...useful),
    usefulRests: useful.reduce((sum, area) => sum + area, 0),
  };
}

function readNodes(certificate: string): Node[] {
  const [header, ...lines] = certificate.split("\n").map((line) => line.split(","));
  return lines.map((fields) => {
    // Columns are found by their header name, so their order in the certificate does not matter.
    const value = (name: string) => fields[header!.indexOf(name)]!;
    return {
      id: Number(value("NODE_ID")),
      plate: Number(value("PLATE_ID")),
      x: Number(value("X")),
      y: Number(value("Y")),
      w: Number(value("WIDTH")),
      h: Number(value("HEIGHT")),
      type: Number(value("TYPE")),
      cut: Number(value("CUT")),
      parent: value("PARENT") === "" ? null : Number(value("PARENT")),
    };
  });
}

/** Separates the pieces by edge-to-edge cuts, changing direction after each stage. */
function canBeSawn(pieces: Node[], acrossX: boolean, stages: number, kerf: number): boolean {
  // A single piece, or none, needs no separating, so it passes even with no stages left. Pieces
  // that overlap never come apart and fail once the stages are used up, since a stage counts even
  // when it separates nothing.
  if (pieces.length <= 1) return true;
  if (stages === 0) return false;
  const start = (piece: Node) => (acrossX ? piece.x : piece.y);
  const end = (piece: Node) => (acrossX ? piece.x + piece.w : piece.y + piece.h);
  const groups: Node[][] = [];
  let reached = Number.NEGATIVE_INFINITY;
  // The sweep needs ascending starts; sorting a copy leaves the caller's array in its order.
  for (const piece of [...pieces].sort((a, b) => start(a) - start(b))) {
    // A cut fits only where a full kerf lies free. With a kerf of 4 and pieces reaching to 600,
    // one starting at 604 opens a new group, while one at 603 joins the current group.
    if (start(piece) >= reached + kerf) groups.push([]);
    groups.at(-1)!.push(piece);
    // The maximum is needed because a long piece may reach past later ones: after 0 to 600, a
    // piece from 100 to 300 must leave the edge at 600.
    reached = Math.max(reached, end(piece));
  }
  return groups.every((group) => canBeSawn(group, !acrossX, stages - 1, kerf));
}

/** Every node is divided from its start to its end: parts one kerf apart, the last one the rest. */
function checkTree(nodes: Node[], kerf: number, fail: (what: string, node: Node) => never): void {
  // Keyed by node id across all plates, so ids must be unique in the whole certificate. Parts keep
  // the certificate's order, which has to follow their position for the walk below.
  const children = new Map<number, Node[]>();
  for (const node of nodes) {
    if (node.w <= 0 || node.h <= 0) fail("prazan čvor", node);
    if (node.parent === null) continue;
    children.set(node.parent, [...(children.get(node.parent) ?? []), node]);
  }
  for (const node of nodes) {
    const parts = children.get(node.id);
    if (node.parent === null) {
      // A root holds exactly one part, the trimmed plate at cut 0; its size is not compared with
      // the root here.
      if (parts?.length !== 1 || parts[0]!.cut !== 0) fail("ploča bez krajcanja", node);
      continue;
    }
    if (!parts) {
      if (node.type < -1) fail("međukomad bez dijelova", node);
      continue;
    }
    if (node.type >= -1) fail("razrezan gotov komad ili ostatak", node);
    // Parts that share the node's y and height lie side by side along x; otherwise each must span
    // its full width and they are stacked along y.
    const acrossX = parts.every((part) => part.y === node.y && part.h === node.h);
    const from = acrossX ? node.x : node.y;
    const to = acrossX ? node.x + node.w : node.y + node.h;
    let next = from;
    for (const part of parts) {
      const fills = acrossX || (part.x === node.x && part.w === node.w);
      if (!fills || part.cut !== node.cut + 1) fail("rez ne ide od ruba do ruba", part);
      if ((acrossX ? part.x : part.y) !== next) fail("razmak nije širina pile", part);
      next += (acrossX ? part.w : part.h) + kerf;
    }
    // The last part may not pass the end, and a gap behind it may be at most one kerf. For a node
    // from 0 to 1000 with kerf 4, parts of 600 and 394 end at 998 and pass, as the missing 2
    // vanish in the cut; 600 and 390 end at 994 and fail.
    if (next - kerf > to || next < to) fail("ostatak nije zabilježen", node);
  }
}
