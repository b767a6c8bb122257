/*
 * Turns groups of pieces into cutting layouts by putting each group to a packing solver and
 * keeping its best valid answer. All groups are checked for oversize pieces before the solver
 * loads, so such a piece costs no solving time; then the groups are solved one after another. A
 * job keeps millimetres and a scale, while the question and the certificate that comes back are in
 * millimetres times that scale. A certificate row names its piece by the index in the job's
 * `copies`, so that array must keep its order until the answer is evaluated.
 */
import { stockFitEpsilon } from "../../elements/families/runs/stockLengths";
import { worktopFactoryFormat } from "../../materials/stockSheet";
import type { CuttingPiece, MaterialGroup, OptimizedGroup } from "./cuttingRecords";
import { cuttingResult } from "./cuttingResult";
import {
  askSolver,
  type CertificateRow,
  copiesOf,
  isPieceRow,
  type PackingSolver,
  parseSolverCertificate,
  type SolverAnswer,
  type SolverInstance,
} from "./solverAnswer";
import { solveSheetBySheet } from "./solveSheetBySheet";

export const cuttingStrategies = ["auto", "simple", "utilization"] as const;
export type CuttingStrategy = (typeof cuttingStrategies)[number];

export interface CuttingOptions {
  kerf?: number;
  /**
   * In millimetres on each side of the sheet; a group's own `trim` goes before it.
   */
  trim?: number;
  /** Seconds for one answer of the solver. */
  timeLimit?: number;
  strategy?: CuttingStrategy;
}

/** From so many pieces on, filling sheet by sheet may beat the whole search. */
const largeGroup = 100;
/** A rest is worth keeping from this size on, on both sides. */
const usefulRestMm = 200;

/** A group in the solver's terms: whole numbers in instance units. */
export interface CuttingJob {
  group: MaterialGroup;
  copies: CuttingPiece[];
  width: number;
  height: number;
  kerf: number;
  trim: number;
  /** Instance units in a millimetre: 10 when kerf or trim have a decimal. */
  scale: number;
  /** Worktops are cut across first. */
  stripsRunAcross: boolean;
  /**
   * The fronts of a worktop's slabs lie at the one finished edge of its board. Where one slab could lie
   * behind another, all are solved as deep as the board.
   */
  isOneRow: boolean;
}

/** Lays out every group that has pieces. Any failure ends the whole run with a sentence for the user. */
export async function optimizeCutting(
  groups: readonly MaterialGroup[],
  loadSolver: () => Promise<PackingSolver>,
  { kerf = 4, trim = 10, timeLimit = 8, strategy = "auto" }: CuttingOptions = {},
): Promise<OptimizedGroup[]> {
  if (!cuttingStrategies.includes(strategy)) throw new Error("Nepoznat način optimizacije.");
  for (const group of groups) {
    const message = describeOversizePart(group, { trim });
    if (message) throw new Error(message);
  }
  const solver = await loadSolver();
  const optimized: OptimizedGroup[] = [];
  for (const group of groups) {
    const job = cuttingJob(group, kerf, trim);
    // A group without copies gets no entry, so positions in the result may differ from those in
    // `groups`.
    if (job.copies.length === 0) continue;
    const best = await bestAnswer(solver, job, timeLimit, strategy);
    optimized.push({ ...group, result: cuttingResult(job, best, strategy) });
  }
  return optimized;
}

