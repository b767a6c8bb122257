import type { CabinetItem } from "../../../shell/project/projectRecord";
import { lamaReach } from "../corpusB";

export const kitchenRunnerLengths: readonly number[] = [270, 300, 350, 400, 450, 500, 550];

/** The back stands 21.5 mm inside the carcass, and a runner needs 3 mm of air before it. */
const rearClearance = 24.5;

/** The lengths that the maker offers for the chosen drawer system. */
function offeredLengths({ drawerSystem, fdsOpening, drawerColor }: CabinetItem): readonly number[] {
  if (drawerSystem !== "fds") return kitchenRunnerLengths;
  if (fdsOpening === "push") return kitchenRunnerLengths.slice(2);
  return drawerColor === "anthracite" ? kitchenRunnerLengths.slice(1) : kitchenRunnerLengths;
}

const roomForRunner = (item: CabinetItem) => item.depth - rearClearance + lamaReach(item).caps;

/** The offered runners that fit a kitchen unit's carcass, shortest first. */
export const fittingRunnerLengths = (item: CabinetItem): number[] =>
  offeredLengths(item).filter((length) => length <= roomForRunner(item));

/** The chosen length, or the longest offered one that fits where that is too long; undefined when none does. */
export function fittedRunnerLength(item: CabinetItem): number | undefined {
  const chosen = item.drawerLength ?? 500;
  return chosen <= roomForRunner(item) ? chosen : fittingRunnerLengths(item).at(-1);
}

/** The runner that is drawn and ordered. Throws when the unit is too shallow for any. */
export function runnerLength(item: CabinetItem): number {
  const length = fittedRunnerLength(item);
  if (length !== undefined) return length;
  const leastDepth = Math.ceil(item.depth - roomForRunner(item) + offeredLengths(item)[0]);
  throw new Error(`Za ladice je potrebna dubina od najmanje ${leastDepth} mm.`);
}
