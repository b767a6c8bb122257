/*
 * Builds the optimiser's dialog in the DOM: a bar, the result area and two panels for settings and
 * export. The elements that other code needs are returned by name, so `connectExportControls` can
 * attach its handlers without searching for ids. Apart from the file buttons, nothing here reacts
 * to a click.
 */
import { button, el, labelled } from "../../shell/view/dom";
import { defaultTrim } from "../../shell/view/workspaceState";
import type { CuttingStrategy } from "../cutting/optimizeCutting";
import { defaultImportSheet } from "../import/importedGroups";
import { sawExports } from "../saw/exports";
import type { cadmaticProfiles } from "../saw/exports/homagSaw";
import "../../styles/optimizer.css";

/**
 * The record type demands a label for every strategy. Keys become option values in this order, so
 * "auto" is chosen at the start.
 */
const strategyLabels: Record<CuttingStrategy, string> = {
  auto: "Automatski",
  simple: "Jednostavnije rezanje",
  utilization: "Iskorištenje",
};

/**
 * The keys are read back from the select as the profile of a saw export, so they must stay the
 * exact profile names.
 */
const profileLabels: Record<(typeof cadmaticProfiles)[number], string> = {
  CAD3: "CADmatic 3",
  CAD3R: "CADmatic 3R",
  CAD4: "CADmatic 4",
  CAD5: "CADmatic 5",
};

/**
 * Derived from the returned object, so removing a control shows up as a type error where it is
 * used.
 */
export type OptimizerMarkup = ReturnType<typeof buildOptimizerMarkup>;

/** The optimiser's window with its two floating panels; built once, then only shown and hidden. */
export function buildOptimizerMarkup() {
  const closeSettings = closeButton("Zatvori postavke");
  const closeExport = closeButton("Zatvori izvoz");
  const controls = {
    close: button("×", { id: "closeOptimizer", className: "close", ariaLabel: "Zatvori" }),
    back: button("← Natrag u projekt", { id: "vtOptBackToProject" }),
    settingsMenu: button("Postavke", { id: "vtOptSettingsMenu" }),
    exportMenu: button("Izvoz", { id: "vtOptExportMenu" }),
    closeSettings,
    closeExport,
    kerf: numberField("optimizerKerf", "4"),
    trim: numberField("optimizerTrim", String(defaultTrim)),
    // Shown only: the solver keeps rests of a size of its own.
    remnantA: numberField("optimizerRemnantA", "300"),
    remnantB: numberField("optimizerRemnantB", "100"),
    strategy: el("select", { id: "vtOptStrategy" }, ...options(strategyLabels)),
    sheetLength: sheetField("vtImportSheetLength", defaultImportSheet.length),
    sheetWidth: sheetField("vtImportSheetWidth", defaultImportSheet.width),
    cutListFile: el("input", { id: "vtImportCutFile", type: "file", accept: ".xlsx,.xls" }),
    sawFile: el("input", { id: "compareSawReferenceFile", type: "file", accept: ".saw" }),
    grain: el("input", { type: "checkbox", id: "vtOptGrainToggle" }),
    run: button("Optimiziraj", { id: "runOptimizer", className: "primary" }),
    print: button("Print krojnih nacrta", { id: "vtPrintCutPlans" }),
    cncEnabled: el("input", { type: "checkbox", id: "vtSawCncEnabled" }),
    profile: el("select", { id: "vtSawCadmatic" }, ...options(profileLabels)),
  };
  // Without this the select would start at its first option, CAD3.
  controls.profile.value = "CAD4";
  // The entry itself is the key, so a click handler has the export to save at hand. The map keeps
  // the order of `sawExports`, which becomes the order of the buttons.
  const exportButtons = new Map(
    sawExports.map((entry) => {
      const element = button(entry.label, {
        id: entry.control,
        className: entry.kind === "program" ? "primary" : "",
      });
      // A hidden button stays in the map and the panel, and still gets its click handler.
      element.hidden = entry.hidden ?? false;
      return [entry, element];
    }),
  );
  // Splits the buttons between two places: programs go below the CNC switch and the CADmatic
  // version, all others to the top of the export panel.
  const buttonsOf = (isProgram: boolean) =>
    [...exportButtons].flatMap(([entry, element]) =>
      (entry.kind === "program") === isProgram ? element : [],
    );

  const exclusions = el("div", { id: "optimizerExclusions" });
  const status = el("p", { id: "vtLayoutConfirmStatus" }, "Status: čeka optimizaciju.");
  const settingsPanel = panel(
    "Postavke optimizatora",
    closeSettings,
    el(
      "section",
      {},
      el("h3", {}, "1. Optimizacija"),
      labelled("Rez pile (mm)", controls.kerf),
      labelled("Obrub ploče (mm)", controls.trim),
      labelled("Ostatak - prva mjera (mm)", controls.remnantA),
      labelled("Ostatak - druga mjera (mm)", controls.remnantB),
      labelled("Način optimizacije", controls.strategy),
    ),
    el(
      "section",
      {},
      el("h3", {}, "2. Ploča i smjer godova"),
      labelled("Format ploče – duljina (mm)", controls.sheetLength),
      labelled("Format ploče – širina (mm)", controls.sheetWidth),
      el(
        "label",
        { id: "optimizerGrainOptions", className: "check" },
        controls.grain,
        "Smjer godova",
      ),
    ),
    el(
      "section",
      {},
      el("h3", {}, "3. Uvoz i optimizacija"),
      ...fileButton("vtImportCutList", "Uvezi VT krojnu listu (Excel)", controls.cutListFile),
      controls.run,
    ),
    ...fileButton("compareSawReference", "Usporedi sa SAW primjerom", controls.sawFile),
    exclusions,
  );
  // Added to the panel itself, so the status line stands after the card's content and not inside
  // it.
  settingsPanel.append(status);
  const exportPanel = panel(
    "Izvoz krojnih shema",
    closeExport,
    ...buttonsOf(false),
    controls.print,
    el(
      "section",
      {},
      el("label", { className: "check" }, controls.cncEnabled, "CNC uključen"),
      labelled("HOMAG – CADmatic verzija", controls.profile),
      ...buttonsOf(true),
    ),
  );

  // The polite live region lets a screen reader announce a new summary without interrupting.
  const summary = el("div", { id: "optimizerSummary", ariaLive: "polite" });
  const sheets = el("div", { id: "optimizerSheets" });
  // Both panels must be inside the dialog: while a dialog is open as modal, everything outside it
  // is inert and could not be clicked.
  const overlay = el(
    "dialog",
    { id: "optimizerOverlay", ariaLabel: "VT optimizator" },
    el(
      "header",
      { className: "optimizer-bar" },
      el("h2", {}, "VT optimizator"),
      controls.back,
      controls.settingsMenu,
      controls.exportMenu,
      controls.close,
    ),
    el("div", { className: "optimizer-content" }, summary, sheets),
    settingsPanel,
    exportPanel,
  );
  // Each call appends another window with the same ids, so call this once.
  document.body.append(overlay);
  return {
    overlay,
    controls,
    exportButtons,
    settingsPanel,
    exportPanel,
    exclusions,
    status,
    summary,
    sheets,
  };
}

