import { elementContext } from "../../elements/view/elementContext";
import { rebuildScene } from "../../elements/view/rebuildScene";
import { isWoodMaterial } from "../../materials/isWoodMaterial";
import { errorText } from "../../shell/errorText";
import { readNumber } from "../../shell/numbers";
import { createModal } from "../../shell/view/createModal";
import { el, onFileChosen } from "../../shell/view/dom";
import { pageStore } from "../../shell/view/pageStore";
import { commitProject } from "../../shell/view/projectStore";
import { defaultTrim, workspace } from "../../shell/view/workspaceState";
import { costBasis } from "../cutting/costBasis";
import type { MaterialGroup } from "../cutting/cuttingRecords";
import { ensureOptimizerPrefs, excludePiece } from "../cutting/exclusions";
import { layoutInputsFingerprint } from "../cutting/layoutInputsFingerprint";
import {
  type CuttingStrategy,
  cuttingStrategies,
  optimizeCutting,
} from "../cutting/optimizeCutting";
import { grainMaterials, mixedDecorNotes } from "../import/importedGroups";
import { cutListImport } from "../import/view/cutListImport";
import { importCutListExcel } from "../import/view/importCutListExcel";
import type { CadmaticProfile } from "../saw/exports/homagSaw";
import { sawComparison } from "../saw/exports/sawComparison";
import { buildOptimizerMarkup } from "./buildOptimizerMarkup";
import { createSheetDetail } from "./createSheetDetail";
import { currentLayout, dropLayout, setCurrentLayout } from "./currentLayout";
import { exclusionPanel } from "./exclusionPanel";
import { gatherForCutting } from "./gatherForCutting";
import { storeGrainLocks } from "./grainLocks";
import { layoutSections } from "./layoutSections";
import { loadPackingSolver } from "./loadPackingSolver";
import { createPieceTip, pieceUnderPointer } from "./pieceUnderPointer";
import { printCutPlans } from "./printCutPlans";
import { type RunSteps, runOptimization } from "./runOptimization";
import { saveSawExport } from "./saveSawExport";

const strategyKey = "vt-optimizer-strategy";
const grainDefaultKey = "vt-optimizer-grain-default";

const isGrainDefault = () => pageStore.get(grainDefaultKey) === "true";

