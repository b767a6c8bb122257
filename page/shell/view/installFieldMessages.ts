import { el } from "./dom";

type Field = HTMLInputElement | HTMLSelectElement | HTMLTextAreaElement;

/** Shows why a field is refused while the user types on in another one. */
export let tellRefusal = (_field: Field): void => {};

/**
 * A refused field keeps its text, turns red and says why in a bubble of the program's own. Fields are
 * refused as ever: `setCustomValidity` and `reportValidity`.
 */
export function installFieldMessages(): void {
  const bubble = el("div", { className: "refusal", hidden: true, attributes: { role: "alert" } });
  document.body.append(bubble);

  const hide = () => {
    bubble.hidden = true;
  };
  const show = (field: Field) => {
    const { left, bottom } = field.getBoundingClientRect();
    bubble.textContent = field.validationMessage;
    bubble.hidden = bubble.textContent === "";
    bubble.style.left = `${Math.max(4, Math.min(left, innerWidth - bubble.offsetWidth - 4))}px`;
    bubble.style.top = `${bottom + 7}px`;
  };

  tellRefusal = (field) => {
    field.classList.add("refused");
    show(field);
  };

  document.addEventListener(
    "invalid",
    (event) => {
      event.preventDefault(); // the browser's bubble
      const field = event.target as Field;
      // Its dialog may scroll to the field first.
      field.focus();
      tellRefusal(field);
    },
    true,
  );
  document.addEventListener("focusin", ({ target }) => {
    if (target instanceof Element && target.matches(".refused")) show(target as Field);
    else hide();
  });
  for (const name of ["input", "change"]) {
    document.addEventListener(
      name,
      ({ target }) => {
        if (!(target instanceof Element) || !target.matches(".refused")) return;
        (target as Field).setCustomValidity("");
        target.classList.remove("refused");
        hide();
      },
      true,
    );
  }
  document.addEventListener("focusout", hide);
  document.addEventListener("scroll", hide, true);
  window.addEventListener("resize", hide);
}
