/*
 * Turns the boards of a tall unit into drawing nodes. A family builds its interior nodes, partly
 * with the door, back and shelf helpers here, and passes them to highDrawing, which wraps the
 * carcass around them. The two stages are linked: horizontal profiles found among the interior
 * nodes decide how the sides are cut.
 */
import type { CabinetItem } from "../../../shell/project/projectRecord";
import { type Board, drawBoard, drawNotchedSide, moveBack, reachBack } from "../../boards";
import type { DrawingNode, ElementDrawing, GolaProfile } from "../../elementDrawing";
import type { ElementContext } from "../../elementFamily";
import { corpusDecor, frontDecor } from "../../units/baseUnit";
import { lamaReach } from "../../units/corpusB";
import { decorativeSidePanelNodes } from "../../units/decorativeSidePanels";
import type { Notch } from "../../units/drawers/drawerLayout";
import { golaSection } from "../../units/golaSection";
import { drawHungFront, type HungFront } from "../../units/hungFronts";
import { ledNodes } from "../../units/ledNodes";
import { legNodes } from "../../units/legNodes";
import { verticalGolaNodes } from "../../units/verticalGola";
import { highCarcass, highSize } from "./highUnits";

/**
 * Draws a tall unit: its carcass, the family's interior nodes, and the panels and profiles beside it.
 */
export function highDrawing(
  item: CabinetItem,
  context: ElementContext,
  inside: readonly DrawingNode[],
): ElementDrawing {
  const size = highSize(item);
  // highSize fixes the width at 600 for models other than the pantry, so this width, not
  // item.width, must reach the calls below; that is why the side panels get `{ ...item, width }`.
  const { width, height, depth, legHeight } = size;
  const { sides, bottom, top } = highCarcass(item);
  const { caps } = lamaReach(item);
  const corpus = corpusDecor(item);
  // Both sides get the cut-outs of the profiles that run between them.
  const profiles = inside.filter((node) => node.type === "golaProfile");
  return {
    nodes: [
      ...sides.map(({ panel, line }) =>
        profiles.length === 0
          ? drawBoard(panel, corpus, { line, kind: "side" })
          : drawNotchedSide(panel, notchesFor(profiles, panel), corpus, { line, kind: "side" }),
      ),
      drawBoard(reachBack(bottom, caps), { base: "cabinetBottom" }, { line: "Pod" }),
      drawBoard(reachBack(top, caps), corpus, { line: "Strop" }),
      ...legNodes(width, depth, legHeight),
      ...inside,
      ...verticalGolaNodes(item, size, sides[0].panel.size.y),
      ...decorativeSidePanelNodes({ ...item, width }, context),
      ...ledNodes(item, width, height, depth, legHeight),
    ],
  };
}

function notchesFor(profiles: readonly GolaProfile[], { size, centre }: Board): Notch[] {
  // Notches are measured from the panel's lower edge, while profiles carry heights in the unit's
  // coordinates. A side 720 high centred at 460 starts at 100, so a profile centred at 600 with a
  // section 60 high gives lo 470 and hi 530.
  const baseY = centre.y - size.y / 2;
  return profiles.map(({ profile, y }) => {
    const half = golaSection(profile).height / 2;
    return { lo: y - half - baseY, hi: y + half - baseY };
  });
}

export const highDoorNode = (item: CabinetItem, door: HungFront, line: string): DrawingNode =>
  drawHungFront(door, [drawBoard(door.panel, frontDecor(item), { line, role: "front" })]);

/**
 * Backs take the same `caps` reach as the bottom and top in highDrawing, whereas shelves have a
 * reach of their own; keep each board with its own value.
 */
export const highBackNode = (item: CabinetItem, back: Board, line: string): DrawingNode =>
  drawBoard(moveBack(back, lamaReach(item).caps), { base: "back" }, { line });

export const highShelfNode = (item: CabinetItem, shelf: Board): DrawingNode =>
  drawBoard(reachBack(shelf, lamaReach(item).shelves), corpusDecor(item), {
    line: "Pomična polica",
    technicalRole: "movableShelf",
  });
