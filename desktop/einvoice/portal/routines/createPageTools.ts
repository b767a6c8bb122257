export type PageTools = ReturnType<typeof createPageTools>;

type Falsy = undefined | null | false;

/** The routines' shared helpers. Like them, it is sent to the portal's page as text: see `Routine`. */
export function createPageTools(portalOrigin: string) {
  const buttons = "button, [role=button]";

  const normalized = (text?: string | null) => (text ?? "").replace(/\s+/g, " ").trim();
  const textOf = (element?: Element | null) => normalized(element?.textContent);
  // biome-ignore lint/performance/useDomNodeTextContent: hidden text must not count, and cells must stay apart
  const renderedText = (element: HTMLElement) => element.innerText;
  const pause = (ms: number) => new Promise((resume) => setTimeout(resume, ms));
  const isVisible = (element: Element) => element.getClientRects().length > 0;
  const isEnabled = (element: Element) =>
    isVisible(element) && !element.closest("[disabled], [aria-disabled=true]");

  /** The visible elements that match, in page order. */
  function shown<Found extends HTMLElement>(selector: string, scope: ParentNode = document) {
    return [...scope.querySelectorAll<Found>(selector)].filter(isVisible);
  }

  function enabled<Found extends HTMLElement>(selector: string, scope?: ParentNode) {
    return shown<Found>(selector, scope).filter(isEnabled);
  }

  /** Polls until `find` returns something; throws the message at the time limit. */
  async function wait<Found>(
    find: () => Found | Falsy,
    message: string,
    { everyMs = 100, limitMs = 20_000 } = {},
  ): Promise<Found> {
    for (const deadline = Date.now() + limitMs; ; await pause(everyMs)) {
      const found = find();
      if (found) return found;
      if (Date.now() >= deadline) throw new Error(message);
    }
  }

  /** The portal's framework replaces a field's own `value`, and notices only the prototype's setter. */
  function set(field: HTMLInputElement | Falsy, value: string, { blur = true } = {}): void {
    if (!field || field.disabled) throw new Error("Polje nije dostupno za unos.");
    const { prototype } = field.matches("textarea") ? HTMLTextAreaElement : HTMLInputElement;
    field.focus();
    Object.getOwnPropertyDescriptor(prototype, "value")?.set?.call(field, value);
    for (const type of ["input", "change"]) field.dispatchEvent(new Event(type, { bubbles: true }));
    if (blur) field.blur();
  }

  return {
    buttons,
    normalized,
    textOf,
    pause,
    isVisible,
    isEnabled,
    shown,
    enabled,
    wait,
    set,
    isOnPortal: () => location.origin === portalOrigin,
    pageText: () => renderedText(document.body),
    rowText: (row: HTMLElement) => normalized(renderedText(row)),
    findButton: (name: string, scope?: ParentNode) =>
      enabled(buttons, scope).find((button) => textOf(button) === name),
    /** Icon buttons have their name in an attribute. */
    findControl: (name: string, scope?: ParentNode) =>
      enabled(`${buttons}, a`, scope).find((control) =>
        [control.title, control.ariaLabel, textOf(control)].includes(name),
      ),
    labelsOf: (field: HTMLInputElement) => [...(field.labels ?? [])].map(textOf),
  };
}
