import type { CabinetItem } from "../../page/shell/project/projectRecord";
import { workspace } from "../../page/shell/view/workspaceState";

export const cabinets = (): CabinetItem[] =>
  workspace.currentProject.items.filter((item) => item.type === "cabinet");

/** Milliseconds: the middle of several runs; the first ones only warm up. */
export async function median(runs: number, run: (index: number) => unknown): Promise<number> {
  const spent: number[] = [];
  for (let index = 0; index < runs; index += 1) {
    const start = performance.now();
    await run(index);
    spent.push(performance.now() - start);
    await new Promise((next) => setTimeout(next)); // deferred work must not count towards the next run
  }
  const warm = spent.slice(Math.floor(runs / 3)).sort((a, b) => a - b);
  return warm[Math.floor(warm.length / 2)];
}