/** Names the first piece that fits on its sheet neither way; null when all fit. */
export function describeOversizePart(group: MaterialGroup, { trim = 10 } = {}): string | null {
  const { material, sheetWidth, sheetHeight } = group;
  const edge = group.trim ?? trim;
  const length = (sheetWidth ?? 0) - 2 * edge;
  const width = (sheetHeight ?? 0) - 2 * edge;
  // A missing or too small sheet gives null here, not a message: `cuttingJob` throws its own
  // sentence for these.
  if (!(length > 0 && width > 0)) return null;
  const fits = (along: number, across: number) =>
    along <= length + stockFitEpsilon && across <= width + stockFitEpsilon;
  // With a trim of 10, a 2800 × 2070 sheet leaves 2780 × 2050. A piece of 2060 × 600 fits as it
  // lies; one of 600 × 2060 is 10 mm too wide and passes just when it may be turned.
  const tooLarge = group.parts.find(
    ({ qty, first, second, allowRotation }) =>
      qty > 0 && !fits(first, second) && !(allowRotation && fits(second, first)),
  );
  if (!tooLarge) return null;
  const { name, first, second } = tooLarge;
  return `Dio „${name || "Bez naziva"}” (${first} × ${second} mm) ne stane na ploču ${sheetWidth} × ${sheetHeight} mm (korisno ${length} × ${width} mm). Materijal: ${material}. Potreban je spoj dijelova ili drugi potvrđeni format ploče.`;
}

function requireWholeMillimetres(value: number | null, label: string): number {
  if (value !== null && Number.isInteger(value) && value > 0) return value;
  throw new Error(`${label}: ${value} mm — očekuje se pozitivan cijeli broj milimetara`);
}

function cuttingJob(group: MaterialGroup, kerf: number, runTrim: number): CuttingJob {
  const width = requireWholeMillimetres(group.sheetWidth, "Širina ploče");
  const height = requireWholeMillimetres(group.sheetHeight, "Visina ploče");
  const trim = group.trim ?? runTrim;
  if (!(Number.isFinite(trim) && trim >= 0 && Number.isFinite(kerf) && kerf > 0)) {
    throw new Error("Neispravna debljina pile ili obrub ploče.");
  }
  const scale = Number.isInteger(trim) && Number.isInteger(kerf) ? 1 : 10;
  // The tolerance absorbs floating-point error in the product. A kerf of 3.25 gives 32.5 at scale
  // 10 and is refused.
  const isWhole = (length: number) => Math.abs(length - Math.round(length)) < 1e-9; // 3.3 × 10
  if (!isWhole(trim * scale) || !isWhole(kerf * scale)) {
    throw new Error("Debljina pile i obrub: najviše jedna decimala (mm).");
  }
  if (width - 2 * trim <= 0 || height - 2 * trim <= 0) {
    throw new Error("Krajcanje je veće od dimenzija ploče.");
  }
  // Each copy becomes an entry of its own: a quantity of 3 gives copies 1, 2 and 3, and a missing
  // quantity gives none.
  const copies = group.parts.flatMap((piece) =>
    Array.from({ length: piece.qty || 0 }, (_, index) => ({ ...piece, copy: index + 1 })),
  );
  const stripsRunAcross = group.supplier === worktopFactoryFormat().supplier;
  // The two shallowest slabs decide: if they don't fit behind each other, no pair does. On a
  // usable depth of 900 with kerf 4, two slabs of 400 need 804, so one row is forced; 400 and 600
  // need 1004, so it isn't. With fewer than two slabs the default `height` makes the sum too
  // large, which gives false.
  const [shallowest = height, next = height] = copies
    .map(({ second }) => second)
    .sort((a, b) => a - b);
  const isOneRow = stripsRunAcross && shallowest + kerf + next <= height - 2 * trim;
  return { group, copies, width, height, kerf, trim, scale, stripsRunAcross, isOneRow };
}

