import assert from "node:assert/strict";
import { test } from "vitest";
import { baseUnit, contextOf } from "../../tests/sampleUnits";
import type { CabinetItem, ProjectItem } from "../shell/project/projectRecord";
import type { DrawingNode, Panel } from "./elementDrawing";
import { elementFamilies } from "./families";
import { expandedElementParts } from "./parts/expandedParts";
import { panelBox } from "./parts/partPlacement";
import { ownPanels } from "./parts/partTagging";
import { supportsCorpusB } from "./units/corpusB";

function cabinet(model: string): CabinetItem {
  const corner = /90|DIAGONAL/.test(model);
  const upper = model.includes("UPPER");
  return {
    ...baseUnit,
    model,
    width: corner ? 880 : model.includes("CORNER") ? 800 : 600,
    height: model.startsWith("HIGH") ? 2100 : model.startsWith("GOLA") ? 777 : 720,
    depth: corner ? 880 : upper ? 350 : 560,
    legHeight: upper ? 0 : 100,
  };
}

/** Wall units stand on it. */
const doubleBottom: ProjectItem = { id: "2", type: "doubleBottom", thickness: 18 };

const panelsOf = (nodes: readonly DrawingNode[]): Panel[] =>
  nodes.flatMap((node) => (node.type === "group" ? panelsOf(node.children) : ownPanels(node)));

/** Both cut sizes are sizes of the drawn body. */
function isCutAs(panel: Panel, { w, h }: { w: number; h: number }): boolean {
  const { base } = panelBox(panel);
  const drawn = [base.w, base.h, base.d];
  return [w, h].every((cut) => {
    const at = drawn.findIndex((size) => Math.abs(size - cut) < 0.01);
    if (at < 0) return false;
    drawn.splice(at, 1);
    return true;
  });
}

const isTall = (model: string) => model.startsWith("HIGH");

const models = elementFamilies
  .filter(({ type }) => type === "cabinet")
  .flatMap((family) => (family.models ?? []).map((model) => ({ family, model })));

const variants: [string, Partial<CabinetItem>, (model: string) => boolean][] = [
  ["as it comes", {}, () => true],
  ["construction B", { corpusConstruction: "B" }, supportsCorpusB],
  ["on LAMA hangers", { cncSettings: { hanger: "lama" } }, () => true],
  ["with side panels and light", { dbsSide: "both", ledSide: "both" }, () => true],
  ["wide, with two doors", { width: 900, doorCount: 2, shelfCount: 3 }, () => true],
  ["with open shelves", { frontStyle: "none" }, () => true],
  [
    "with glass shelves and two doors beside the blind half",
    { shelfType: "glass", cornerDoorMode: "two" },
    (model) => model.includes("UPPER"),
  ],
  ["with a folding flap", { liftSystem: "HF" }, (model) => model.endsWith("FLAP")],
  [
    "with an upright profile at -x and three drawers",
    { golaLeft: "L", drawerCount: 3, interiorType: "drawers" },
    isTall,
  ],
  [
    "with two upright profiles and a door under the oven",
    { verticalGola: "C", golaSide: "both", drawerCount: 0, interiorType: "column" },
    isTall,
  ],
  [
    "with a profile under the oven and without a microwave",
    { ovenHorizontalGola: "LC", drawerCount: 3, microOpening: 0, topDoorType: "flap" },
    isTall,
  ],
  ["with low drawers under the oven", { lowerHeight: 400 }, isTall],
];

for (const { family, model } of models) {
  for (const [name, change] of variants.filter(([, , applies]) => applies(model))) {
    test(`${model} is cut as it is drawn: ${name}`, () => {
      const item = { ...cabinet(model), ...change };
      const context = contextOf(item, doubleBottom);
      const panels = panelsOf(family.panels(item, context).nodes);
      const free = expandedElementParts(item, context);
      for (const panel of panels) {
        if (panel.line === undefined) continue;
        const copies = free.filter((line) => line.name === panel.line);
        assert.ok(copies.length > 0, `„${panel.line}” is drawn but not cut`);
        // The drawer box is shown by its outline; its boards end inside the metal.
        const isDrawerBox = copies[0].group === "Ladice";
        const cut = isDrawerBox ? copies[0] : copies.find((line) => isCutAs(panel, line));
        const { w, h, d } = panelBox(panel).base;
        const listed = copies.map((line) => `${line.w}×${line.h}`).join(", ");
        assert.ok(cut, `„${panel.line}” is drawn ${w}×${h}×${d} and cut ${listed}`);
        free.splice(free.indexOf(cut), 1);
      }
      const left = free.map((line) => line.displayName);
      assert.deepEqual(left, [], "cut but not drawn");
    });
  }
}
