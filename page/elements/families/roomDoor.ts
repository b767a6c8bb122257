/*
 * Draws the door of a room as one outlined model stretched to its size, with no part list.
 */
import { roomDoorFields } from "../../editor/roomFields";
import { roomDoorKinds } from "../../editor/roomKinds";
import type { OpeningItem } from "../../shell/projectRecord";
import type { ElementFamily } from "../elementFamily";
import { point } from "../geometry";

export const roomDoor = {
  type: "roomdoor",
  // Centring at half the height keeps the underside at 0; an undefined depth is drawn as 120.
  panels: ({ width, height, depth = 120 }) => ({
    nodes: [
      {
        type: "model",
        url: "/models/room-door.glb",
        size: point(width, height, depth),
        centre: point(0, height / 2, 0),
        outlined: true,
      },
    ],
  }),
  parts: () => null,
  kinds: roomDoorKinds,
  fields: roomDoorFields,
} satisfies ElementFamily<OpeningItem>;
