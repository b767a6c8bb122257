import { watchTypedText } from "./watchTypedText";

export interface Modal {
  open(): void;
  close(): void;
  isOpen(): boolean;
  /** True while the dialog holds typed text that is not stored. */
  hasTypedText(): boolean;
  /** Call it once the typed text is stored or replaced: Escape then closes the dialog again. */
  forgetTypedText(): void;
}

interface ModalOptions {
  /** Replaces closing on Escape. */
  onEscape?(): void;
  /** The dialog draws its fields anew while the user works in it. */
  isRedrawn?: boolean;
  /** Called after the dialog has closed, by whatever means. */
  onClose?(): void;
}

/** The Escape handlers of the open dialogs; the last one is on top. */
const openDialogs = new Map<HTMLDialogElement, () => void>();

/**
 * Makes a `<dialog>` a modal window: it takes the focus, keeps it, gives it back when it closes, and
 * closes on Escape, unless that would discard typed text. A control inside keeps Escape for itself by
 * calling `preventDefault`.
 */
export function createModal(
  dialog: HTMLDialogElement,
  { onEscape, isRedrawn, onClose }: ModalOptions = {},
): Modal {
  const typedText = watchTypedText(dialog, { isRedrawn });
  function close() {
    if (!openDialogs.delete(dialog)) return;
    dialog.close();
    onClose?.();
  }
  // The browser closes a dialog by itself when a key press doesn't reach the listener below.
  dialog.addEventListener("close", () => dialog.open || close());
  window.addEventListener("keydown", routeEscape);
  return {
    open() {
      if (dialog.open) return;
      typedText.forget();
      openDialogs.set(dialog, onEscape ?? (() => typedText.isKept() || close()));
      dialog.showModal();
    },
    close,
    isOpen: () => dialog.open,
    hasTypedText: typedText.isPresent,
    forgetTypedText: typedText.forget,
  };
}

/** A dialog's own "cancel" event can't be prevented twice in a row, so the key itself is handled. */
function routeEscape(event: KeyboardEvent): void {
  const onEscape = [...openDialogs.values()].at(-1);
  if (event.key !== "Escape" || event.defaultPrevented || !onEscape) return;
  event.preventDefault();
  onEscape();
}

/** The modal dialog on top, or null. */
export const topModal = (): HTMLDialogElement | null => [...openDialogs.keys()].at(-1) ?? null;

/** Shows a tooltip or bubble. A modal dialog covers everything outside it, so the element moves into it. */
export function showOnTop(element: HTMLElement): void {
  const parent = topModal() ?? document.body;
  if (element.parentElement !== parent) parent.append(element);
  element.hidden = false;
}
