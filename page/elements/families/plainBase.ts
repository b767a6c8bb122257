import { cabinetForm } from "../../editor/cabinetFields";
import type { CabinetItem } from "../../shell/projectRecord";
import { decorativeSidePanelNodes } from "../decorativeSidePanels";
import type { ElementFamily } from "../elementFamily";
import { baseCarcass, drawBaseCarcass } from "../units/baseCarcass";
import { baseSize, frontDecor } from "../units/baseUnit";
import { ledNodes } from "../units/ledNodes";

/**
 * Cabinets of a model that this version does not know: their place in the room stays visible, but
 * nothing is cut.
 */
export const plainBase = {
  type: "cabinet",
  models: [],
  panels: (item, context) => {
    const { width, height, depth, legHeight } = baseSize(item);
    return {
      nodes: [
        ...drawBaseCarcass(item, baseCarcass(item)),
        ...decorativeSidePanelNodes(item, context, frontDecor(item)),
        ...ledNodes(item, width, height, depth, legHeight),
      ],
    };
  },
  parts: () => null,
  fields: (item) => cabinetForm(item),
} satisfies ElementFamily<CabinetItem>;
