import type { OpeningItem } from "../../../shell/project/projectRecord";
import { is } from "../../../shell/valueChecks";
import type { ElementFamily } from "../../elementFamily";
import { point } from "../../geometry";
import { storedBody } from "../../storedFields";
import { windowFields } from "./roomFields";
import { windowKinds } from "./roomKinds";

export const window = {
  type: "window",
  stored: { ...storedBody, depth: is.size },
  panels: ({ elevation = 900, width, height, depth = 120 }) => ({
    lift: elevation,
    nodes: [
      {
        type: "model",
        url: "/models/window.glb",
        size: point(width, height, depth),
        centre: point(0, height / 2, 0),
        outlined: true,
      },
    ],
  }),
  parts: () => null,
  kinds: windowKinds,
  fields: windowFields,
} satisfies ElementFamily<OpeningItem>;
