/*
 * Builds the drawing nodes of a tall unit. `highDrawing` takes size and panels from `highUnits`,
 * adds legs, light strips, upright gola profiles and decorative side panels, and places the
 * caller's `inside` nodes among them. The door, back and shelf helpers make single nodes from
 * boards that are already placed. Profiles found in `inside` also shape the sides, so a profile
 * has to be in that list for its cut-out to appear.
 */
import type { CabinetItem } from "../../shell/projectRecord";
import { type Board, drawBoard, drawNotchedSide, moveBack, reachBack } from "../boards";
import { decorativeSidePanelNodes } from "../decorativeSidePanels";
import type { DrawingNode, ElementDrawing, GolaProfile } from "../elementDrawing";
import type { ElementContext } from "../elementFamily";
import { corpusDecor, frontDecor } from "./baseUnit";
import { lamaReach } from "./corpusB";
import type { Notch } from "./drawerLayout";
import { golaSection } from "./golaSection";
import { highCarcass, highSize } from "./highUnits";
import { drawHungFront, type HungFront } from "./hungFronts";
import { ledNodes } from "./ledNodes";
import { legNodes } from "./legNodes";
import { verticalGolaNodes } from "./verticalGola";

/** A tall unit: its carcass, what the family puts into it, and what stands beside it. */
export function highDrawing(
  item: CabinetItem,
  context: ElementContext,
  inside: readonly DrawingNode[],
): ElementDrawing {
  const size = highSize(item);
  const { width, height, depth, legHeight } = size;
  const { sides, bottom, top } = highCarcass(item);
  const { caps } = lamaReach(item);
  const corpus = corpusDecor(item);
  // Both sides get the cut-outs of the profiles that run between them.
  const profiles = inside.filter((node) => node.type === "golaProfile");
  // The decorative panels get the width from `highSize` in place of the item's own, so they line
  // up with the carcass drawn here.
  return {
    nodes: [
      ...sides.map(({ panel, line }) =>
        profiles.length === 0
          ? drawBoard(panel, corpus, { line })
          : drawNotchedSide(panel, notchesFor(profiles, panel), corpus, { line }),
      ),
      drawBoard(reachBack(bottom, caps), { base: "cabinetBottom" }, { line: "Pod" }),
      drawBoard(reachBack(top, caps), corpus, { line: "Strop" }),
      ...legNodes(width, depth, legHeight),
      ...inside,
      ...verticalGolaNodes(item, size),
      ...decorativeSidePanelNodes({ ...item, width }, context, frontDecor(item)),
      ...ledNodes(item, width, height, depth, legHeight),
    ],
  };
}

function notchesFor(profiles: readonly GolaProfile[], { size, centre }: Board): Notch[] {
  // Notches count from the panel's lower edge, while a profile's `y` is its middle in the
  // element's frame. With a panel 2000 high centred at 1100, `baseY` is 100; a profile 60 high at
  // 800 then cuts from 670 to 730.
  const baseY = centre.y - size.y / 2;
  return profiles.map(({ profile, y }) => {
    const half = golaSection(profile).height / 2;
    return { lo: y - half - baseY, hi: y + half - baseY };
  });
}

/**
 * The panel's position counts from the hinge, since `drawHungFront` puts the group there.
 */
export const highDoorNode = (item: CabinetItem, door: HungFront, line: string): DrawingNode =>
  drawHungFront(door, [drawBoard(door.panel, frontDecor(item), { line, role: "front" })]);

/**
 * Shifts by the same `caps` reach that `highDrawing` gives the bottom and top, so the three must
 * change together.
 */
export const highBackNode = (item: CabinetItem, back: Board, line: string): DrawingNode =>
  drawBoard(moveBack(back, lamaReach(item).caps), { base: "back" }, { line });

export const highShelfNode = (item: CabinetItem, shelf: Board): DrawingNode =>
  drawBoard(reachBack(shelf, lamaReach(item).shelves), corpusDecor(item), {
    line: "Pomična polica",
    technicalRole: "movableShelf",
  });
