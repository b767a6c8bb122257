/*
 * Picks out, from the boxes of one element, its two side panels, the panels joined to them and the
 * loose shelves. Sides and joining panels are first shortlisted by size, then matched by how
 * closely a panel ends at a side's inner face; names mostly break ties or exclude. Fixed floors
 * are filtered out of that first result and added in a second step by their structural role. The
 * shelf search needs the outcome of both steps, since it takes the chosen sides and skips panels
 * that are already joined.
 */
import { seenSide } from "../../elements/sides";
import type { CncItem } from "../cncItem";
import { isBetween, leastBy } from "../measures";
import { gapTo, isFlatIn, isNamed, type PartBox, type Sign, wholeRange } from "../partBox";

/** The two sides of a carcass, `left` at -x, and the bottoms, tops and rails that join them. */
export interface JoiningPanelSelection {
  panels: PartBox[];
  sidesCount: number;
  /** Every panel that could have been a joining panel or a side; shown when none fits. */
  joins: PartBox[];
  sides: PartBox[];
  /**
   * Null when no side touches a joining panel. With only one side found, the other is null.
   */
  selected: { left: PartBox | null; right: PartBox | null; score: number } | null;
}

const fixedFloorRoles: Readonly<Record<string, string | undefined>> = {
  HIGH_OVEN: "oven-fixed-floor",
  HIGH_FRIDGE: "fridge-fixed-floor",
  WARDROBE_LOWER_DRAWERS: "wardrobe-drawer-fixed-floor",
};

const isFixedFloor = ({ cncStructuralRole: role }: PartBox) =>
  role !== undefined && Object.values(fixedFloorRoles).includes(role);

const hasSideSize = ({ size }: PartBox) =>
  isBetween(size.x, 12, 35) && size.y >= 100 && size.z >= 90;

const hasFloorSize = ({ size }: PartBox) =>
  isBetween(size.y, 12, 30) && size.z >= 45 && size.x >= 80;

const joinsNothing = /polic|ladic|front|vrat|leđ|led|stakl|nog|cokl|dbs|pregrad/;

/** Sides closer than this don't enclose one carcass. */
const leastOpening = 80;

/** The panels that end at the side's inner face; `sign` is +1 for the side at -x. */
const touching = (side: PartBox, sign: Sign, panels: readonly PartBox[], tolerance: number) =>
  panels.filter((panel) => gapTo(side, "x", sign, panel) <= tolerance);

export function findJoiningPanels(
  item: CncItem,
  boxes: readonly PartBox[],
  tolerance = 1.5,
): JoiningPanelSelection {
  const sides = boxes.filter(hasSideSize);
  const joins = boxes.filter((box) => hasFloorSize(box) && !isNamed(box, joinsNothing));
  const bestSide = (sign: Sign) => {
    // Which name fits the side at -x depends on the item, so `seenSide` decides it rather than the
    // sign alone.
    const ownName = seenSide(item, -sign) === "left" ? /lijev/ : /desn/;
    const entries = sides.map((part) => {
      const found = touching(part, sign, joins, tolerance);
      // The bonus is at most 4, less than the 10 for one panel: an unnamed side with three panels
      // (30) beats a fully named one with two (24).
      const nameBonus = (isNamed(part, /stranic/) ? 2 : 0) + (isNamed(part, ownName) ? 2 : 0);
      // The name only decides between sides that touch equally many panels.
      return { part, found, rank: 10 * found.length + nameBonus };
    });
    return leastBy(
      entries.filter(({ found }) => found.length > 0),
      ({ rank }) => -rank,
    );
  };
  let left = bestSide(1);
  let right = bestSide(-1);
  // One board can win at both ends when panels meet it on either face. It keeps the end with the
  // higher rank, and `left` on a tie.
  if (left && right && left.part === right.part) {
    if (right.rank > left.rank) left = undefined;
    else right = undefined;
  }

  const [atLeft, atRight] = [left?.found ?? [], right?.found ?? []];
  const enclose = left && right && right.part.min.x - left.part.max.x >= leastOpening;
  // Panels that reach both sides are preferred. If there are none, or the sides don't enclose an
  // opening, panels that touch either side are taken, each once.
  const atBoth = enclose ? atLeft.filter((panel) => atRight.includes(panel)) : [];
  const panels = atBoth.length > 0 ? atBoth : [...new Set([...atLeft, ...atRight])];
  // The score counts the panels before `filterJoiningPanels` drops any, so it can exceed the
  // length of `panels`.
  const selected = { left: left?.part ?? null, right: right?.part ?? null, score: panels.length };
  return {
    panels: filterJoiningPanels(panels),
    sidesCount: sides.length,
    joins,
    sides,
    selected: left || right ? selected : null,
  };
}

