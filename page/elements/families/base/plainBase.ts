import type { CabinetItem } from "../../../shell/project/projectRecord";
import type { ElementFamily } from "../../elementFamily";
import { cabinetTraits } from "../../elementFamily";
import { cabinetForm } from "../../fields/cabinetFields";
import { baseCarcass, drawBaseCarcass } from "../../units/baseCarcass";
import { baseSize } from "../../units/baseUnit";
import { decorativeSidePanelNodes } from "../../units/decorativeSidePanels";
import { ledNodes } from "../../units/ledNodes";

/**
 * Cabinets of a model that this version does not know: their place in the room stays visible, but
 * nothing is cut.
 */
export const plainBase = {
  type: "cabinet",
  models: [],
  ...cabinetTraits,
  carriesWorktop: true,
  panels: (item, context) => {
    const { width, height, depth, legHeight } = baseSize(item);
    return {
      nodes: [
        ...drawBaseCarcass(item, baseCarcass(item)),
        ...decorativeSidePanelNodes(item, context),
        ...ledNodes(item, width, height, depth, legHeight),
      ],
    };
  },
  parts: () => null,
  fields: (item) => cabinetForm(item),
} satisfies ElementFamily<CabinetItem>;
