/*
 * Adds an LED profile to one panel of an item through a small dialog. The item's editable meshes
 * become panel records, and those that can carry a profile are offered in a chain of selects,
 * where the panel decides the faces and the face decides the directions. The item is left alone
 * until submit passes the choice to `addLedPlacement`. An error there keeps the dialog open for
 * another try, while success closes it and commits the edit.
 */
import type { Axis } from "../../../elements/geometry";
import { type LedFace, ledAxesForFace } from "../../../elements/parts/ledPlacements";
import { resolvePartDisplayName } from "../../../elements/parts/partNames";
import { meshGeometrySize } from "../../../elements/view/editableParts";
import { listEditableParts } from "../../../elements/view/rebuildScene";
import { errorText } from "../../../shell/errorText";
import type { ProjectItem } from "../../../shell/project/projectRecord";
import { button, el, labelled } from "../../../shell/view/dom";
import { showHint } from "../../../shell/view/messageLine";
import { openSmallDialog } from "../../../shell/view/smallDialog";
import { itemById } from "../../../workspace/view/itemPoints";
import { commitEdit } from "../../../workspace/view/refreshWorkspace";
import {
  addLedPlacement,
  canCarryLed,
  defaultLedFace,
  type LedPanel,
  ledDirectionLabel,
  ledFaceChoices,
  ledFaceLabel,
  ledPanelLabel,
  leftBeforeRight,
} from "../../parts/ledChoices";

/** Asks where on an element an LED profile goes. Throws when the element has no panel for one. */
export function openLedPlacementDialog(
  item: ProjectItem,
  { partKey, onAdded }: { partKey?: string; onAdded?(): void } = {},
): void {
  // Checked before anything is built, so the caller gets the error with no dialog on the screen.
  const panels = ledPanelsOf(item);
  if (panels.length === 0) {
    throw new Error("Za LED nije pronađena odgovarajuća ploča. Odaberi stvarni dio elementa.");
  }
  // This is the class that the dialog gets below, so a second call while one is open does nothing.
  if (document.querySelector(".led-panel-overlay")) return;

  const fields = createLedFields(panels, partKey);
  const status = el("p", { className: "led-status", attributes: { role: "alert" } });
  const form = el(
    "form",
    { noValidate: true },
    el("h2", { id: "ledPanelTitle" }, `Dodaj LED · ${item.name || "element"}`),
    ...fields.labels,
    el("p", { className: "part-note" }, "Uz duljinu 0 profil ide cijelom pločom."),
    status,
    el(
      "footer",
      {},
      button("Odustani", { onclick: () => close() }),
      el("button", { className: "primary" }, "Dodaj LED"),
    ),
  );
  const { dialog, close } = openSmallDialog(
    { className: "led-panel-overlay", attributes: { "aria-labelledby": "ledPanelTitle" } },
    [form],
  );
  // The dialog itself is the target only when the press misses everything inside it, as on the
  // backdrop.
  dialog.addEventListener("pointerdown", ({ target }) => target === dialog && close());
  form.addEventListener("submit", (event) => {
    event.preventDefault();
    // A file that was opened meanwhile has replaced the project.
    if (itemById(item.id) !== item) return close();
    const panel = fields.panel();
    try {
      addLedPlacement(item, panel, fields.choice());
    } catch (error) {
      // Shown in the dialog as an alert and also as a hint. The return skips the close and the
      // commit.
      status.textContent = errorText(error);
      return showHint(errorText(error));
    }
    close();
    // Runs before the commit. When Fx opened the dialog this closes its overlay, so the commit
    // happens with the overlay already gone.
    onAdded?.();
    commitEdit();
    showHint(
      panel.name ? `LED je dodan na dio „${panel.name}”.` : "LED je dodan na odabranu ploču.",
    );
  });
}

/**
 * The order is fixed here once, and both the labels and the lookup by selected index depend on it.
 */
const ledPanelsOf = (item: ProjectItem): LedPanel[] =>
  leftBeforeRight(
    listEditableParts(item)
      .map((mesh) => ({
        partKey: mesh.userData.partKey,
        name: resolvePartDisplayName(mesh.userData),
        size: meshGeometrySize(mesh),
        x: mesh.position.x,
        ends: mesh.userData.partSeenEnds,
      }))
      .filter(canCarryLed),
  );

/** Each select offers what fits the choice above it. */
function createLedFields(panels: readonly LedPanel[], partKey: string | undefined) {
  const panelSelect = el("select", { id: "ledPanel", onchange: showFaces });
  const faceSelect = el("select", { id: "ledFace", onchange: showDirections });
  const axisSelect = el("select", { id: "ledAxis" });
  const offset = el("input", { id: "ledOffset", type: "number", step: "1", value: "0" });
  const length = el("input", { id: "ledLength", type: "number", step: "1", min: "0", value: "0" });
  // The options are made from `panels` in the same order with no blank one in front, so the index
  // of the option is the index of the panel.
  const panel = () => panels[panelSelect.selectedIndex];
  const face = () => faceSelect.value as LedFace;

  function showFaces() {
    const faces = ledFaceChoices(panel());
    fillSelect(faceSelect, faces, (value) => ledFaceLabel(panel(), value), defaultLedFace(panel()));
    // Filling a select from code fires no change event, so the select below it has to be refreshed
    // by a direct call.
    showDirections();
  }

  function showDirections() {
    // Without a face the value is empty, and the list of directions is emptied too.
    const axes = face() ? ledAxesForFace(face()) : [];
    // Suggests the direction in which the panel is longest: with sizes x 600 and z 2000, z is
    // chosen. `toSorted` returns a copy, so the options keep the order of `axes`, and for equal
    // sizes the earlier axis wins.
    const [longest] = axes.toSorted((a, b) => panel().size[b] - panel().size[a]);
    fillSelect(axisSelect, axes, (axis) => ledDirectionLabel(panel(), axis), longest);
  }

  const keys = panels.map((candidate) => candidate.partKey);
  // When `partKey` is undefined or belongs to no listed panel, no option is marked and the browser
  // selects the first. This must come before `showFaces`, which reads the selected panel.
  fillSelect(panelSelect, keys, (_, index) => ledPanelLabel(panels[index], index), partKey);
  showFaces();
  return {
    labels: [
      labelled("Odabrana ploča", panelSelect),
      labelled("Ploha ugradnje", faceSelect),
      labelled("Smjer LED profila", axisSelect),
      labelled("Pomak od sredine plohe (mm)", offset),
      labelled("Duljina (mm)", length),
    ],
    panel,
    // A function, so that the fields are read at submit and not when the dialog is built.
    choice: () => ({
      face: face(),
      axis: axisSelect.value as Axis,
      offset: numberIn(offset),
      length: numberIn(length),
    }),
  };
}

/**
 * Replaces all options, so the earlier choice is lost and `chosen` decides the new one. That is
 * why another panel brings back its default face and the longest direction.
 */
function fillSelect<Value extends string>(
  select: HTMLSelectElement,
  values: readonly Value[],
  labelOf: (value: Value, index: number) => string,
  chosen: Value | undefined,
): void {
  select.replaceChildren(
    ...values.map((value, index) =>
      el("option", { value, selected: value === chosen }, labelOf(value, index)),
    ),
  );
}

/** An empty field is 0. The browser reports half-typed text such as "1e" as empty too. */
const numberIn = ({ value, validity }: HTMLInputElement) =>
  validity.badInput ? Number.NaN : Number(value);
