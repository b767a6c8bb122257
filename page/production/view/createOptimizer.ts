/*
 * Runs the optimiser's window. Opening it, the run button, Enter in a saw field and a changed
 * exclusion all lead to run(), which hands the steps object to runOptimization; those steps split
 * boards, gather pieces, lay them out and show the result. The layout is kept in currentLayout, so
 * rendering reads it from there instead of taking it as an argument. A grain change, an imported
 * list and reset() drop it without starting a run, and that also outdates a run still at work.
 */
import { elementContext } from "../../elements/view/elementContext";
import { rebuildScene } from "../../elements/view/rebuildScene";
import { readNumber } from "../../shell/numbers";
import { createModal } from "../../shell/view/createModal";
import { el, onFileChosen } from "../../shell/view/dom";
import { pageStore } from "../../shell/view/pageStore";
import { commitProject } from "../../shell/view/projectStore";
import { defaultTrim, workspace } from "../../shell/view/workspaceState";
import { costBasis } from "../cutting/costBasis";
import { ensureOptimizerPrefs, excludePiece } from "../cutting/exclusions";
import { layoutInputsFingerprint } from "../cutting/layoutInputsFingerprint";
import {
  type CuttingStrategy,
  cuttingStrategies,
  optimizeCutting,
} from "../cutting/optimizeCutting";
import { planGaps } from "../cutting/planGaps";
import { mixedDecorNotes } from "../import/importedGroups";
import { cutListImport } from "../import/view/cutListImport";
import { importCutListExcel } from "../import/view/importCutListExcel";
import { buildOptimizerMarkup } from "./buildOptimizerMarkup";
import { connectExportControls } from "./connectExportControls";
import { createGrainOption } from "./createGrainOption";
import { createSheetDetail } from "./createSheetDetail";
import { currentLayout, dropLayout, setCurrentLayout } from "./currentLayout";
import { exclusionPanel } from "./exclusionPanel";
import { gatherForCutting } from "./gatherForCutting";
import { layoutSections } from "./layoutSections";
import { loadPackingSolver } from "./loadPackingSolver";
import { createPieceTip, pieceUnderPointer } from "./pieceUnderPointer";
import { type RunSteps, runOptimization } from "./runOptimization";

const strategyKey = "vt-optimizer-strategy";

