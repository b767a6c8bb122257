/*
 * Draws a catalog accessory either as a frame made of several models or as one whole model, and
 * takes its part list from the same catalog module.
 */
import {
  basketModelCatalog,
  buildCatalogAccessoryPartList,
  homeboxFrameLayout,
} from "../../../hardware/catalogs/basketModelCatalog";
import type { CatalogAccessoryItem } from "../../../shell/project/projectRecord";
import { is } from "../../../shell/valueChecks";
import type { ElementFamily } from "../../elementFamily";
import { catalogAccessoryFields } from "./roomFields";
import { catalogAccessoryKinds } from "./roomKinds";
import { wholeModelNode } from "./wholeModelNode";

export const catalogAccessory = {
  type: "catalogAccessory",
  stored: {
    catalogModelId: is.text,
    supplier: is.text,
    supplierCode: is.text,
    geometryRole: is.text,
    frameInsertCode: is.text,
  },
  hasNoTemplate: true,
  panels(item) {
    const frame = homeboxFrameLayout(item);
    // Without a frame layout, the accessory is a single model looked up by catalogModelId; no
    // match passes undefined on.
    if (!frame) {
      const model = basketModelCatalog.find(({ kind }) => kind === item.catalogModelId);
      return { nodes: [wholeModelNode(item, model)] };
    }
    // Each frame piece becomes its own node with its own size and centre.
    return {
      nodes: frame.map(({ model, size, center }) => ({
        type: "model",
        url: model.url,
        size,
        centre: center,
      })),
    };
  },
  parts: buildCatalogAccessoryPartList,
  kinds: catalogAccessoryKinds,
  fields: catalogAccessoryFields,
} satisfies ElementFamily<CatalogAccessoryItem>;