/** The cut tree with the cuts that take solved depths down to those of the slabs. */
function cutToDepth(job: CuttingJob, solved: readonly CertificateRow[]): CertificateRow[] {
  // Returned as a copy, since the depths sent to the solver were already the real ones.
  if (!job.isOneRow) return [...solved];
  const units = (millimetres: number) => Math.round(millimetres * job.scale);
  const rests: CertificateRow[] = [];
  const rows = solved.map((row) => {
    // Rows that aren't pieces have no depth to look up and pass through unchanged.
    const depth = isPieceRow(row) ? job.copies[Number(row.TYPE)]?.second : undefined;
    if (depth === undefined) return row;
    const taken = units(depth) + units(job.kerf);
    // At scale 1, a slab 600 deep solved as 900 with kerf 4 takes 604 and leaves a rest of 296. If
    // the kerf uses up what is left, no rest is recorded.
    const rest = Number(row.HEIGHT) - taken;
    if (rest > 0) {
      const [NODE_ID, Y] = [solved.length + rests.length, Number(row.Y) + taken].map(String);
      // The rest keeps the slab's board and width. Type -1 marks it as a leftover, so
      // `evaluateAnswer` can count it as useful area.
      rests.push({ ...row, NODE_ID, Y, HEIGHT: String(rest), TYPE: "-1" });
    }
    return { ...row, HEIGHT: String(units(depth)) };
  });
  return [...rows, ...rests];
}

/**
 * Builds the question for two stages; `bestAnswer` replaces that number for each attempt. One
 * board per copy is offered, which is enough because every piece fits on a board by itself.
 */
function solverInstance(job: CuttingJob): SolverInstance {
  const { group, copies, width, height, kerf, trim, scale } = job;
  const units = (millimetres: number) => Math.round(millimetres * scale);
  const boardDepth = height - 2 * trim;
  const label = (size: string, name: string) =>
    `${size} dijela „${name || "Bez naziva"}” (${group.material})`;
  return {
    objective: "bin-packing-with-leftovers",
    number_of_stages: 2,
    cut_type: "non-exact",
    first_stage_orientation: job.stripsRunAcross ? "vertical" : "horizontal",
    cut_thickness: units(kerf),
    bin_types: [
      {
        width: units(width),
        height: units(height),
        copies: copies.length,
        left_trim: units(trim),
        right_trim: units(trim),
        bottom_trim: units(trim),
        top_trim: units(trim),
        left_trim_type: "hard",
        right_trim_type: "hard",
        bottom_trim_type: "hard",
        top_trim_type: "hard",
      },
    ],
    item_types: copies.map(({ name, first, second, allowRotation }) => {
      // Checked even in one row, where the board's depth is sent instead, because `cutToDepth`
      // later relies on the real one.
      const depth = requireWholeMillimetres(second, label("Širina", name));
      return {
        width: units(requireWholeMillimetres(first, label("Duljina", name))),
        height: units(job.isOneRow ? boardDepth : depth),
        copies: 1,
        oriented: !allowRotation,
      };
    }),
  };
}

/**
 * An answer that passed `evaluateAnswer`, with the figures by which `rankCandidates` compares it.
 */
export interface SolverCandidate {
  answer: SolverAnswer;
  /**
   * The cut tree after `cutToDepth`, so its depths may differ from those in the answer's own
   * certificate.
   */
  rows: CertificateRow[];
  /**
   * The number of stages allowed in the question, even if the layout needs fewer.
   */
  stages: number;
  boards: number;
  /** Pieces that need a third cut. */
  stage3: number;
  /**
   * In square instance units: at scale 10, one square millimetre counts as 100. Compare it within
   * one job.
   */
  usefulRemnantArea: number;
}

async function bestAnswer(
  solver: PackingSolver,
  job: CuttingJob,
  timeLimit: number,
  strategy: CuttingStrategy,
): Promise<SolverCandidate> {
  const instance = solverInstance(job);
  // In one row, a third cut saves nothing.
  const stageCounts = strategy === "simple" || job.isOneRow ? [2] : [2, 3];
  const candidates: SolverCandidate[] = [];
  // Drops a missing or invalid answer silently; the run fails only if no attempt leaves a
  // candidate.
  const retain = (answer: SolverAnswer | null, stages: number) => {
    const candidate = answer && evaluateAnswer(job, answer, stages);
    if (candidate) candidates.push(candidate);
  };
  for (const stages of stageCounts) {
    const question = { ...instance, number_of_stages: stages };
    const mode = { time_limit: timeLimit, optimization_mode: "not-anytime-sequential" };
    retain(await askSolver(solver, question, mode), stages);
  }
  // Also the fallback for a small group when the whole search gave nothing valid. Its answers join
  // the earlier ones and don't replace them.
  if (job.copies.length >= largeGroup || candidates.length === 0) {
    for (const stages of stageCounts) {
      const question = { ...instance, number_of_stages: stages };
      retain(await solveSheetBySheet(solver, question, job.copies.length, timeLimit), stages);
    }
  }
  const [best] = rankCandidates(candidates, strategy);
  if (best) return best;
  throw new Error(`Optimizacija nije pronašla potpuni uzdužni raspored: ${job.group.material}.`);
}

