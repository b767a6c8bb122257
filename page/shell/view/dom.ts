/** The page element with that id, or null. */
export function elementById<T extends HTMLElement = HTMLElement>(id: string): T | null {
  return document.getElementById(id) as T | null;
}

/** For elements of the fixed markup, which are always there. */
export function control<T extends HTMLElement = HTMLElement>(id: string): T {
  const element = elementById<T>(id);
  if (!element) throw new Error(`U prozoru nedostaje element „${id}”.`);
  return element;
}

export type ElementProps<Tag extends keyof HTMLElementTagNameMap> = Partial<
  Omit<HTMLElementTagNameMap[Tag], "style" | "dataset" | "attributes" | "children">
> & {
  style?: string;
  dataset?: Record<string, string>;
  /** Attributes without a property of their own: "for", "list", "aria-pressed". */
  attributes?: Record<string, string>;
};

/**
 * Makes an element. Props are set as properties, children are appended; a text child stays text, so
 * user input never becomes markup. Null and false children are left out.
 */
export function el<Tag extends keyof HTMLElementTagNameMap>(
  tag: Tag,
  props: ElementProps<Tag> = {},
  ...children: (Node | string | null | undefined | false)[]
): HTMLElementTagNameMap[Tag] {
  const element = document.createElement(tag);
  const { style, dataset, attributes, ...properties } = props;
  Object.assign(element, properties);
  if (style !== undefined) element.style.cssText = style;
  Object.assign(element.dataset, dataset);
  for (const [name, value] of Object.entries(attributes ?? {})) element.setAttribute(name, value);
  element.append(
    ...children.filter((child) => child !== null && child !== undefined && child !== false),
  );
  return element;
}

/** A button that doesn't submit the form around it. */
export const button = (label: string, props: ElementProps<"button"> = {}): HTMLButtonElement =>
  el("button", { type: "button", ...props }, label);

export const labelled = (text: string, field: HTMLElement): HTMLLabelElement =>
  el("label", {}, text, field);

/** Makes an element of a drawing. */
export function svgElement<Tag extends keyof SVGElementTagNameMap>(
  tag: Tag,
  attributes: Record<string, string | number>,
  ...children: (Node | string)[]
): SVGElementTagNameMap[Tag] {
  const element = document.createElementNS("http://www.w3.org/2000/svg", tag);
  for (const [name, value] of Object.entries(attributes)) element.setAttribute(name, `${value}`);
  element.append(...children);
  return element;
}

/**
 * One drawing of the icon sheet; the sheet itself is never inserted into the page, because its ids
 * equal those of the buttons.
 */
export function icon(name: string): SVGSVGElement {
  const use = svgElement("use", { href: `/icons.svg#${name}` });
  return svgElement("svg", { class: "icon", "aria-hidden": "true" }, use);
}

/** True where the user types or chooses: the 3D view's keys and camera stay out of it. */
export function isEditableTarget(target: EventTarget | null): boolean {
  return (
    target instanceof HTMLElement &&
    (target.matches("input, textarea, select") || target.isContentEditable)
  );
}

/** Passes on the chosen file and resets the chooser, so that the same file can be chosen again. */
export function onFileChosen(chooser: HTMLInputElement, use: (file: File) => unknown): void {
  chooser.addEventListener("change", () => {
    const file = chooser.files?.[0];
    chooser.value = "";
    if (file) use(file);
  });
}