/** Drops shelves, whatever they are called, and fixed floors, which `addFixedFloorJoins` adds. */
export function filterJoiningPanels(panels: readonly PartBox[]): PartBox[] {
  const [bottom, top] = wholeRange(panels, "y");
  // Heights are relative to the given panels, so the lowest and the highest never count as
  // shelves. With a range of 100 to 800, a panel 500 deep from 300 to 318 is dropped, while a rail
  // 100 deep at that height stays.
  const liesLikeShelf = (panel: PartBox) =>
    panel.min.y > bottom + 25 &&
    panel.max.y < top - 25 &&
    panel.size.z > 130 &&
    panel.size.x > 80 &&
    !isNamed(panel, /^(strop|pod|veznik)/);
  return panels.filter(
    (panel) =>
      !isFixedFloor(panel) && !isNamed(panel, /^pod\s+[123]$|polic/) && !liesLikeShelf(panel),
  );
}

/** The floors that carry an oven or close off a fridge or drawers are joined like a bottom. */
export function addFixedFloorJoins(
  selection: JoiningPanelSelection,
  item: Pick<CncItem, "model">,
  boxes: readonly PartBox[] = selection.joins,
  tolerance = 2.5,
): JoiningPanelSelection {
  const role = fixedFloorRoles[item.model ?? ""];
  // The test of `role` comes first because boxes without a structural role would otherwise equal
  // the undefined role of other models.
  const floors = boxes.filter((box) => role && box.cncStructuralRole === role && hasFloorSize(box));
  if (floors.length === 0) return selection;

  const floorsAt = (side: PartBox | null, sign: Sign) =>
    side ? touching(side, sign, floors, tolerance) : [];
  // Used only for an end that has no side yet; it takes the named side that touches the most fixed
  // floors.
  const findSide = (sign: Sign) =>
    leastBy(
      selection.sides.filter((side) => isNamed(side, /stranic/) && floorsAt(side, sign).length > 0),
      (side) => -floorsAt(side, sign).length,
    ) ?? null;
  const left = selection.selected?.left ?? findSide(1);
  const other = selection.selected?.right ?? findSide(-1);
  // One board can't serve as both sides, so the right end is left empty.
  const right = other === left ? null : other;
  if (!left && !right) return selection;

  // A floor must touch every side that is known; a missing side sets no condition.
  const added = floors.filter(
    (floor) =>
      (!left || floorsAt(left, 1).includes(floor)) &&
      (!right || floorsAt(right, -1).includes(floor)) &&
      !selection.panels.includes(floor),
  );
  return {
    ...selection,
    panels: [...selection.panels, ...added],
    selected: { left, right, score: (selection.selected?.score ?? 0) + added.length },
  };
}

export const findCarcass = (item: CncItem, boxes: readonly PartBox[]): JoiningPanelSelection =>
  addFixedFloorJoins(findJoiningPanels(item, boxes), item, boxes);

/** It has the size and place of a shelf, but it rides on runners. */
export const isDrawerBottom = (box: PartBox): boolean =>
  isFlatIn(box, "y") &&
  (box.movesWith === "drawer" || isNamed(box, /^dno (ladic|fds|axis|metabox)/));

/** The loose shelves, which rest on supports. */
export function shelvesBetweenSides(
  boxes: readonly PartBox[],
  left: PartBox | null,
  right: PartBox | null,
  joiningPanels: readonly PartBox[],
): PartBox[] {
  const sides = [left, right].filter((side) => side !== null);
  if (sides.length === 0 || (left && right && right.min.x - left.max.x < leastOpening)) return [];
  // The height that both sides share: the higher of their lower ends and the lower of their upper
  // ends.
  const bottom = Math.max(...sides.map(({ min }) => min.y));
  const top = Math.min(...sides.map(({ max }) => max.y));

  const reachesSides = (box: PartBox) => {
    if (!left || !right) return gapTo(sides[0], "x", left ? 1 : -1, box) <= 1.5;
    // The overlap is compared with the narrower of box and opening, so a short shelf inside the
    // opening passes too: 300 mm in an opening of 564 covers 300 and needs 240.
    const covered = Math.min(box.max.x, right.min.x) - Math.max(box.min.x, left.max.x);
    return covered >= 0.8 * Math.min(box.size.x, right.min.x - left.max.x);
  };
  // The smaller distance to either end of the sides; negative when the box sticks out.
  const clearance = (box: PartBox) => Math.min(box.min.y - bottom, top - box.max.y);
  // A box named as a shelf may stick out by up to 1.5 mm. One without that name needs more than 10
  // mm at both ends, which keeps out a bottom or top lying flush with the sides.
  return boxes.filter(
    (box) =>
      !isFixedFloor(box) &&
      !joiningPanels.includes(box) &&
      !isDrawerBottom(box) &&
      !isNamed(box, /veznik|pregrad|strop|pod/) &&
      isBetween(box.size.y, 5, 35) &&
      box.size.x > 80 &&
      reachesSides(box) &&
      (isNamed(box, /polic/) ? clearance(box) >= -1.5 : clearance(box) > 10),
  );
}
