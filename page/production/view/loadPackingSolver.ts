import type { PackingSolver } from "../cutting/solverAnswer";

type SolverFactory = (options: { locateFile(name: string): string }) => Promise<PackingSolver>;

const locateFile = (name: string) => `/solver/${name}`;

let solver: Promise<PackingSolver> | null = null;

/**
 * Starts the cutting solver once; a start that failed stays so until the page is loaded again. Its
 * script comes with the first optimisation, so that the window opens sooner.
 */
export async function loadPackingSolver(): Promise<PackingSolver> {
  const createSolver =
    solverFactory() ?? (await loadScript("packingsolver.js").then(solverFactory));
  if (!createSolver) throw new Error("PackingSolver JS modul nije učitan.");
  if (typeof SharedArrayBuffer === "undefined" || !crossOriginIsolated) {
    throw new Error(
      "PackingSolver zahtijeva sigurnu izolaciju preglednika (COOP/COEP). Pokrenite Veltrano preko podržanog poslužitelja; stari algoritam nije aktiviran.",
    );
  }
  solver ??= createSolver({ locateFile });
  return solver;
}

function solverFactory(): SolverFactory | null {
  const { PackingSolver } = globalThis as { PackingSolver?: SolverFactory };
  return typeof PackingSolver === "function" ? PackingSolver : null;
}

const loadScript = (name: string): Promise<void> =>
  new Promise((settled) => {
    const script = document.createElement("script");
    script.src = locateFile(name);
    script.onload = () => settled();
    script.onerror = () => settled(); // the caller finds no factory
    document.body.append(script);
  });
