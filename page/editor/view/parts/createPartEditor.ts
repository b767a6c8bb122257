/*
 * Draws either the tree of parts or the form of one part, and reports clicks through callbacks
 * without changing the project itself. Each draw replaces the whole content, so whatever must
 * survive is kept beside the DOM: the open entries, the tree's scroll position, and the fields
 * with the text their form last gave them. Comparing a field with that stored text tells typed
 * text from applied text, both when a form is redrawn and when the caller asks for `applyTyped`
 * before moving on.
 */
import { button, el, elementById } from "../../../shell/view/dom";
import type { PartEntry, PartField, PartForm } from "../../parts/partSource";

interface PartEditorCallbacks {
  /** Null returns to the tree. */
  choose(partKey: string | null): void;
  openIn3d(partKey: string): void;
  /** False when a text is refused. */
  apply(texts: Record<string, string>): boolean;
  hide(): void;
  reset(): void;
  addLed(): void;
  save(): void;
}

interface PartTree {
  note?: string;
  /**
   * An entry with `isShown` false can be edited but gets no button for the 3D view.
   */
  entries: readonly (PartEntry & { isShown: boolean })[];
}

interface PartEditor {
  element: HTMLElement;
  showTree(tree: PartTree): void;
  showForm(partKey: string, form: PartForm): void;
  /** Applies text that was typed and not applied yet. False when it is refused. */
  applyTyped(): boolean;
  clear(): void;
}

type FieldControl = HTMLInputElement | HTMLSelectElement;

/** The left column of Fx. A redraw keeps the open entries, the focus and text that isn't applied yet. */
export function createPartEditor(callbacks: PartEditorCallbacks): PartEditor {
  const content = el("div", { className: "part-editor-content" });
  const element = el(
    "div",
    { id: "partEditor" },
    content,
    el("footer", {}, button("SPREMI", { id: "exitPartEdit", onclick: callbacks.save })),
  );
  const openKeys = new Set<string>();
  // Keyed by field id. The map isn't emptied when the tree is shown, so it may still hold the
  // fields of the last form.
  let controls = new Map<string, { control: FieldControl; storedText: string }>();
  /** The part whose form is shown; null for the tree. */
  let shownKey: string | null = null;
  let treeScroll = 0;

  function show(partKey: string | null, children: readonly (HTMLElement | "")[]) {
    const isSameView = partKey === shownKey;
    // Read before the content is replaced, because removing the focused element loses the focus.
    const focused = content.contains(document.activeElement) ? document.activeElement : null;
    // Must run before `shownKey` changes, since the old key tells whether the scroll position
    // belongs to the tree. After `clear` the empty content reads 0, so the next tree starts at its
    // top.
    if (shownKey === null) treeScroll = content.scrollTop;
    shownKey = partKey;
    content.replaceChildren(...children);
    if (partKey === null) content.scrollTop = treeScroll;
    if (!focused) return;
    // In the same view the new element with the old id takes the focus. In another view the first
    // input or tree entry takes it.
    const twin = isSameView ? elementById(focused.id) : null;
    const target = twin ?? content.querySelector<HTMLElement>("input, summary");
    target?.focus({ preventScroll: true });
    if (!(target instanceof HTMLInputElement)) return;
    // Text that is still being typed keeps its caret; a stored value is selected, ready to be replaced.
    const isBeingTyped = target.value !== controls.get(target.id)?.storedText;
    if (isBeingTyped && focused instanceof HTMLInputElement) {
      target.setSelectionRange(focused.selectionStart, focused.selectionEnd);
    } else target.select();
  }

  // The ids are built from the part key, so they are the same after a redraw and `show` can find
  // the element that had the focus.
  function treeEntry({ partKey, name, lines, isShown }: PartTree["entries"][number]) {
    const details = el(
      "details",
      { open: openKeys.has(partKey), dataset: { partKey } },
      el("summary", { id: `partEntry-${partKey}` }, name),
      ...lines.map((line) => el("p", {}, line)),
      el(
        "div",
        { className: "part-buttons" },
        button("Uredi ovaj dio", {
          id: `editPart-${partKey}`,
          onclick: () => callbacks.choose(partKey),
        }),
        isShown &&
          button("Otvori 3D", {
            id: `openPart-${partKey}`,
            onclick: () => callbacks.openIn3d(partKey),
          }),
      ),
    );
    // An entry created open also fires this event, and adding its key to the set again changes
    // nothing.
    details.addEventListener("toggle", () => {
      if (details.open) openKeys.add(partKey);
      else openKeys.delete(partKey);
    });
    return details;
  }

  // Sends the text of every field in the form, changed or not, under its field id.
  const apply = () =>
    callbacks.apply(
      Object.fromEntries([...controls].map(([id, { control }]) => [id, control.value])),
    );

  return {
    element,
    showTree({ note, entries }) {
      show(null, [
        note ? el("p", { className: "part-note" }, note) : "",
        ...entries.map(treeEntry),
      ]);
    },
    showForm(partKey, { name, rows, offersLed }) {
      // Only a redraw of the same part carries typed text over, so it can't land in another part's
      // field with an equal id.
      const previous = partKey === shownKey ? controls : undefined;
      controls = new Map();
      const labelled = (field: PartField) => {
        const control = createControl(field);
        const before = previous?.get(field.id);
        // Typed text survives while the stored text is unchanged. With "600" stored and "650"
        // typed, a redraw with "600" keeps "650", while a redraw with "700" shows "700" because
        // the record itself has changed.
        control.value = before?.storedText === field.text ? before.control.value : field.text;
        controls.set(field.id, { control, storedText: field.text });
        return el("label", {}, field.label, control);
      };
      // The fields are created while these arguments are evaluated, so `controls` is already
      // filled when `show` looks up stored texts in it.
      show(partKey, [
        el(
          "header",
          {},
          el("h3", {}, name),
          button("‹ Svi dijelovi", { id: "showPartTree", onclick: () => callbacks.choose(null) }),
        ),
        ...rows.map((row) => el("div", { className: "part-row" }, ...row.map(labelled))),
        button("Primijeni promjene", { id: "applyPartEdit", className: "primary", onclick: apply }),
        el(
          "div",
          { className: "part-buttons" },
          button("Obriši dio", {
            id: "hidePartEdit",
            className: "danger",
            onclick: callbacks.hide,
          }),
          button("Vrati dio", { id: "resetPartEdit", onclick: callbacks.reset }),
          offersLed && button("Dodaj LED", { id: "addLedToPart", onclick: callbacks.addLed }),
        ),
      ]);
    },
    // The tree counts as having nothing typed, whatever old fields `controls` still holds. `apply`
    // runs only when some text differs from its stored one, so leaving an untouched form commits
    // nothing.
    applyTyped() {
      const isTyped = [...controls.values()].some(
        ({ control, storedText }) => control.value !== storedText,
      );
      return shownKey === null || !isTyped || apply();
    },
    clear() {
      content.replaceChildren();
      openKeys.clear();
      shownKey = null;
    },
  };
}

function createControl({ id, options, isNumber, disabled = false }: PartField): FieldControl {
  if (options) {
    const choices = Object.entries(options).map(([value, text]) => el("option", { value }, text));
    return el("select", { id, disabled }, ...choices);
  }
  // A number field is still a text input, so the text reaches `apply` as it was typed.
  const inputMode = isNumber ? "decimal" : "text";
  return el("input", { id, disabled, inputMode, autocomplete: "off", spellcheck: false });
}
