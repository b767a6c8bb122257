import { button, el, labelled } from "../../../shell/view/dom";
import { showHint } from "../../../shell/view/messageLine";
import { openSmallDialog } from "../../../shell/view/smallDialog";
import { workspace } from "../../../shell/view/workspaceState";
import { readLengths } from "../../sketches";
import { switchTool } from "../activeTool";

/** Ends the tool and waits for a dialog. An answer counts only while the same project is open. */
export async function answerOf<Answer>(ask: () => Promise<Answer | null>): Promise<Answer | null> {
  const { currentProject } = workspace;
  switchTool(null);
  const answer = await ask();
  return workspace.currentProject === currentProject ? answer : null;
}

interface LengthPrompt {
  name: string;
  label: string;
  /** Two lengths, separated by ":". */
  pair?: boolean;
  cancelHint?: string;
}

/** Ends the tool and asks for one length or a pair; null when there is nothing to apply. */
export function promptMillimetres(prompt: LengthPrompt): Promise<number[] | null> {
  return answerOf(() => new Promise((resolve) => openPrompt(prompt, resolve)));
}

function openPrompt(
  { name, label, pair = false, cancelHint = "Crtanje je prekinuto." }: LengthPrompt,
  answer: (lengths: number[] | null) => void,
) {
  let lengths: number[] | null = null;
  const field = el("input", {
    name,
    inputMode: pair ? "text" : "decimal",
    placeholder: pair ? "npr. 600:400" : "",
    autocomplete: "off",
    autofocus: true,
    required: true,
  });
  const onsubmit = (event: Event) => {
    event.preventDefault();
    lengths = readLengths(field.value, pair ? 2 : 1);
    if (lengths) return modal.close();
    field.setCustomValidity(
      pair
        ? "Upiši dvije pozitivne mjere kao dužina1:dužina2."
        : "Upiši mjeru veću od nule u milimetrima.",
    );
    field.reportValidity();
  };
  const form = el(
    "form",
    // The browser's own message for an empty field is in the system's language.
    { onsubmit, noValidate: true },
    labelled(`${label} (mm)`, field),
    el(
      "footer",
      {},
      button("Odustani", { onclick: () => modal.close() }),
      el("button", { type: "submit", className: "primary" }, "Primijeni"),
    ),
  );
  const modal = openSmallDialog({ ariaLabel: label }, [form], () => {
    if (!lengths) showHint(cancelHint);
    answer(lengths);
  });
}