/** The optimiser's window: it lays the project's pieces out, shows the sheets and writes saw files. */
export function createOptimizer() {
  const markup = buildOptimizerMarkup();
  const { overlay, controls, settingsPanel, exportPanel, status, summary, sheets } = markup;
  const detail = createSheetDetail();
  const tip = createPieceTip();
  const modal = createModal(overlay, {
    // Escape closes an open panel first.
    onEscape: () =>
      overlay.querySelector(".optimizer-card:not(.hidden)") ? closeMenus() : close(),
  });
  // The old layout was made with the other grain setting, so it goes at once, and a run still in
  // the solver can't bring it back. The user starts the new run.
  const grain = createGrainOption(controls.grain, () => {
    dropLayout();
    sheets.replaceChildren();
    showSummary(["Smjer godova promijenjen. Kliknite Optimiziraj za novi raspored."]);
  });

  /** Trim, grain locks and sheets that plinths and the like were split for. */
  let layoutInputs = "";

  // Rebuilds the scene only when the fingerprint differs from the one of the last rebuild; null
  // leaves everything as it is. The layout is cleared with setCurrentLayout, because dropLayout
  // would also raise the run number and so outdate the run that this is a step of.
  function updateSplitBoards() {
    const inputs = layoutInputsFingerprint(elementContext());
    if (inputs === null || inputs === layoutInputs) return;
    layoutInputs = inputs;
    rebuildScene();
    setCurrentLayout(null);
  }

  const steps: RunSteps = {
    updateSplitBoards,
    gather: gatherForCutting,
    // The exclusion panel gets all groups, so that an excluded material can be ticked again. The
    // grain option gets only what is still to be cut.
    showPieces({ groups, toCut }) {
      const prefs = ensureOptimizerPrefs(workspace.currentProject);
      markup.exclusions.replaceChildren(...exclusionPanel(groups, prefs, changeExclusions));
      grain.showFor(toCut);
    },
    layOut(groups) {
      // Takes away the last run's message, or progress lines would pile up. The rest of the
      // summary and the old sheets stay while the solver works.
      for (const old of summary.querySelectorAll(".optimizer-error, .optimizer-progress"))
        old.remove();
      summary.prepend(el("p", { className: "optimizer-progress" }, "Optimizacija"));
      return optimizeCutting(groups, loadPackingSolver, runOptions());
    },
    showLayout() {
      setStatus("");
      renderLayout();
      closeMenus();
    },
    showNothing(reason) {
      summary.replaceChildren(el("p", { className: "optimizer-error" }, reason));
      sheets.replaceChildren();
    },
    showFailure(reason) {
      // Renders first, because renderLayout replaces the whole summary and would wipe out the
      // reason. Without a layout the summary isn't replaced, so an older error has to be removed
      // by itself.
      if (currentLayout()) renderLayout();
      else sheets.replaceChildren(); // a layout that can't be exported isn't shown
      summary.querySelector(".optimizer-error")?.remove();
      summary.prepend(el("p", { className: "optimizer-error" }, reason));
    },
  };

  let lastRun = Promise.resolve();
  function run(): Promise<void> {
    lastRun = runOptimization(steps);
    return lastRun;
  }

  /** Also waits for runs that start in the meantime. */
  async function runsFinished() {
    // A single await isn't enough: if run B starts while run A is awaited, lastRun is B when A
    // ends, the two differ, and the loop waits for B as well.
    let awaited: Promise<void>;
    do {
      awaited = lastRun;
      await awaited;
    } while (awaited !== lastRun);
  }

  function runOptions() {
    // Both NaN and 0 fall back to 4 here, so a kerf of 0 can't be chosen.
    const kerf = readNumber(controls.kerf.value) || 4;
    const strategy = controls.strategy.value as CuttingStrategy;
    return { kerf, trim: workspace.optimizerTrim, strategy };
  }

  // Does nothing without a layout. Besides drawing, it renews the project's cost basis from the
  // groups shown, also when it is called for the print's statistics.
  function renderLayout() {
    const layout = currentLayout();
    if (!layout) return;
    workspace.currentProject.optimizerCostBasis = costBasis(layout.groups);
    const { groups, notFromSheets } = layout;
    const others = `Ne kroji se iz ploča: ${notFromSheets.join(", ")}`;
    showSummary([
      ...(notFromSheets.length > 0 ? [others] : []),
      ...planGaps(layout, workspace.currentProject.items),
      ...mixedDecorNotes(groups.flatMap(({ parts }) => parts)),
    ]);
    sheets.replaceChildren(...layoutSections(groups));
    // Must follow the new tiles: the open detail view looks up its sheet among them by group and
    // sheet index. The tip is hidden because the piece it named has been replaced.
    detail.refresh((group, sheet) =>
      sheets.querySelector(`[data-vt-group-index="${group}"][data-vt-sheet-index="${sheet}"]`),
    );
    tip.hide();
  }

  function showSummary(lines: readonly string[]) {
    summary.replaceChildren(...lines.map((line) => el("p", {}, line)));
  }

  /** The pieces have been replaced: nothing of the last run stays. */
  function clear(summaryLines: readonly string[]) {
    dropLayout();
    setStatus("");
    showSummary(summaryLines);
    sheets.replaceChildren();
    markup.exclusions.replaceChildren();
    grain.showFor([]);
  }

  // The changed preferences have to be in the project before this is called. It commits them and
  // then starts a run that gathers the pieces anew.
  function changeExclusions() {
    commitProject(false);
    return run();
  }

  function excludePieceFromLayout(event: MouseEvent) {
    const found = pieceUnderPointer(event);
    // Without a piece under the pointer, or with one that has no key to exclude it by, the
    // browser's own context menu opens as usual.
    if (!found?.placement.optimizerKey) return;
    event.preventDefault();
    // A pan with the right button can end in a context menu event. The menu is still suppressed
    // then, but the piece under the pointer must not be excluded.
    if (detail.isOpen() && detail.hasPanned()) return;
    excludePiece(ensureOptimizerPrefs(workspace.currentProject), found.placement);
    found.drawn.remove(); // gone at once, while the other pieces still move up
    tip.hide();
    changeExclusions();
  }

  function setStatus(text: string) {
    status.textContent = text;
    status.classList.toggle("optimizer-error", text !== "");
    status.hidden = text === "";
  }

  function toggle(panel: HTMLElement, other: HTMLElement) {
    other.classList.add("hidden");
    panel.classList.toggle("hidden");
    // There is one status element for both panels. Appending it moves it, so messages appear in
    // the panel that was used last.
    panel.append(status);
  }

  function closeMenus() {
    settingsPanel.classList.add("hidden");
    exportPanel.classList.add("hidden");
  }

  function close() {
    closeMenus();
    detail.close();
    modal.close();
  }

  const press = (control: HTMLElement, action: () => unknown) =>
    control.addEventListener("click", action);
  press(controls.close, close);
  press(controls.back, close);
  press(controls.settingsMenu, () => toggle(settingsPanel, exportPanel));
  press(controls.exportMenu, () => toggle(exportPanel, settingsPanel));
  press(controls.closeSettings, closeMenus);
  press(controls.closeExport, closeMenus);
  press(controls.run, run);
  connectExportControls(markup, {
    runsFinished,
    setStatus,
    renderStatistics() {
      renderLayout();
      return [...sheets.querySelectorAll(".vt-full-statistics")];
    },
  });
  // When the import returns nothing, the present pieces and layout stay. Otherwise the old run is
  // cleared first, and the grain option is filled last because clear() empties it. The user can
  // then set the grain before the first run.
  onFileChosen(controls.cutListFile, async (file) => {
    const summaryLines = await importCutListExcel(file);
    if (!summaryLines) return;
    clear(summaryLines);
    grain.showFor(gatherForCutting().groups);
  });
  const { sheetLength, sheetWidth } = controls;
  for (const field of [sheetLength, sheetWidth]) {
    // Either field stores both measures, so the import's sheet is replaced as a whole. An empty
    // field gives NaN.
    field.addEventListener("input", () => {
      cutListImport.sheet = { length: sheetLength.valueAsNumber, width: sheetWidth.valueAsNumber };
    });
  }
  for (const field of [controls.kerf, controls.trim, controls.remnantA, controls.remnantB]) {
    field.addEventListener("keydown", ({ key }) => {
      if (key === "Enter") run();
    });
  }
  // Unlike the kerf, a trim of 0 is kept. An input of -3 becomes 0, and one that isn't a finite
  // number becomes the default.
  controls.trim.addEventListener("input", () => {
    const trim = readNumber(controls.trim.value);
    workspace.optimizerTrim = Number.isFinite(trim) ? Math.max(0, trim) : defaultTrim;
  });
  // A stored name counts only if it is still among the strategies; otherwise the choice is "auto".
  const stored = cuttingStrategies.find((name) => name === pageStore.get(strategyKey));
  controls.strategy.value = stored ?? "auto";
  controls.strategy.addEventListener("change", () =>
    pageStore.set(strategyKey, controls.strategy.value),
  );

  // Listens on the container, because the tiles themselves are replaced with each layout.
  sheets.addEventListener("click", ({ target }) => {
    const tile = (target as Element).closest<HTMLElement>(".optimizer-tile");
    if (tile) detail.open(tile);
  });
  for (const area of [sheets, detail.content]) {
    tip.watch(area);
    area.addEventListener("contextmenu", excludePieceFromLayout);
  }

  return {
    async open() {
      modal.open();
      controls.back.focus();
      await new Promise((shown) => setTimeout(shown)); // let the window paint before the work starts
      await run();
    },
    /** For a new or opened project. */
    reset() {
      // Without rows, gathering goes back to the project's own parts. The emptied fingerprint
      // makes the next run split the boards again, even if the new project has the same inputs as
      // the last one.
      cutListImport.rows = null;
      layoutInputs = "";
      close();
      clear([]);
    },
  };
}
