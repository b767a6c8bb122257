/*
 * Compares the drawing of each cut kind with its cutting list, board by board. `assertCutAsDrawn`
 * flattens the drawn nodes to panels, finds for each named panel an unused line of that name and
 * size, and strikes it off; what remains at the end was cut but not drawn. Grain and front edging
 * are judged on the axis pairs that `waysToCut` yields. The items come from random settings, and
 * for cabinets also from fixed variants of the first one.
 */
import assert from "node:assert/strict";
import { describe, test } from "vitest";
import { cutKinds, randomSettings } from "../../tests/samples/randomSettings";
import { contextOf } from "../../tests/samples/sampleUnits";
import { partGrainAxes } from "../hardware/partText";
import type { CabinetItem, ProjectItem } from "../shell/project/projectRecord";
import type { DrawingNode, Panel } from "./elementDrawing";
import type { ElementContext } from "./elementFamily";
import { familyOf } from "./families";
import { type Axis, axes } from "./geometry";
import type { PartLine } from "./partListRecords";
import { expandedElementParts } from "./parts/expandedParts";
import { panelBox } from "./parts/partPlacement";
import { ownPanels } from "./parts/partTagging";
import { shownMaterial } from "./shownMaterial";
import { supportsCorpusB } from "./units/corpusB";

const panelsOf = (nodes: readonly DrawingNode[]): Panel[] =>
  nodes.flatMap((node) => (node.type === "group" ? panelsOf(node.children) : ownPanels(node)));

/** The length of the blank that holds a board laid along a slope, whose ends are bevelled. */
function slopedLength(panel: Panel): number[] {
  if (panel.type !== "shape" || panel.plane !== "front") return [];
  // The first two points give the direction of the slope, so an outline must begin with its long
  // edge.
  const [[x1, y1], [x2, y2]] = panel.outline;
  const length = Math.hypot(x2 - x1, y2 - y1);
  // Each point is projected on the slope. For (0,0), (300,400), (300,420), (0,20) the edge is 500
  // long and the projections are 0, 500, 516 and 16, so the blank is 516 long.
  const along = panel.outline.map(([x, y]) => ((x2 - x1) * x + (y2 - y1) * y) / length);
  return [Math.max(...along) - Math.min(...along)];
}

/** The ways in which the drawn body has the line's sizes: its axes along and across the grain. */
function waysToCut(panel: Panel, line: PartLine): [along: Axis, across: Axis][] {
  const { w, h, d } = panelBox(panel).base;
  const sizes = { x: [w, ...slopedLength(panel)], y: [h], z: [d] };
  // A square board of 560 × 560 matches on two axes, hence a list. The tolerance absorbs rounding
  // in computed sizes.
  const axesOf = (cut: number) =>
    axes.filter((axis) => sizes[axis].some((size) => Math.abs(size - cut) < 0.01));
  const { first, second } = partGrainAxes(line);
  // One axis can't serve as both sizes; otherwise a line of 560 × 560 would fit a board that has
  // only one side of 560.
  return axesOf(first).flatMap((along) =>
    axesOf(second)
      .filter((across) => across !== along)
      .map((across): [Axis, Axis] => [along, across]),
  );
}

/** A decor's "vertical" grain runs along y on upright boards and along z on lying ones. */
function showsGrain(panel: Panel, [along, across]: [Axis, Axis]): boolean {
  const material = panel.type === "golaProfile" ? null : shownMaterial(panel);
  if (!material || !("decor" in material)) return true;
  const vertical = along === "y" || across === "y" ? "y" : "z";
  // Material without a stated grain counts as vertical. An upright door whose line runs along y
  // passes with it; a lying board cut along x needs "horizontal".
  return (along === vertical) === (material.grain !== "horizontal");
}

/** A front edge is taped along the grain, so the grain of a side or shelf can't run from front to rear. */
const tapesFrontEdge = ({ edges }: PartLine, [along]: [Axis, Axis]) =>
  !/prednj.* mm/i.test(edges) || along !== "z";

function assertCutAsDrawn(item: ProjectItem, context: ElementContext, where = ""): void {
  // Pieces not yet claimed by a drawn panel.
  const free = expandedElementParts(item, context);
  for (const panel of panelsOf(familyOf(item)!.panels(item, context).nodes)) {
    if (panel.line === undefined) continue;
    const { w, h, d } = panelBox(panel).base;
    const drawn = `${where} „${panel.line}” is drawn ${w}×${h}×${d}`;
    const copies = free.filter((line) => line.name === panel.line);
    assert.ok(copies.length > 0, `${drawn} but not cut`);
    // Lines of one name may differ in size, so the size picks the piece. Grain and edging are then
    // judged on that piece alone.
    const cut = copies.find((line) => waysToCut(panel, line).length > 0);
    assert.ok(cut, `${drawn} and cut ${copies.map((line) => `${line.w}×${line.h}`)}`);
    // A claimed piece is removed, so that three drawn shelves can't all be matched by two cut
    // ones.
    free.splice(free.indexOf(cut), 1);
    const ways = waysToCut(panel, cut);
    assert.ok(
      ways.some((way) => showsGrain(panel, way)),
      `${drawn} with another grain than is cut`,
    );
    assert.ok(
      ways.some((way) => tapesFrontEdge(cut, way)),
      `${drawn}, and its front edge is bare`,
    );
  }
  // Of a kitchen's drawers only the Antaro M and D are drawn from boards; the others are one model.
  const hasModelDrawers = item.type === "cabinet" && /^(antaro|fds)$/.test(item.drawerSystem ?? "");
  // The pattern is anchored: just these two exact codes excuse undrawn `Ladice` lines. With any
  // other code, or none, those must be drawn as well.
  const undrawn = free.filter(({ group }) => !(hasModelDrawers && group === "Ladice"));
  assert.deepEqual(
    undrawn.map((line) => line.displayName),
    [],
    `${where} cut but not drawn`,
  );
}

const isTall = (model: string) => model.startsWith("HIGH");

/** Wall units stand on it. */
const doubleBottom: ProjectItem = { id: "2", type: "doubleBottom", thickness: 18 };

/** Settings of cabinets that the form alone doesn't reach, or that random entries seldom combine. */
const variants: [string, Partial<CabinetItem>, (model: string) => boolean][] = [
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

describe.each(cutKinds)("%s is cut as it is drawn", (kind) => {
  // Made while the tests are collected, because the variants below need the first item before they
  // can be registered.
  const settings = randomSettings(kind, 60, 2);

  test("whatever its form accepts", () => {
    for (const { item, context, changes } of settings)
      assertCutAsDrawn(item, context, changes.join(" "));
  });

  const { item } = settings[0];
  // The variants change cabinet fields, so other kinds keep the random test alone.
  if (item.type !== "cabinet") return;
  for (const [name, change] of variants.filter(([, , applies]) => applies(item.model ?? ""))) {
    test(name, () => {
      // The copy leaves the shared random item's own fields untouched. A variant replaces a nested
      // object such as `cncSettings` whole.
      const changed = { ...item, ...change };
      assertCutAsDrawn(changed, contextOf(changed, doubleBottom));
    });
  }
});