/** Until the user has chosen for all materials, woods keep their grain and plain decors may turn. */
const keepsGrain = (material: string) =>
  pageStore.get(grainDefaultKey) === null ? isWoodMaterial(material) : isGrainDefault();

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
  const locked = workspace.grainLockedMaterials;

  /** Trim, grain lock and sheets that plinths and the like were split for. */
  let layoutInputs = "";
  /** The materials to which the grain option applies. */
  let materials: string[] = [];

  function updateSplitBoards() {
    const inputs = layoutInputsFingerprint(elementContext(), locked);
    if (inputs === null || inputs === layoutInputs) return;
    layoutInputs = inputs;
    rebuildScene();
    setCurrentLayout(null);
  }

  const steps: RunSteps = {
    updateSplitBoards,
    gather: gatherForCutting,
    keepsGrain,
    grainLocked: locked,
    showPieces({ groups, toCut }) {
      const prefs = ensureOptimizerPrefs(workspace.currentProject);
      markup.exclusions.replaceChildren(...exclusionPanel(groups, prefs, changeExclusions));
      showGrainOption(toCut);
    },
    layOut(groups) {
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

  function runOptions() {
    const kerf = readNumber(controls.kerf.value) || 4;
    const strategy = controls.strategy.value as CuttingStrategy;
    return { kerf, trim: workspace.optimizerTrim, strategy };
  }

  function renderLayout() {
    const layout = currentLayout();
    if (!layout) return;
    workspace.currentProject.optimizerCostBasis = costBasis(layout.groups);
    const { groups, notFromSheets } = layout;
    const others = `Ne kroji se iz ploča: ${notFromSheets.join(", ")}`;
    showSummary([
      ...(notFromSheets.length > 0 ? [others] : []),
      ...mixedDecorNotes(groups.flatMap(({ parts }) => parts)),
    ]);
    sheets.replaceChildren(...layoutSections(groups));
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
    showGrainOption([]);
  }

  function showGrainOption(groups: readonly MaterialGroup[]) {
    materials = grainMaterials(groups);
    controls.grain.checked =
      materials.length > 0 ? materials.every((material) => locked.has(material)) : isGrainDefault();
    controls.grain.indeterminate =
      !controls.grain.checked && materials.some((material) => locked.has(material));
  }

  function changeGrain() {
    const isLocked = controls.grain.checked;
    pageStore.set(grainDefaultKey, String(isLocked));
    for (const material of materials) {
      if (isLocked) locked.add(material);
      else locked.delete(material);
    }
    storeGrainLocks();
    dropLayout();
    sheets.replaceChildren();
    showSummary(["Smjer godova promijenjen. Kliknite Optimiziraj za novi raspored."]);
  }

  function changeExclusions() {
    commitProject(false);
    return run();
  }

  function excludePieceFromLayout(event: MouseEvent) {
    const found = pieceUnderPointer(event);
    if (!found?.placement.optimizerKey) return;
    event.preventDefault();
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

  /**
   * Runs an export or the print; errors appear in the status line. During an optimisation the old
   * sheets are still visible, but their program must not reach the saw.
   */
  async function report(action: () => Promise<string | null>) {
    try {
      let awaited: Promise<void>;
      do {
        awaited = lastRun;
        await awaited;
      } while (awaited !== lastRun);
      const warning = await action();
      if (warning !== null) setStatus(warning);
    } catch (error) {
      setStatus(errorText(error));
    }
  }

  function toggle(panel: HTMLElement, other: HTMLElement) {
    other.classList.add("hidden");
    panel.classList.toggle("hidden");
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
  press(controls.print, () =>
    report(async () => {
      await printCutPlans(() => {
        renderLayout();
        return [...sheets.querySelectorAll(".vt-full-statistics")];
      });
      return "";
    }),
  );
  const sawOptions = () => ({
    cncEnabled: controls.cncEnabled.checked,
    profile: controls.profile.value as CadmaticProfile,
  });
  for (const [entry, button] of markup.exportButtons) {
    press(button, () => report(() => saveSawExport(entry, sawOptions())));
  }
  onFileChosen(controls.sawFile, (file) =>
    report(async () => saveSawExport(sawComparison(await file.text()), sawOptions())),
  );
  onFileChosen(controls.cutListFile, async (file) => {
    const summaryLines = await importCutListExcel(file);
    if (summaryLines) clear(summaryLines);
  });
  const { sheetLength, sheetWidth } = controls;
  for (const field of [sheetLength, sheetWidth]) {
    field.addEventListener("input", () => {
      cutListImport.sheet = { length: sheetLength.valueAsNumber, width: sheetWidth.valueAsNumber };
    });
  }
  for (const field of [controls.kerf, controls.trim, controls.remnantA, controls.remnantB]) {
    field.addEventListener("keydown", ({ key }) => {
      if (key === "Enter") run();
    });
  }
  controls.trim.addEventListener("input", () => {
    const trim = readNumber(controls.trim.value);
    workspace.optimizerTrim = Number.isFinite(trim) ? Math.max(0, trim) : defaultTrim;
  });
  controls.grain.checked = isGrainDefault();
  controls.grain.addEventListener("change", changeGrain);
  const stored = cuttingStrategies.find((name) => name === pageStore.get(strategyKey));
  controls.strategy.value = stored ?? "auto";
  controls.strategy.addEventListener("change", () =>
    pageStore.set(strategyKey, controls.strategy.value),
  );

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
      cutListImport.rows = null;
      layoutInputs = "";
      close();
      clear([]);
    },
  };
}
