import { createModal } from "../../shell/view/createModal";
import { button, el } from "../../shell/view/dom";
import { createStatusLine } from "./createStatusLine";
import "../../styles/documents.css";
import "../../styles/books.css";

interface FrameParts {
  id: string;
  title: string;
  /** Beside the title. */
  tools?: readonly Node[];
  main: readonly Node[];
  side: readonly Node[];
  /** After the status line. */
  buttons: readonly Node[];
}

interface BooksFrame {
  dialog: HTMLDialogElement;
  open(): void;
  showError(error: unknown): void;
  /** Runs one action at a time; the text that it returns or throws appears in the status line. */
  attempt(action: () => Promise<string>, progress: string): Promise<void>;
}

/** The dialog of the invoice register and of the annual forms: a table with a column of fields beside it. */
export function createBooksFrame(parts: FrameParts): BooksFrame {
  const { id, title, tools = [] } = parts;
  const status = createStatusLine({ className: "books-status" });
  const card = el(
    "div",
    { className: "books-card" },
    el("header", {}, el("h2", {}, title), ...tools, button("Zatvori", { onclick: close })),
    el("div", { className: "books-main" }, ...parts.main),
    el("div", { className: "books-side" }, ...parts.side),
    el("footer", {}, status.element, ...parts.buttons),
  );
  const dialog = el("dialog", { id, className: "document-overlay", ariaLabel: title }, card);
  document.body.append(dialog);
  const modal = createModal(dialog, { onEscape: closeUnlessRefused });

  function close() {
    // A field reports its change only when it loses the focus.
    (document.activeElement as HTMLElement | null)?.blur();
    modal.close();
  }

  /** Valid entries are stored at once, but a refused text would be lost. */
  function closeUnlessRefused() {
    const field = document.activeElement;
    (field as HTMLElement | null)?.blur();
    const isRefused =
      field instanceof HTMLInputElement && field.value && field.validity.customError;
    if (isRefused) field.reportValidity();
    else modal.close();
  }

  return {
    dialog,
    open() {
      status.show("");
      modal.open();
    },
    showError: status.showFailure,
    async attempt(action, progress) {
      if (dialog.ariaBusy) return;
      dialog.ariaBusy = "true";
      status.showProgress(progress);
      try {
        status.show(await action());
      } catch (error) {
        status.showFailure(error);
      } finally {
        dialog.ariaBusy = null;
      }
    },
  };
}

export const fieldGroup = (heading: string, ...content: Node[]): HTMLElement =>
  el("section", {}, el("h3", {}, heading), ...content);

/** Fields that share one line. */
export const fieldRow = (...fields: Node[]): HTMLElement =>
  el("div", { className: "field-row" }, ...fields);

export const tableHead = (headings: readonly string[]): HTMLElement =>
  el("thead", {}, el("tr", {}, ...headings.map((heading) => el("th", {}, heading))));
