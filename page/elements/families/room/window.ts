/*
 * Draws a window as one outlined model stretched to its size and lifted to its sill height, with
 * no part list.
 */
import type { OpeningItem } from "../../../shell/project/projectRecord";
import { is } from "../../../shell/valueChecks";
import type { ElementFamily } from "../../elementFamily";
import { point } from "../../geometry";
import { storedBody } from "../../storedFields";
import { windowFields } from "./roomFields";
import { windowKinds } from "./roomKinds";
import { standingModel } from "./wholeModelNode";

export const window = {
  type: "window",
  liesOnWall: "in",
  stored: { ...storedBody, depth: is.size },
  // The model's origin is in its underside, so lift is the height of the lower edge, 900 if none
  // is stored.
  panels: ({ elevation = 900, width, height, depth = 120 }) => ({
    lift: elevation,
    nodes: [
      { ...standingModel("/models/window.glb", point(width, height, depth)), outlined: true },
    ],
  }),
  parts: () => null,
  kinds: windowKinds,
  fields: windowFields,
} satisfies ElementFamily<OpeningItem>;
