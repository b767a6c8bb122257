import { createModal, type Modal } from "./createModal";
import { button, type ElementProps, el } from "./dom";

/** Opens a small modal card in the middle of the window. It is removed from the page when it closes. */
export function openSmallDialog(
  props: ElementProps<"dialog">,
  content: readonly Node[],
  onClose?: () => void,
): Modal & { dialog: HTMLDialogElement } {
  const dialog = el("dialog", props, ...content);
  dialog.classList.add("small-dialog");
  const modal = createModal(dialog, {
    onClose() {
      dialog.remove();
      onClose?.();
    },
  });
  document.body.append(dialog);
  modal.open();
  return { ...modal, dialog };
}

/** Asks a question with one button for each answer. Resolves to null on "Odustani" or Escape. */
export function askChoice<Value>(
  question: string,
  answers: readonly (readonly [value: Value, label: string])[],
): Promise<Value | null> {
  return new Promise((resolve) => {
    let chosen: Value | null = null;
    const buttons = [...answers, [null, "Odustani"] as const].map(([value, label]) => {
      const onclick = () => {
        chosen = value;
        modal.close();
      };
      return button(label, { onclick });
    });
    const content = [el("h2", {}, question), el("footer", {}, ...buttons)];
    const modal = openSmallDialog({ ariaLabel: question }, content, () => resolve(chosen));
  });
}
