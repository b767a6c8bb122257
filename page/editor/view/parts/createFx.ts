/*
 * Runs the editing of single parts of one item by joining the part editor, a 3D viewer and the
 * project's commits. `workspace.fxItemId` and `workspace.fxPartKey` hold the state of the mode,
 * and a null part key stands for the tree. Changes to a part go through `withForm`, which makes a
 * fresh form and turns an error into a hint. `start` sets the item before it asks for the viewer,
 * because a viewer that finishes loading is used only while an item is set.
 */
import {
  canHidePart,
  partHiddenMessage,
  partStaysMessage,
} from "../../../elements/parts/partOverrideRecords";
import { runWaitingRebuild } from "../../../elements/view/rebuildScene";
import { errorText } from "../../../shell/errorText";
import type { ProjectItem } from "../../../shell/project/projectRecord";
import { control, el } from "../../../shell/view/dom";
import { showHint } from "../../../shell/view/messageLine";
import { commitProject } from "../../../shell/view/projectStore";
import { wakeView } from "../../../shell/view/scene/renderLoop";
import { workspace } from "../../../shell/view/workspaceState";
import type { ElementViewer } from "../../../workspace/view/elementViewer/viewerRecords";
import { commitEdit } from "../../../workspace/view/refreshWorkspace";
import type { EditedItem, PartForm } from "../../parts/partSource";
import { partSourceOf } from "../../parts/partSources";
import { createPartEditor } from "./createPartEditor";
import { editedItem, fxItem } from "./editedItem";
import { openLedPlacementDialog } from "./openLedPlacementDialog";
import { viewerCallbacks } from "./viewerCallbacks";

/** The per-part mode of the element edit overlay: the part editor beside the element viewer. */
export interface Fx {
  start(item: ProjectItem): void;
  end(): void;
  renderPartEditor(): void;
}

interface FxOptions {
  closeOverlay(): void;
  onTapeChanged(): void;
}

