/*
 * Opens a dialog for the selected element: a cabinet gets editable CNC choices, a chipboard table
 * gets a list of joint counts, and anything else just a hint. While the cabinet's dialog is open,
 * its choices live in the `value` of the controls. Each change derives settings from them and
 * redraws the summary and the preview. Saving sends the same settings through changeElement, and
 * closing draws the preview from the item again.
 */
import { changeElement } from "../../editor/changeElement";
import type { ChipboardTableItem } from "../../elements/families/table/chipboardTable";
import { storedSides } from "../../elements/sides";
import { elementContext } from "../../elements/view/elementContext";
import { elementModelOf } from "../../elements/view/rebuildScene";
import { errorText } from "../../shell/errorText";
import type { CabinetItem, ProjectItem } from "../../shell/project/projectRecord";
import { createModal } from "../../shell/view/createModal";
import { button, el, labelled } from "../../shell/view/dom";
import { showHint } from "../../shell/view/messageLine";
import { selectedItem } from "../../workspace/view/itemPoints";
import { commitEdit } from "../../workspace/view/refreshWorkspace";
import { usesCorpusB } from "../cncItem";
import type { CncSettings } from "../cncSettings";
import { tableJoinery } from "../joints/tableJoinery";
import {
  describeJoint,
  type JoiningPanelsSummary,
  type JointDescription,
  joiningPanelsSummary,
} from "../settings/joiningPanelsSummary";
import {
  chosenSettings,
  type SettingsControl,
  settingsControls,
} from "../settings/settingsControls";
import { buildCncPreview } from "./cncPreview";
import { readCncModel } from "./readCncModel";
import "../../styles/cncSettings.css";

export function openCncSettingsDialog(): void {
  const item = selectedItem();
  // This test comes before the type, so an element with corpus B gets the hint whatever its type
  // is. Without a selection the last branch answers.
  if (item && usesCorpusB(item)) showHint("CNC postavke korpusa B još nisu potvrđene.");
  else if (item?.type === "cabinet") openCabinetSettings(item);
  else if (item?.type === "chipboardTable") openTableSummary(item);
  else showHint("Za CNC postavke prvo odaberi element korpusa.");
}

/** A table's joints are chosen in its own form; here they are only counted. */
function openTableSummary(table: ChipboardTableItem): void {
  const counts = tableJoinery(table)?.counts;
  // A table without counts gets one line that says so, instead of an empty list.
  const lines = counts
    ? Object.entries(counts).map(([joint, count]) => `${joint}: ${count} kom`)
    : ["Nema geometrije stola"];
  openCard({
    title: `CNC postavke ${table.name || "STOL"}`,
    content: [
      note("Spojevi stola – pregled CNC oznaka (nije strojni izvoz)."),
      el("div", {}, ...lines.map((line) => el("p", {}, line))),
    ],
    closeLabel: "Zatvori",
  });
}

function openCabinetSettings(item: CabinetItem): void {
  // These objects are the dialog's state: the fields write into them, and both the preview and
  // saving read them.
  const controls = settingsControls(item);
  const model = elementModelOf(item.id);
  // The panels are read once, when the dialog opens. Later choices change how their joints are
  // described, not which panels are listed. An element without a model passes a missing value on.
  const joiningPanels = joiningPanelsSummary(item, model && readCncModel(model).boxes);
  const summary = el("div", { className: "cnc-summary" });

  /** The markers follow the choices at once; nothing is stored before they are saved. */
  function refreshCncDialogPreview() {
    const cncSettings = chosenSettings(item, controls);
    summary.replaceChildren(...summarySections(item, joiningPanels, cncSettings));
    // The preview gets a shallow copy with the chosen settings, so the item itself keeps its
    // stored ones until they are saved.
    buildCncPreview({ ...item, cncSettings });
  }

  function saveCncSettings() {
    // changeElement calls this with a clone of the item and an empty text, which isn't needed
    // here. There is no `forAll`, so no other element is changed.
    const change = (copy: ProjectItem) => {
      copy.cncSettings = chosenSettings(item, controls);
    };
    try {
      // The hanger changes the boards, so the element may no longer be buildable.
      changeElement(item, { change }, "", elementContext());
    } catch (error) {
      // A refused change has left the item as it was. The dialog stays open, so the user can read
      // the reason and choose something else.
      showHint(errorText(error));
      return;
    }
    commitEdit();
    // changeElement has replaced the contents of `item` in place, so the redraw on closing shows
    // the new settings. After "Odustani" the same redraw returns to the stored ones.
    close();
    showHint(`${item.name ?? "Element"} · CNC postavke spremljene i prikaz osvježen.`);
  }

  const fields = controls.map((control) => controlField(control, refreshCncDialogPreview));
  const close = openCard({
    title: `CNC postavke ${item.name ?? ""}`,
    content: [
      note("Spojevi se računaju samo za postojeće ploče koje se stvarno dodiruju sa stranicama."),
      el("div", { className: "cnc-choices" }, ...fields),
      summary,
    ],
    closeLabel: "Odustani",
    action: button("Spremi postavke", { className: "primary", onclick: saveCncSettings }),
    onClose: () => buildCncPreview(item),
  });
  refreshCncDialogPreview();
}

