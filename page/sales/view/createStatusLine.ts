import { errorText } from "../../shell/errorText";
import { type ElementProps, el } from "../../shell/view/dom";

interface StatusLine {
  element: HTMLElement;
  show(text: string): void;
  showFailure(error: unknown): void;
}

export function createStatusLine(props: ElementProps<"p">): StatusLine {
  const element = el("p", { ...props, role: "status" });
  function write(text: string, { isFailure }: { isFailure: boolean }) {
    element.textContent = text;
    element.classList.toggle("failure", isFailure);
  }
  return {
    element,
    show: (text) => write(text, { isFailure: false }),
    showFailure: (error) => write(errorText(error), { isFailure: true }),
  };
}
