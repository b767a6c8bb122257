import { hideBubble, showBubble } from "./messageBubble";

interface TypedText {
  isPresent(): boolean;
  /** True while the form holds typed text that is not stored; a bubble then says how to go on. */
  isKept(): boolean;
  /** Call it once the text is stored or replaced. */
  forget(): void;
}

const textFields =
  "input:not([type=search], [type=checkbox], [type=radio], [type=file]), textarea, [contenteditable]";

/**
 * Escape closes a form, but is often meant for one field or its suggestions, and must not discard the
 * work of minutes. A prompt with a single field still closes: its answer is quickly typed again.
 * Where `isRedrawn`, new fields take over the text of old ones, so that text in removed fields counts too.
 */
export function watchTypedText(
  form: HTMLElement,
  { isRedrawn = false }: { isRedrawn?: boolean } = {},
): TypedText {
  const typed = new Set<HTMLElement>();
  form.addEventListener("input", ({ target }) => {
    if (target instanceof HTMLElement && target.matches(textFields)) typed.add(target);
  });
  const holdsText = (field: HTMLElement) => {
    const text = "value" in field ? String(field.value) : field.textContent;
    return (isRedrawn || form.contains(field)) && text.trim() !== "";
  };
  function isPresent() {
    const isPrompt = form.querySelectorAll(textFields).length === 1;
    return !isPrompt && [...typed].some(holdsText);
  }
  return {
    isPresent,
    isKept() {
      if (!isPresent()) return false;
      const focused = form.querySelector<HTMLElement>(`:is(${textFields}, select, button):focus`);
      const place = focused ?? form.querySelector("button");
      if (place)
        showBubble(place, "Upisano nije spremljeno. Ako odustaješ, zatvori prozor gumbom.");
      return true;
    },
    forget() {
      typed.clear();
      hideBubble(); // it may still say that the text is not stored
    },
  };
}
