import { button, type ElementProps, el } from "../../shell/view/dom";
import { openSmallDialog } from "../../shell/view/smallDialog";
import "../../styles/documents.css";

interface QuestionForm {
  title: string;
  dialog?: ElementProps<"dialog">;
  content: readonly Node[];
  submitText: string;
  closeText?: string;
  /** The submit button is disabled until it has finished. */
  onSubmit(form: HTMLFormElement, close: () => void): unknown;
  onClose?(): void;
}

/** A small dialog of fields. It stays open after a submit unless `onSubmit` closes it. */
export function openQuestionForm(question: QuestionForm): void {
  const { title, closeText = "Odustani" } = question;
  const close = () => modal.close();
  const submit = el("button", { type: "submit", className: "primary" }, question.submitText);
  async function onsubmit(event: Event) {
    event.preventDefault();
    submit.disabled = true;
    try {
      await question.onSubmit(form, close);
    } finally {
      submit.disabled = false;
    }
  }
  const form = el(
    "form",
    { className: "question-form", noValidate: true, onsubmit },
    ...question.content,
    el("footer", {}, button(closeText, { onclick: close }), submit),
  );
  const props = { ...question.dialog, ariaLabel: title };
  const modal = openSmallDialog(props, [el("h2", {}, title), form], () => {
    form.reset(); // a key must not stay in the page
    question.onClose?.();
  });
}
