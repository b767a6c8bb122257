/*
 * Shows a room appliance as one outlined catalog model, found by the item's applianceId, and adds
 * nothing to the part list.
 */
import { applianceModelCatalog } from "../../../hardware/catalogs/applianceModelCatalog";
import type { ApplianceItem } from "../../../shell/project/projectRecord";
import { is } from "../../../shell/valueChecks";
import type { ElementFamily } from "../../elementFamily";
import { applianceFields } from "./roomFields";
import { applianceKinds } from "./roomKinds";
import { wholeModelNode } from "./wholeModelNode";

export const appliance = {
  type: "appliance",
  stored: { applianceId: is.text },
  hasNoTemplate: true,
  panels(item) {
    // An id that no model matches gives undefined, and wholeModelNode is still called with it.
    const model = applianceModelCatalog.find(({ kind }) => kind === item.applianceId);
    return { nodes: [{ ...wholeModelNode(item, model), outlined: true }] };
  },
  parts: () => null,
  kinds: applianceKinds,
  fields: applianceFields,
} satisfies ElementFamily<ApplianceItem>;
