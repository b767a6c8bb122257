/*
 * Draws two independent choosers, each with a group select, a subgroup select, a button per
 * element and the name of the chosen one. Each chooser keeps its selection in a closure: handlers
 * write to it, then render corrects it against the tree and rebuilds the container's content. Both
 * containers must exist when createPalettes is called, and they stay unfilled until the returned
 * render runs. Custom entries are read at each render, so a newly saved one appears with the next.
 */
import {
  accessoryPaletteTree,
  customCategory,
  furniturePaletteTree,
  type PaletteEntry,
  type PaletteTree,
  paletteDragType,
  paletteEntries,
} from "../../elements/palette";
import { paletteIcons } from "../../elements/paletteIcons";
import { el, svgElement } from "../../shell/view/dom";
import { showHint } from "../../shell/view/messageLine";
import { customPaletteEntries } from "./customElementLibrary";

/**
 * What one chooser shows, changed in place. The kind is the one passed to addElement, such as
 * "cabinet3" in the subgroup "Kuhinja ručka" of "Kuhinje".
 */
interface Selection {
  main: string;
  sub: string;
  kind: string;
}

/**
 * The two element lists at the right. An element is added by a click, or by drawing it into the room.
 */
export function createPalettes(addElement: (kind: string) => void): { render(): void } {
  const choosers = [
    createChooser(".catalog-furniture", "element", furniturePaletteTree, {
      main: "Kuhinje",
      sub: "Kuhinja ručka",
      kind: "cabinet3",
    }),
    createChooser(".catalog-accessories", "accessory", accessoryPaletteTree, {
      main: "Dodatci za kuhinje",
      sub: "Ploče",
      kind: "",
    }),
  ];

  function createChooser(box: string, id: string, tree: PaletteTree, selection: Selection) {
    const container = document.querySelector<HTMLElement>(box)!;

    function render() {
      const groups = tree[selection.main] ?? {};
      // A subgroup that the main group lacks gives way to the group's first one. This also settles
      // the selection after a change of main group.
      if (!(selection.sub in groups)) selection.sub = Object.keys(groups)[0] ?? "";
      const content = groups[selection.sub];
      const isCustom = content === customCategory;
      const entries = isCustom ? customPaletteEntries() : paletteEntries(content);
      // If the subgroup lacks the selected kind, its first entry becomes the chosen one. That only
      // marks it in the list; nothing is added to the project.
      const chosen = entries.find(({ kind }) => kind === selection.kind) ?? entries[0];
      selection.kind = chosen?.kind ?? "";
      container.replaceChildren(
        choice("Grupa", `${id}MainGroup`, Object.keys(tree), selection.main, (main) => {
          selection.main = main;
          // Cleared because the old subgroup belongs to the old main group; render then picks the
          // first of the new one.
          selection.sub = "";
        }),
        choice("Podgrupa", `${id}Subgroup`, Object.keys(groups), selection.sub, (sub) => {
          selection.sub = sub;
        }),
        entries.length > 0
          ? el("div", { className: "catalog-elements" }, ...entries.map(entryButton))
          : el(
              "p",
              {},
              isCustom
                ? "Ovdje se pojavljuju elementi uvezeni gumbom „Piecewright”."
                : "Elementi ove podgrupe bit će dodani u sljedećim koracima.",
            ),
        chosen
          ? el(
              "p",
              { className: "catalog-chosen" },
              chosen.name,
              isCustom && " · Prilagođeni element",
            )
          : "",
      );
    }

    function choice(
      label: string,
      id: string,
      names: readonly string[],
      value: string,
      choose: (name: string) => void,
    ) {
      const select = el(
        "select",
        {
          id,
          onchange: () => {
            // The selection must change before render, which reads it to build the new lists.
            choose(select.value);
            render();
            // The render has replaced this select, and the focus went with it. The new one has the
            // same id, so keyboard users can go on from there.
            container.querySelector<HTMLElement>(`#${id}`)?.focus();
          },
        },
        ...names.map((name) => el("option", { selected: name === value }, name)),
      );
      return el("label", { className: "catalog-choice" }, label, select);
    }

    function entryButton({ kind, name, visual }: PaletteEntry) {
      // True from the start of a drag until just after its end, so that onclick ignores a click
      // belonging to the drag. Otherwise a dropped element could be added a second time.
      let dragged = false;
      const button: HTMLButtonElement = el(
        "button",
        {
          type: "button",
          className: "catalog-element",
          draggable: true,
          dataset: { kind },
          onclick: () => {
            if (dragged) return;
            selection.kind = kind;
            addElement(kind);
            // Moves the highlight and the name line to the clicked entry. A drag leaves the
            // selection as it is.
            render();
          },
          ondragstart: ({ dataTransfer }) => {
            dragged = true;
            button.classList.add("dragging");
            dataTransfer?.setData(paletteDragType, kind);
            if (dataTransfer) dataTransfer.effectAllowed = "copy";
          },
          ondragend: ({ dataTransfer }) => {
            button.classList.remove("dragging");
            // The browser reports "none" when no target took the drop, and also when the drag was
            // cancelled with Escape.
            if (dataTransfer?.dropEffect === "none") {
              showHint("Element nije dodan. Ispusti ga u 3D prostor ili ga klikni u popisu.");
            }
            // Some browsers send a click after the drag.
            setTimeout(() => {
              dragged = false;
            });
          },
        },
        paletteIcon(visual),
        el("b", {}, name),
      );
      button.classList.toggle("active", kind === selection.kind);
      return button;
    }

    return { render };
  }

  return {
    render() {
      for (const chooser of choosers) chooser.render();
    },
  };
}

/**
 * Solid and dashed strokes are separate paths so that each can have its own style; a visual may
 * lack either. The icon is hidden from screen readers because the button also holds the name.
 */
function paletteIcon(visual: PaletteEntry["visual"]): SVGSVGElement {
  const { lines, dashed } = paletteIcons[visual];
  return svgElement(
    "svg",
    { viewBox: "0 0 24 24", "aria-hidden": "true" },
    ...(lines ? [svgElement("path", { d: lines, class: "lines" })] : []),
    ...(dashed ? [svgElement("path", { d: dashed, class: "dashed" })] : []),
  );
}
