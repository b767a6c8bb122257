/*
 * Joins the drawing, cutting list, palette entries and form of a dishwasher's place into one
 * cabinet family. `dishwasherNodes` and `buildDishwasher` both start from `dishwasherPanels`,
 * which keeps the drawn and the cut boards equal.
 */
import type { CabinetItem } from "../../../shell/project/projectRecord";
import { drawBoard } from "../../boards";
import type { ElementDrawing } from "../../elementDrawing";
import { cabinetTraits, type ElementContext, type ElementFamily } from "../../elementFamily";
import { baseSize, corpusDecor, frontDecor, golaTopProfile, isGola } from "../../units/baseUnit";
import { decorativeSidePanelNodes } from "../../units/decorativeSidePanels";
import { ledNodes } from "../../units/ledNodes";
import { dishwasherFields } from "./baseFields";
import { dishwasherKinds } from "./baseKinds";
import { buildDishwasher } from "./buildDishwasher";
import { dishwasherPanels } from "./dishwasherPanels";

/** The place of a built-in dishwasher: its front, and a rail that joins the neighbours. */
export const dishwasher = {
  type: "cabinet",
  models: ["DISHWASHER", "GOLA_DISHWASHER"],
  ...cabinetTraits,
  carriesWorktop: true,
  standsOnPlinth: true,
  panels: dishwasherNodes,
  parts: buildDishwasher,
  kinds: dishwasherKinds,
  fields: dishwasherFields,
} satisfies ElementFamily<CabinetItem>;

function dishwasherNodes(item: CabinetItem, context: ElementContext): ElementDrawing {
  const { width, height, depth, legHeight } = baseSize(item);
  const { rail, front } = dishwasherPanels(item);
  // The rail's grain is set after the decor is spread, so it runs horizontally whatever the decor
  // says. Each `line` text ties a board to its entry in `buildDishwasher`; a name changed in one
  // place only would leave the board drawn but not cut.
  return {
    nodes: [
      drawBoard(rail, { ...corpusDecor(item), grain: "horizontal" }, { line: "Veznik perilice" }),
      drawBoard(front, frontDecor(item), { line: "Fronta perilice", role: "front" }),
      ...(isGola(item) ? [golaTopProfile(item)] : []),
      ...decorativeSidePanelNodes(item, context),
      ...ledNodes(item, width, height, depth, legHeight),
    ],
  };
}
