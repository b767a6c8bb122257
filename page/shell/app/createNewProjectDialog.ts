/*
 * Fills the form for a new project and turns it into a project record. `open` puts the defaults
 * into the fields and shows the screen; `create` reads the fields back and calls `actions.create`
 * only when all three room sizes are accepted. The listeners are added once, when the dialog is
 * built, and stay for the life of the page.
 */
import { newId } from "../newId";
import { createProjectRecord, readRoomSize } from "../project/createProjectRecord";
import type { ProjectRecord } from "../project/projectRecord";
import { control } from "../view/dom";
import { clearRefusal } from "../view/installFieldMessages";
import { showNewProjectDialog } from "../view/screens";
import { watchTypedText } from "../view/watchTypedText";

const defaults = {
  setupName: "Novi projekt",
  setupRoomLength: "4000",
  setupRoomWidth: "3000",
  setupRoomHeight: "2600",
  setupCorpus: "W960 ST7",
  setupFront: "W960 ST7",
} as const;

const field = (id: keyof typeof defaults) => control<HTMLInputElement>(id);

export function createNewProjectDialog(actions: {
  create(project: ProjectRecord): void;
  cancel(): void;
  paintSwatch(swatch: HTMLElement, code: string): void;
}) {
  const overlay = control("setupOverlay");
  const card = overlay.querySelector<HTMLElement>(".setup-card")!;
  const typedText = watchTypedText(overlay);
  const decorFields = [field("setupCorpus"), field("setupFront")];

  function paintSwatch(input: HTMLInputElement) {
    const swatch = input.parentElement!.querySelector<HTMLElement>(".decor-swatch")!;
    actions.paintSwatch(swatch, input.value.trim());
  }
  for (const input of decorFields) input.addEventListener("input", () => paintSwatch(input));
  // Listens on the document, because a click beside the fields leaves none of them focused.
  document.addEventListener("keydown", ({ key }) => {
    // The listener also hears keys pressed on other screens, so the overlay must be visible before
    // Escape may cancel. Typed text that is still kept blocks it too.
    if (key === "Escape" && overlay.checkVisibility() && !typedText.isKept()) actions.cancel();
  });

  function open() {
    for (const [id, value] of Object.entries(defaults)) {
      const input = field(id as keyof typeof defaults);
      input.value = value;
      clearRefusal(input);
      input.setSelectionRange(0, 0);
    }
    // Setting `value` from code fires no "input" event, so the swatches must be painted by hand.
    decorFields.forEach(paintSwatch);
    typedText.forget();
    showNewProjectDialog();
    requestAnimationFrame(() => card.focus({ preventScroll: true }));
  }

  /** All three are read, so that every refused one gets its message. */
  function create() {
    const [roomLength, roomWidth, roomHeight] = (
      ["setupRoomLength", "setupRoomWidth", "setupRoomHeight"] as const
    ).map((id) => readSize(field(id)));
    if (roomLength === null || roomWidth === null || roomHeight === null) return;
    actions.create(
      createProjectRecord(
        {
          name: field("setupName").value,
          roomLength,
          roomWidth,
          roomHeight,
          corpusMaterial: field("setupCorpus").value,
          frontMaterial: field("setupFront").value,
        },
        newId,
      ),
    );
  }

  return { open, create };
}

function readSize(input: HTMLInputElement): number | null {
  const size = readRoomSize(input.value);
  // Set on both outcomes: an empty message lifts an earlier refusal, without which a corrected
  // field would stay invalid.
  input.setCustomValidity(size === null ? "Upiši mjeru od 500 do 1.000.000 mm." : "");
  if (size === null) {
    // The sizes are read in order, so with several refused the last one ends up focused: after a
    // bad length and a bad height, that is the height.
    input.reportValidity();
    input.focus();
    input.select();
  }
  return size;
}