export function createFx({ closeOverlay, onTapeChanged }: FxOptions): Fx {
  const host = el("div", { id: "fxElementViewport", hidden: true });
  const loading = el("p", { className: "fx-loading" }, "Otvaram 3D prikaz…");
  // Kept after `end`, which closes the viewer but doesn't drop it, so the next `start` uses the
  // same one.
  let viewer: ElementViewer | undefined;

  const editor = createPartEditor({
    choose,
    openIn3d: (partKey) => withViewer((opened) => opened.focusPart(partKey)),
    // When `form.apply` throws, the commit is skipped and `withForm` returns false. The editor's
    // `applyTyped` passes that on, which stops `choose`, `addLed` and `save`.
    apply: (texts) =>
      withForm((form) => {
        const message = form.apply(texts);
        commitEdit();
        showHint(message);
      }),
    hide: () =>
      withForm((form, { item, parts }) => {
        // The throw is caught by `withForm` and shown as a hint, and nothing is hidden or
        // committed.
        if (!canHidePart(item, parts.length)) throw new Error(partStaysMessage);
        form.hide();
        commitAndShowTree(partHiddenMessage());
      }),
    reset: () =>
      withForm((form) => {
        form.reset();
        commitAndShowTree("Dio je vraćen.");
      }),
    // Typed text is applied first, because a successful placement closes the overlay. In the tree
    // no part is chosen, and `withForm` would then skip its action.
    addLed() {
      if (!editor.applyTyped()) return;
      withForm((_, { item }) => {
        const partKey = workspace.fxPartKey ?? undefined;
        openLedPlacementDialog(item, { partKey, onAdded: closeOverlay });
      });
    },
    // The order matters: typed text and the viewer's pending edge click must be in the project
    // before it is committed. Refused text keeps the overlay open.
    save() {
      if (!editor.applyTyped()) return;
      viewer?.commitEdgeClick();
      commitProject();
      closeOverlay();
    },
  });
  control("editorPopup").after(editor.element, host);

  function choose(partKey: string | null) {
    if (!editor.applyTyped()) return;
    workspace.fxPartKey = partKey;
    renderPartEditor();
  }

  // The part key is cleared before the commit, so a redraw from then on finds no chosen part and
  // shows the tree.
  function commitAndShowTree(message: string) {
    workspace.fxPartKey = null;
    commitEdit();
    showHint(message);
  }

  /** The viewer's code is loaded at first use; Fx may have ended meanwhile. */
  async function withViewer(use: (viewer: ElementViewer) => void) {
    try {
      // After a failed load `viewer` is still undefined, so the next use calls `loadViewer` again.
      viewer ??= await loadViewer();
      if (workspace.fxItemId !== null) use(viewer);
    } catch (error) {
      console.error(error);
      showHint("3D prikaz elementa nije moguće otvoriti.");
    } finally {
      loading.remove();
    }
  }

  async function loadViewer(): Promise<ElementViewer> {
    host.after(loading);
    const { createElementViewer } = await import(
      "../../../workspace/view/elementViewer/createElementViewer"
    );
    // Another call may have created it while this one waited.
    viewer ??= createElementViewer({
      host,
      mainCamera: workspace.camera,
      mainControls: workspace.controls,
      ...viewerCallbacks(choose, onTapeChanged),
    });
    workspace.elementViewer = viewer;
    return viewer;
  }

  function renderPartEditor() {
    const item = fxItem();
    if (!item) return;
    viewer?.sync();
    const edited = editedItem(item);
    const form = chosenForm(edited);
    const title = `Postavke formula ${item.name ?? ""}`;
    control("elementEditTitle").textContent = form ? `${title} · ${form.name}` : title;
    // The `!` holds because `chosenForm` returns null for a null key. It can also return null for
    // a key the source has no form for, and then the tree is shown.
    if (form) return editor.showForm(workspace.fxPartKey!, form);

    const source = partSourceOf(item);
    // The source may list entries that have no part among the item's current ones. They stay in
    // the tree, marked as not shown.
    const shownKeys = new Set(edited.parts.map(({ partKey }) => partKey));
    const entries = source
      .entries(edited)
      .map((entry) => ({ ...entry, isShown: shownKeys.has(entry.partKey) }));
    editor.showTree({ note: source.note, entries });
  }

  // Serves both entering and leaving, with null for leaving. Clearing the editor keeps open
  // entries and typed text of one item from reaching the next.
  function setItem(itemId: string | null) {
    workspace.fxItemId = itemId;
    workspace.fxPartKey = null;
    editor.clear();
    const isOn = itemId !== null;
    control("elementEditOverlay").classList.toggle("fx-fullscreen", isOn);
    control("scene").classList.toggle("part-editing", isOn);
    // Fx covers them, so the Tab key must not reach them.
    for (const covered of document.querySelectorAll<HTMLElement>(".top-header, body > main")) {
      covered.inert = isOn;
    }
  }

  return {
    start(item) {
      // The tree is drawn from the item's built parts, so a waiting rebuild has to run first.
      runWaitingRebuild();
      setItem(item.id);
      renderPartEditor();
      // Not awaited: the part editor can be used while the viewer loads, and `withViewer` handles
      // its own errors.
      void withViewer((loaded) => loaded.open());
    },
    end() {
      // Makes a call outside the mode harmless, as there is nothing to close or restore.
      if (workspace.fxItemId === null) return;
      viewer?.close();
      setItem(null);
      wakeView();
    },
    renderPartEditor,
  };
}

function chosenForm(edited: EditedItem): PartForm | null {
  const { fxPartKey } = workspace;
  return fxPartKey === null ? null : partSourceOf(edited.item).form(edited, fxPartKey);
}

/**
 * The form is made anew for each action: an undo or an edge click may have changed its records. Returns
 * false when the action is refused.
 */
function withForm(action: (form: PartForm, edited: EditedItem) => void): boolean {
  // True means "not refused", not "done": without an item or a chosen form the action is skipped
  // and the result is still true.
  const item = fxItem();
  if (!item) return true;
  try {
    const edited = editedItem(item);
    const form = chosenForm(edited);
    if (form) action(form, edited);
    return true;
  } catch (error) {
    showHint(errorText(error));
    return false;
  }
}