const note = (text: string) => el("p", { className: "cnc-note" }, text);

/** The field writes its choice into `control`. */
function controlField(control: SettingsControl, onChange: () => void): HTMLElement {
  const { field: name, label, options, value } = control;
  const choose = (chosen: string) => {
    // The value must be written before onChange runs, because the refresh reads its settings from
    // the controls.
    control.value = chosen;
    onChange();
  };
  if (control.isCheckBox) {
    // The order of the options carries the meaning: the first key is the ticked value, the second
    // the unticked one. Keys that look like integers would be sorted by JavaScript and could break
    // this.
    const [ticked, unticked] = Object.keys(options);
    const box = el("input", { type: "checkbox", name, checked: value === ticked });
    box.addEventListener("change", () => choose(box.checked ? ticked : unticked));
    return el("label", { className: "check" }, box, label);
  }
  const entries = Object.entries(options).map(([option, text]) =>
    el("option", { value: option, selected: option === value }, text),
  );
  const list = el("select", { name, onchange: () => choose(list.value) }, ...entries);
  return labelled(label, list);
}

function summarySections(
  item: CabinetItem,
  { panels, message }: JoiningPanelsSummary,
  settings: CncSettings,
): HTMLElement[] {
  if (panels.length === 0) return [note(message)];
  // The position in the list decides the heading: the first stored side is the left one, the next
  // the right one. Each side has its own settings for the same panels.
  return storedSides(item).flatMap((side, index) => [
    el("h3", {}, index === 0 ? "Lijeva stranica" : "Desna stranica"),
    ...panels.map((panel) => jointSection(describeJoint(panel, side, settings[side]))),
  ]);
}

function jointSection({
  title,
  connectors,
  panelOperations,
  sideOperations,
}: JointDescription): HTMLElement {
  // An empty list still shows one line, `none`, so the reader sees that there is no work on that
  // board.
  const list = (heading: string, lines: readonly string[], none: string) => [
    el("p", {}, heading),
    el("ul", {}, ...(lines.length > 0 ? lines : [none]).map((line) => el("li", {}, line))),
  ];
  return el(
    "section",
    {},
    el("p", {}, title),
    ...connectors.map(({ count, positions }) => el("p", {}, el("strong", {}, count), positions)),
    el(
      "details",
      {},
      el(
        "summary",
        {},
        `Operacije bušenja / glodanja (${panelOperations.length + sideOperations.length})`,
      ),
      ...list("Pod / strop / veznik:", panelOperations, "Nema obrade spojne ploče"),
      ...list("Stranica:", sideOperations, "Nema obrade stranice"),
    ),
  );
}

interface Card {
  title: string;
  content: readonly HTMLElement[];
  closeLabel: string;
  action?: HTMLElement;
  onClose?(): void;
}

/** The card exists only while it is open. Returns the function that closes it. */
function openCard({ title, content, closeLabel, action, onClose }: Card): () => void {
  const dialog = el("dialog", { className: "cnc-settings-overlay", ariaLabel: title });
  // The dialog leaves the document before the caller's own onClose runs. The content elements are
  // inserted as they are, so a caller may keep changing them while the card is open.
  const { open, close } = createModal(dialog, {
    onClose() {
      dialog.remove();
      onClose?.();
    },
  });
  const cross = button("×", { className: "close", ariaLabel: "Zatvori", onclick: close });
  dialog.append(
    el(
      "div",
      { className: "cnc-settings-card" },
      el("header", { className: "settings-head" }, el("h2", {}, title), cross),
      el("div", { className: "cnc-settings-body" }, ...content),
      el("footer", {}, button(closeLabel, { onclick: close }), action),
    ),
  );
  // A click inside the card has an inner element as its target. The dialog itself is the target
  // only outside the card, and that closes it.
  dialog.addEventListener("click", ({ target }) => target === dialog && close());
  document.body.append(dialog);
  open();
  return close;
}
