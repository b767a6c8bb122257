/*
 * Draws an appliance as one whole model, chosen by matching the item's `applianceId` to a
 * catalogue `kind`; it has nothing to cut or buy.
 */
import { applianceModelCatalog } from "../../hardware/applianceModelCatalog";
import type { ApplianceItem } from "../../shell/projectRecord";
import type { ElementFamily } from "../elementFamily";
import { wholeModelNode } from "../wholeModel";

export const appliance = {
  type: "appliance",
  panels: (item) => ({
    nodes: [
      wholeModelNode(
        item,
        applianceModelCatalog.find(({ kind }) => kind === item.applianceId),
      ),
    ],
  }),
  parts: () => null,
} satisfies ElementFamily<ApplianceItem>;
