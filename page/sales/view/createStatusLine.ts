/*
 * Makes a status paragraph whose text and state class change together, so that each message fully
 * replaces the one before.
 */
import { errorText } from "../../shell/errorText";
import { type ElementProps, el } from "../../shell/view/dom";

interface StatusLine {
  element: HTMLElement;
  show(text: string): void;
  /** With a spinner, until the next text. */
  showProgress(text: string): void;
  showFailure(error: unknown): void;
}

export function createStatusLine(props: ElementProps<"p">): StatusLine {
  const element = el("p", { ...props, role: "status" });
  // Without a state both classes come off, so a plain text ends the spinner and clears a failure
  // mark.
  function write(text: string, state?: "running" | "failure") {
    element.textContent = text;
    element.classList.toggle("running", state === "running");
    element.classList.toggle("failure", state === "failure");
  }
  return {
    element,
    show: (text) => write(text),
    showProgress: (text) => write(text, "running"),
    showFailure: (error) => write(errorText(error), "failure"),
  };
}
