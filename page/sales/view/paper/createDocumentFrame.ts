import { formatAmount } from "../../../shell/numbers";
import { safeFileName } from "../../../shell/safeFileName";
import { createModal } from "../../../shell/view/createModal";
import { button, control, el } from "../../../shell/view/dom";
import { askToContinue } from "../../../shell/view/messageDialog";
import { loadPaperFont, printAs } from "../../../shell/view/printAs";
import { formatDay } from "../../documentTexts";
import { invoiceMoney } from "../../invoiceRules/invoiceMoney";
import { createStatusLine } from "../createStatusLine";
import { applyDocumentBranding } from "./applyDocumentBranding";
import "../../../styles/documents.css";
import "../../../styles/paper.css";

const kindNames = { offer: "Ponuda", invoice: "Račun" };

interface FrameParts {
  kind: keyof typeof kindNames;
  statusId: string;
  /** The toolbar's buttons before "Zatvori". */
  buttons: readonly HTMLElement[];
  /** Everything between the toolbar and the status line, the paper included. */
  content: readonly HTMLElement[];
  paper: HTMLElement;
}

interface DocumentFrame {
  open(): void;
  close(): void;
  /** True while the dialog holds typed text that is not stored. */
  hasTypedText(): boolean;
  /** Asks before typed text is lost. Resolves to false when the user keeps it. */
  mayDiscardTypedText(): Promise<boolean>;
  /** Call it once the document is stored or another one is shown. */
  forgetTypedText(): void;
  status(text: string): void;
  showProgress(text: string): void;
  /** Runs an action of the user; a thrown message appears in the status line. */
  attempt(action: () => unknown): Promise<void>;
  /** Prints the paper alone, its fields as plain text. The number becomes part of a PDF's name. */
  print(number: string): Promise<void>;
}

/** The dialog around an offer or invoice: toolbar, status line and printing. */
export function createDocumentFrame(parts: FrameParts): DocumentFrame {
  const { kind, paper } = parts;
  const dialog = control<HTMLDialogElement>(`${kind}Overlay`);
  const modal = createModal(dialog, { isRedrawn: true });
  const mayDiscardTypedText = async () =>
    !modal.hasTypedText() ||
    askToContinue("Upisano nije spremljeno i izgubit će se. Nastaviti bez spremanja?");
  const close = button("Zatvori", {
    dataset: { closeDocument: dialog.id },
    async onclick() {
      if (await mayDiscardTypedText()) modal.close();
    },
  });
  const status = createStatusLine({ id: parts.statusId, className: "document-status" });
  const toolbar = el("div", { className: "document-toolbar" }, ...parts.buttons, close);
  dialog.append(
    el("div", { className: "document-card" }, toolbar, ...parts.content, status.element),
  );
  const embedWatermark = applyDocumentBranding(paper);

  const printingMarks = ["vt-document-printing", `vt-${kind}-printing`];
  window.addEventListener("afterprint", () => document.body.classList.remove(...printingMarks));

  return {
    open() {
      modal.open();
      dialog.scrollTop = 0;
    },
    close: modal.close,
    hasTypedText: modal.hasTypedText,
    mayDiscardTypedText,
    forgetTypedText: modal.forgetTypedText,
    status: status.show,
    showProgress: status.showProgress,
    async attempt(action) {
      try {
        await action();
      } catch (error) {
        status.showFailure(error);
      }
    },
    async print(number) {
      await embedWatermark();
      const pictures = [...paper.querySelectorAll<HTMLImageElement>("img[src]")];
      await Promise.allSettled(pictures.map((picture) => picture.decode()));
      await loadPaperFont(document);
      for (const text of paper.querySelectorAll(".printed-value")) {
        text.textContent = printedValue(text.previousElementSibling as HTMLInputElement);
      }
      document.body.classList.add(...printingMarks);
      printAs(`${kindNames[kind]} ${safeFileName(number)}`);
    },
  };
}

/** A field would cut off a long text and write a date in the browser's language. */
function printedValue({ type, inputMode, value }: HTMLInputElement): string {
  if (type === "date") return formatDay(value);
  return inputMode === "decimal" ? formatAmount(invoiceMoney(value) / 100) : value.trim();
}