const closeButton = (ariaLabel: string) => button("×", { className: "close", ariaLabel });

/** A button that opens the hidden file chooser beside it. */
function fileButton(id: string, text: string, chooser: HTMLInputElement): HTMLElement[] {
  // A hidden file input can still be opened by `click()`. Browsers want a user action for that,
  // which the button's own click supplies.
  chooser.hidden = true;
  return [button(text, { id, onclick: () => chooser.click() }), chooser];
}

/**
 * A text field keeps a decimal comma as typed, while `inputMode` brings up the number keys on
 * touch devices. The value remains a string, which the reader has to parse.
 */
const numberField = (id: string, value: string) =>
  el("input", { id, type: "text", inputMode: "decimal", value, autocomplete: "off" });

/**
 * The minimum limits the arrows and the browser's validation only; a typed 0 can still be read
 * from `value`.
 */
const sheetField = (id: string, value: number) =>
  el("input", {
    id,
    type: "number",
    min: "1",
    value: String(value),
    title: "Ploča za uvezenu krojnu listu",
  });

/**
 * Options follow the order in which the keys are written, which holds as long as no key looks like
 * a whole number.
 */
const options = (labels: Record<string, string>) =>
  Object.entries(labels).map(([value, label]) => el("option", { value }, label));

/**
 * Panels start with the class "hidden". The role gives the plain `div` a meaning for screen
 * readers, so that its label is read out.
 */
const panel = (title: string, close: HTMLElement, ...content: HTMLElement[]) =>
  el(
    "div",
    { className: "optimizer-card hidden", ariaLabel: title, attributes: { role: "group" } },
    el("div", { className: "settings-head" }, el("h2", {}, title), close),
    el("div", { className: "optimizer-card-content" }, ...content),
  );
