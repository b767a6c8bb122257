import { button, el } from "./dom";
import { openSmallDialog } from "./smallDialog";

/** Resolves when the last message so far has been closed: the next one waits for it. */
let lastClosed: Promise<unknown> = Promise.resolve();

/** Shows a sentence or a longer text in a dialog above all others. */
export function showMessage(text: string): void {
  lastClosed = lastClosed.then(() => openMessage(text, "U redu"));
}

/** Shows a text that ends with a question. Resolves to false on "Odustani" or Escape. */
export function askToContinue(text: string): Promise<boolean> {
  const answer = lastClosed.then(() => openMessage(text, "Nastavi", "Odustani"));
  lastClosed = answer;
  return answer;
}

function openMessage(text: string, acceptText: string, cancelText?: string): Promise<boolean> {
  return new Promise((resolve) => {
    let isAccepted = false;
    const accept = button(acceptText, {
      className: "primary",
      autofocus: true,
      onclick() {
        isAccepted = true;
        modal.close();
      },
    });
    const cancel = cancelText && button(cancelText, { onclick: () => modal.close() });
    const modal = openSmallDialog(
      {
        className: "message-dialog",
        tabIndex: -1, // a click on the text leaves the focus, and so the keys, in the dialog
        ariaLabel: "Veltrano",
        attributes: { role: "alertdialog", "aria-describedby": "messageText" },
        onkeydown(event) {
          event.stopPropagation(); // whatever lies below would react to the same key
          const distance = scrollDistance(event.key, modal.dialog);
          if (event.key === "Escape") {
            event.preventDefault();
            modal.close();
          } else if (event.key === "Enter") {
            // The Enter that led here may still be held down.
            if (event.repeat) event.preventDefault();
            else if (event.target === event.currentTarget) accept.click();
          } else if (distance !== undefined) {
            event.preventDefault();
            modal.dialog.scrollBy(0, distance);
          }
        },
      },
      [el("p", { id: "messageText" }, text), el("footer", {}, cancel || null, accept)],
      () => resolve(isAccepted),
    );
  });
}

/** The browser's own scrolling by key gets lost while the room behind the dialog is being redrawn. */
function scrollDistance(key: string, { clientHeight, scrollHeight }: Element): number | undefined {
  const distances: Readonly<Record<string, number>> = {
    ArrowUp: -40,
    ArrowDown: 40,
    PageUp: -clientHeight / 2,
    PageDown: clientHeight / 2,
    Home: -scrollHeight,
    End: scrollHeight,
  };
  return distances[key];
}