/** Null for an answer that lacks pieces or whose first cuts don't run from edge to edge. */
function evaluateAnswer(
  job: CuttingJob,
  answer: SolverAnswer,
  stages: number,
): SolverCandidate | null {
  const { copies, scale, trim, kerf } = job;
  const { Feasible, NumberOfItems } = answer.output.Solution;
  if (!Feasible.Feasible || Number(NumberOfItems) !== copies.length) return null;
  const rows = cutToDepth(job, parseSolverCertificate(answer.certificate));
  const pieces = rows.filter((row) => isPieceRow(row) && Number(row.TYPE) < copies.length);
  // The solution's own count isn't enough: the tree is what gets cut, and one row may stand for
  // several copies.
  if (pieces.reduce((sum, row) => sum + copiesOf(row), 0) !== copies.length) return null;

  const plates = new Set(pieces.map(({ PLATE_ID }) => PLATE_ID));
  // A strip may lose one kerf at its end.
  const side = job.stripsRunAcross ? job.height : job.width;
  // For a side of 2800 with trim 10 and kerf 4, a strip must measure at least 2776 mm.
  const leastLength = (side - 2 * trim - kerf) * scale;
  const strips = rows.filter(({ CUT, TYPE }) => Number(CUT) === 1 && Number(TYPE) !== -1);
  for (const plate of plates) {
    const onPlate = strips.filter(({ PLATE_ID }) => PLATE_ID === plate);
    const isFull = (row: CertificateRow) =>
      Number(job.stripsRunAcross ? row.HEIGHT : row.WIDTH) >= leastLength;
    // The length check is needed because `every` is true for an empty list, which would let a
    // board without strips pass.
    if (onPlate.length === 0 || !onPlate.every(isFull)) return null;
  }
  // At scale 1, a rest of 300 × 200 adds 60000, while one of 2000 × 199 adds nothing.
  const usefulRemnantArea = rows
    .filter(({ TYPE }) => Number(TYPE) === -1)
    .map(({ WIDTH, HEIGHT }) => [Number(WIDTH), Number(HEIGHT)] as const)
    .filter((sides) => Math.min(...sides) >= usefulRestMm * scale)
    .reduce((sum, [width, height]) => sum + width * height, 0);
  return {
    answer,
    rows,
    stages,
    boards: plates.size,
    stage3: pieces.filter(({ CUT }) => Number(CUT) === 3).length,
    usefulRemnantArea,
  };
}

function rankCandidates(
  candidates: readonly SolverCandidate[],
  strategy: CuttingStrategy,
): SolverCandidate[] {
  // Fewer boards win first, and each `||` goes on to the next measure at a tie. On equal boards, a
  // three-stage layout with the larger useful rest wins under "utilization", but loses to a
  // two-stage one otherwise. In a full tie the sort is stable, so the answer found earlier stays
  // ahead.
  return candidates.toSorted((a, b) => {
    const largerRest = b.usefulRemnantArea - a.usefulRemnantArea;
    return (
      a.boards - b.boards ||
      (strategy === "utilization"
        ? largerRest || a.stages - b.stages
        : a.stages - b.stages || a.stage3 - b.stage3 || largerRest)
    );
  });
}
