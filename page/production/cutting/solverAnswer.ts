/** A line of the solver's certificate: one rectangle of the cut tree, by the names of its columns. */
export type CertificateRow = Record<string, string>;

export interface SolverAnswer {
  output: {
    Solution: { Feasible: { Feasible: boolean }; NumberOfItems: number | string };
  };
  certificate: string;
}

/** The cutting solver as the page's module offers it; an answer may come at once or later. */
export interface PackingSolver {
  solve(problemType: string, instance: string, parameters: string): string | Promise<string>;
}

export interface SolverInstance {
  objective: string;
  number_of_stages: number;
  cut_type: string;
  first_stage_orientation: string;
  cut_thickness: number;
  bin_types: { copies: number; [field: string]: unknown }[];
  item_types: ItemType[];
}

export interface ItemType {
  width: number;
  height: number;
  copies: number;
  oriented: boolean;
}

export async function askSolver(
  solver: PackingSolver,
  instance: SolverInstance,
  parameters: { time_limit: number; optimization_mode: string },
): Promise<SolverAnswer> {
  const answer = await solver.solve(
    "rectangleguillotine",
    JSON.stringify(instance),
    JSON.stringify(parameters),
  );
  return JSON.parse(answer) as SolverAnswer;
}

export function parseSolverCertificate(text: string): CertificateRow[] {
  const [columns = [], ...lines] = text
    .trim()
    .split(/\r?\n/)
    .filter((line) => line !== "")
    .map((line) => line.split(","));
  return lines.map((fields) =>
    Object.fromEntries(columns.map((column, index) => [column, fields[index] ?? ""])),
  );
}

/** An empty field means one copy. */
export const copiesOf = ({ COPIES }: CertificateRow): number => Number(COPIES || 1);

/** Pieces lie below the strips, so at depth 2 or deeper. */
export const isPieceRow = ({ TYPE, CUT }: CertificateRow): boolean =>
  Number(TYPE) >= 0 && Number(CUT) >= 2;
