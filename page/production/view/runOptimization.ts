import { errorText } from "../../shell/errorText";
import { BlankRequiredError } from "../cutting/buildOptimizerGroups";
import type { MaterialGroup, OptimizedGroup } from "../cutting/cuttingRecords";
import { leftOutNote, pieceCount } from "../cutting/exclusions";
import { dropLayout, isLatestRun, setCurrentLayout, startRun } from "./currentLayout";
import type { GatheredPieces } from "./gatherForCutting";

export interface RunSteps {
  /** Splits plinths and the like anew when their sheets, the trim or the grain locks changed. */
  updateSplitBoards(): void;
  gather(): GatheredPieces;
  showPieces(gathered: GatheredPieces): void;
  layOut(groups: readonly MaterialGroup[]): Promise<OptimizedGroup[]>;
  showLayout(): void;
  /** Nothing can be laid out, and the old layout is gone. */
  showNothing(reason: string): void;
  /** Something went wrong; the old layout stays. */
  showFailure(reason: string): void;
}

/**
 * One optimisation from the project's pieces to the current layout. Runs may overlap: whichever ends
 * first, only the one that was started last counts.
 */
export async function runOptimization(steps: RunSteps): Promise<void> {
  const run = startRun();
  const stop = (reason: string) => {
    dropLayout();
    steps.showNothing(reason);
  };
  const fail = (error: unknown) =>
    steps.showFailure(`Optimizacija nije uspjela: ${errorText(error)}`);

  let gathered: GatheredPieces;
  try {
    steps.updateSplitBoards();
    gathered = steps.gather();
  } catch (error) {
    return error instanceof BlankRequiredError ? stop(error.message) : fail(error);
  }
  const { groups, toCut, ...origin } = gathered;
  steps.showPieces(gathered);
  const unknown = toCut.find(({ sheetWidth, sheetHeight }) => !sheetWidth || !sheetHeight);
  if (unknown) return stop(missingFormatMessage(unknown));
  const piecesLeftOut = pieceCount(groups) - pieceCount(toCut);
  if (toCut.length === 0) {
    const note = leftOutNote({ groups: [], piecesLeftOut });
    return stop(`Projekt nema dijelova za optimizaciju. ${note}`.trim());
  }

  try {
    const optimized = await steps.layOut(toCut);
    if (!isLatestRun(run)) return;
    checkGrain(optimized);
    setCurrentLayout({ groups: optimized, piecesLeftOut, ...origin });
  } catch (error) {
    if (isLatestRun(run)) fail(error);
    return;
  }
  steps.showLayout();
}

function missingFormatMessage({ material, missingRow }: MaterialGroup): string {
  const message = `Nedostaje format ploče u bazi dekora: ${material}. Unesi stvarne dimenzije dekora.`;
  if (!missingRow) return message;
  return (
    `${message} U tablicu MATERIJALI → IVERALI → ${missingRow.supplier} dodaj redak u kojem je ` +
    `Šifra „${missingRow.code}” i Jedinica „m²”, s debljinom, dužinom i širinom ploče.`
  );
}

/** A piece whose grain must run along the sheet may not come back turned. */
function checkGrain(groups: readonly OptimizedGroup[]): void {
  for (const { material, result } of groups) {
    const turned = result.sheets
      .flatMap(({ placements }) => placements)
      .find(
        ({ allowRotation, w, h, first, second }) =>
          !allowRotation && (Math.abs(w - first) > 0.01 || Math.abs(h - second) > 0.01),
      );
    if (turned) throw new Error(`smjer goda nije očuvan (${material}, ${turned.name}).`);
  }
}
