/*
 * Packs the items by asking the solver for one best-filled sheet at a time and joining the answers
 * into a single certificate. Items of equal size are sent as one kind with a number of copies;
 * each piece in an answer then takes one original position from its kind, so the result refers to
 * the caller's own item list. Sheets run strictly one after another, because each question holds
 * only what the earlier ones left over.
 */
import {
  askSolver,
  type CertificateRow,
  copiesOf,
  type ItemType,
  isPieceRow,
  type PackingSolver,
  parseSolverCertificate,
  type SolverAnswer,
  type SolverInstance,
} from "./solverAnswer";

const columns = "PLATE_ID,COPIES,NODE_ID,X,Y,WIDTH,HEIGHT,TYPE,CUT,PARENT".split(",");

interface Kind extends ItemType {
  /** Positions of the copies that are still to be cut. */
  left: number[];
}

/**
 * Fills one sheet after another as full as possible. Null when a sheet stays empty or an answer does
 * not fit the question.
 */
export async function solveSheetBySheet(
  solver: PackingSolver,
  instance: SolverInstance,
  copies: number,
  timeLimit: number,
): Promise<SolverAnswer | null> {
  // Each entry of `item_types` counts as one copy, whatever its own `copies` says.
  const kinds = kindsOf(instance.item_types);
  const merged: CertificateRow[] = [];
  let placed = 0;
  let nodeOffset = 0;
  for (let sheet = 0; placed < copies; sheet += 1) {
    const sent = kinds.filter(({ left }) => left.length > 0);
    const answer = await askSolver(
      solver,
      {
        ...instance,
        objective: "knapsack",
        bin_types: instance.bin_types.map((bin) => ({ ...bin, copies: 1 })),
        item_types: sent.map(({ left, ...item }) => ({ ...item, copies: left.length })),
      },
      { time_limit: Math.min(1, timeLimit), optimization_mode: "anytime" },
    );
    const { Feasible, NumberOfItems } = answer.output.Solution;
    const count = Number(NumberOfItems);
    // An empty sheet would leave `placed` unchanged and the loop would never end; the negated test
    // also catches NaN.
    if (!Feasible.Feasible || !(count > 0)) return null;

    const rows = parseSolverCertificate(answer.certificate);
    // A row standing for several copies would use up only one position below.
    if (rows.some((row) => copiesOf(row) !== 1 || Number(row.PLATE_ID) !== 0)) return null;
    const pieces = rows.filter(isPieceRow);
    if (pieces.length !== count) return null;
    for (const row of pieces) {
      // The solver's TYPE is an index into `sent`, not `kinds`, which may still hold used-up
      // kinds.
      const position = takeCopy(sent[Number(row.TYPE)], row);
      if (position === null) return null;
      row.TYPE = String(position);
    }
    // An empty parent must stay empty, since `Number("")` is 0 and would point to a node.
    const moved = (node: string) => (node === "" ? "" : String(Number(node) + nodeOffset));
    for (const row of rows) {
      merged.push({
        ...row,
        PLATE_ID: String(sheet),
        NODE_ID: moved(row.NODE_ID!),
        PARENT: moved(row.PARENT!),
      });
    }
    // Keeps node numbers unique: after nodes 0 to 6 the next sheet starts at 7, and its parent 2
    // becomes 9.
    nodeOffset = Math.max(...merged.map(({ NODE_ID }) => Number(NODE_ID))) + 1;
    placed += count;
    await new Promise((resume) => setTimeout(resume)); // keeps the window responsive
  }
  return {
    output: { Solution: { Feasible: { Feasible: true }, NumberOfItems: placed } },
    certificate: [columns, ...merged.map((row) => columns.map((column) => row[column]))]
      .map((fields) => fields.join(","))
      .join("\n"),
  };
}

function kindsOf(items: readonly ItemType[]): Kind[] {
  const kinds = new Map<string, Kind>();
  items.forEach((item, position) => {
    // Sizes are not swapped here, so 600x400 and 400x600 are separate kinds.
    const key = `${item.width}x${item.height} ${item.oriented}`;
    const kind = kinds.get(key) ?? { ...item, left: [] };
    kind.left.push(position);
    kinds.set(key, kind);
  });
  return [...kinds.values()];
}

/** The next copy of a kind, when the row has its size and there is one left. */
function takeCopy(kind: Kind | undefined, { WIDTH, HEIGHT }: CertificateRow): number | null {
  if (!kind) return null;
  const [width, height] = [Number(WIDTH), Number(HEIGHT)];
  const straight = width === kind.width && height === kind.height;
  const turned = !kind.oriented && width === kind.height && height === kind.width;
  return straight || turned ? (kind.left.shift() ?? null) : null;
}
