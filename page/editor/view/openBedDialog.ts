/*
 * Asks for the sizes of a bed in a small dialog and hands over a bed whose outer dimensions are
 * computed from them. On submit the texts are parsed into a copy of the draft, and the frame
 * layout is derived from that copy. A refusal at either step is shown on a field and leaves the
 * dialog open.
 */
import { bedSizeBounds, bedTapes } from "../../elements/families/bed/bedFields";
import { bedFrameLayout, bedFrameRefusal } from "../../elements/families/bed/bedFrameLayout";
import { type BedItem, bedSizes } from "../../elements/families/bed/bedItem";
import { readWholeNumber } from "../../elements/fields/formField";
import { errorText } from "../../shell/errorText";
import { formatNumber, readNumber } from "../../shell/numbers";
import { button, el, labelled } from "../../shell/view/dom";
import { clearRefusal } from "../../shell/view/installFieldMessages";
import { openSmallDialog } from "../../shell/view/smallDialog";

type SizeKey = (typeof bedSizes)[number][0];

/** Asks for the sizes of a new bed, starting from those of `draft`, and passes the finished bed on. */
export function openBedDialog(draft: BedItem, add: (bed: BedItem) => void): void {
  // The thickness decides how the bed is built, so none is suggested.
  const sizeInput = (key: SizeKey) =>
    el("input", {
      ...{ name: key, type: "text", inputMode: "numeric", autocomplete: "off" },
      value: key === "bedThickness" ? "" : formatNumber(draft[key]),
    });
  const inputs = Object.fromEntries(bedSizes.map(([key]) => [key, sizeInput(key)])) as Record<
    SizeKey,
    HTMLInputElement
  >;
  const tape = el(
    "select",
    { name: "bedEdgeThickness" },
    ...bedTapes.map(([value, label]) => el("option", { value: String(value) }, label)),
  );
  // `noValidate` lets the submit event fire while a field still carries a refusal, so `readBed`
  // can judge the new texts.
  const form = el(
    "form",
    { noValidate: true },
    ...bedSizes.map(([key, label]) => labelled(label, inputs[key])),
    labelled("Kantiranje svih rubova", tape),
    el(
      "footer",
      {},
      button("Odustani", { onclick: (): void => close() }),
      el("button", { type: "submit", className: "primary" }, "Dodaj krevet"),
    ),
  );
  const { close } = openSmallDialog(
    { className: "bed-dialog", attributes: { "aria-labelledby": "bedDialogTitle" } },
    [el("h2", { id: "bedDialogTitle" }, "Krevet"), form],
  );

  moveFootboardWithSide(inputs.bedSideHeight, inputs.footboardHeight);
  // The footboard's message is about all heights, so a change of any of them may answer it.
  form.addEventListener("input", () => clearRefusal(inputs.footboardHeight));
  form.addEventListener("submit", (event) => {
    event.preventDefault();
    // The spread makes a copy, since `readBed` writes into its argument even when a later field is
    // refused.
    const bed = readBed({ ...draft, bedEdgeThickness: Number(tape.value) }, inputs);
    if (!bed) return;
    close();
    add(bed);
  });
}

/** The opening under the sides keeps its height. */
function moveFootboardWithSide(side: HTMLInputElement, footboard: HTMLInputElement): void {
  // Each change is added to the footboard as a difference. With a side of 300 and a footboard of
  // 400, typing 350 passes through 3, 35 and 350, and the footboard through 103, 135 and 450. An
  // empty or zero side is skipped and `sideBefore` stays, so the next readable height is still
  // compared with the last one used.
  let sideBefore = readNumber(side.value);
  side.addEventListener("input", () => {
    const height = readNumber(side.value);
    if (!(height > 0)) return;
    const moved = readNumber(footboard.value) + height - sideBefore;
    if (!Number.isNaN(moved)) footboard.value = formatNumber(moved);
    sideBefore = height;
  });
}

/** Null after a field was refused. */
function readBed(bed: BedItem, inputs: Record<SizeKey, HTMLInputElement>): BedItem | null {
  // Stops at the first refused field, in the order of `bedSizes`.
  for (const [key] of bedSizes) {
    try {
      bed[key] = readWholeNumber(inputs[key].value, bedSizeBounds);
    } catch (error) {
      return refuse(inputs[key], errorText(error));
    }
  }
  const frame = bedFrameLayout(bed);
  if (!frame) return refuse(inputs.footboardHeight, bedFrameRefusal);
  return { ...bed, width: frame.width, height: frame.height, depth: frame.depth };
}

/**
 * Returns null so that callers can refuse and leave in one statement. The message stays on the
 * input until it is cleared.
 */
function refuse(input: HTMLInputElement, message: string): null {
  input.setCustomValidity(message);
  input.reportValidity();
  return null;
}
