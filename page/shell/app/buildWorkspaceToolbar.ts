/*
 * Builds the workspace toolbar from a table of groups and appends it to the given row as one
 * element. A tool's id serves as the button's id and selects its picture, while the title is both
 * tooltip and accessible name. The buttons also get their starting state here, and whoever handles
 * them has to keep it current afterwards.
 */
import { el, icon } from "../view/dom";

/** Two rows of three groups. Other modules bind their operations to these ids. */
const toolGroups: readonly {
  /**
   * Becomes the accessible name of the group and is not printed as text.
   */
  label: string;
  tools: readonly (readonly [id: string, title: string])[];
}[] = [
  {
    label: "Pogledi",
    tools: [
      ["frontView", "Pogled sprijeda"],
      ["fitView", "Prikaži sve"],
      ["exportImage", "Fotoaparat"],
    ],
  },
  {
    label: "Alati",
    tools: [
      ["undoAction", "Poništi"],
      ["measureTool", "Metar"],
      ["wireframeView", "Žičani prikaz"],
      ["toggleAxes", "Osi"],
      ["chooseMove", "Pomakni"],
      ["chooseRotate", "Zakreni"],
      ["copyElement", "Kopiraj element (Ctrl+D)"],
      ["flipTool", "Flip"],
      ["erasePartTool", "Odaberi dio"],
      ["deleteTool", "Obriši element"],
    ],
  },
  {
    label: "Crtanje",
    tools: [
      ["drawLine", "Crta"],
      ["drawRectangle", "Pravokutnik"],
      ["drawCircle", "Kružnica"],
      ["drawPull", "PULL"],
    ],
  },
  {
    label: "Zidovi",
    tools: [
      ["wallDraw", "Nacrtaj zid"],
      ["wallEdit", "Uredi zid"],
      ["wallDoor", "Vrata"],
      ["wallWindow", "Prozor"],
      ["wallPaint", "Boja zida"],
    ],
  },
  {
    label: "CNC",
    tools: [
      ["cncSettings", "CNC"],
      ["cncView", "Prikaz CNC"],
      ["cncRoundHole", "Okrugli otvor"],
      ["cncSquareHole", "Četvrtasti otvor"],
      ["cncStraightCut", "Pravocrtni rez"],
      ["cncRadiusCut", "Radijusni rez · 2 točke"],
      ["cncRadiusCutThree", "Radijusni rez · 3 točke"],
      ["cncCutContour", "ODREŽI"],
    ],
  },
  {
    label: "Element i Fx",
    tools: [
      ["toggleEdges", "Rubovi"],
      ["openDrawers", "Otvori element"],
      ["partSettings", "Fx"],
      ["elementSettings", "Uredi"],
    ],
  },
];

/**
 * Tools that show letters. For others icon() receives the tool's id, so a new tool needs either an
 * entry here or an icon under its id.
 */
const letterIcons: Record<string, string> = { cncSettings: "CNC", partSettings: "Fx" };

/** Tools that stay on until they are pressed again. */
const pressable = new Set([
  "cncView",
  "drawLine",
  "drawRectangle",
  "drawCircle",
  "drawPull",
  "wallDraw",
  "cncRoundHole",
  "cncSquareHole",
  "cncStraightCut",
  "cncRadiusCut",
  "cncRadiusCutThree",
]);

/**
 * Appends without clearing the row, so a second call would add a second toolbar with the same ids.
 */
export function buildWorkspaceToolbar(row: HTMLElement): void {
  const groups = toolGroups.map(({ label, tools }) =>
    el(
      "div",
      { className: "vt-icon-group", attributes: { role: "group", "aria-label": label } },
      ...tools.map(([id, title]) => toolButton(id, title)),
    ),
  );
  row.append(
    el(
      "div",
      {
        className: "vt-workspace-toolbar",
        attributes: { role: "toolbar", "aria-label": "Alati Veltrana" },
      },
      ...groups,
    ),
  );
}

function toolButton(id: string, title: string): HTMLButtonElement {
  const button = el(
    "button",
    { id, title, type: "button", className: "vt-icon-button", attributes: { "aria-label": title } },
    letterIcons[id] ? el("span", { className: "vt-letter-icon" }, letterIcons[id]) : icon(id),
  );
  // The attribute makes screen readers announce a toggle, here one that is off. Tools outside the
  // set get no such attribute and are announced as plain buttons.
  if (pressable.has(id)) button.setAttribute("aria-pressed", "false");
  // The edges tool starts out marked as on, through its class.
  if (id === "toggleEdges") button.classList.add("active");
  // Undo cannot be pressed until other code enables it.
  if (id === "undoAction") button.disabled = true;
  return button;
}
