/*
 * Draws a wall as one coloured box standing on the floor, and stores its colour beside the common
 * fields; a wall has no part list.
 */
import type { WallItem } from "../../../shell/project/projectRecord";
import { is } from "../../../shell/valueChecks";
import type { ElementFamily } from "../../elementFamily";
import { point } from "../../geometry";
import { storedBody } from "../../storedFields";
import { wallFields } from "./roomFields";
import { wallKinds } from "./roomKinds";

export const wall = {
  type: "wall",
  stored: { ...storedBody, wallColor: is.text },
  // Only # with six hexadecimal digits passes as a colour: "#A0b1c2" is used, while "#fff" or a
  // missing value gives the grey that wallFields also starts from. Centring at half the height
  // puts the underside at 0.
  panels: ({ width, height, depth, wallColor }) => ({
    nodes: [
      {
        type: "box",
        size: point(width, height, depth),
        centre: point(0, height / 2, 0),
        material: {
          color: /^#[\da-f]{6}$/i.test(wallColor ?? "") ? wallColor! : "#d9dddc",
          roughness: 0.96,
        },
        // The key under which older projects stored changes of walls.
        definition: {
          id: "bocna-stranica-1-1",
          templateId: "SIDE_PANEL",
          name: "Bočna stranica 1",
        },
        displayName: "Zid",
      },
    ],
  }),
  parts: () => null,
  kinds: wallKinds,
  fields: wallFields,
} satisfies ElementFamily<WallItem>;
