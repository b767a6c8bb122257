/*
 * Draws the door of a room as one outlined model stretched to its size, with no part list; its
 * form fields and starting sizes come from two neighbouring modules.
 */
import type { OpeningItem } from "../../../shell/project/projectRecord";
import { is } from "../../../shell/valueChecks";
import type { ElementFamily } from "../../elementFamily";
import { point } from "../../geometry";
import { storedBody } from "../../storedFields";
import { roomDoorFields } from "./roomFields";
import { roomDoorKinds } from "./roomKinds";
import { standingModel } from "./wholeModelNode";

export const roomDoor = {
  type: "roomdoor",
  liesOnWall: "in",
  stored: { ...storedBody, depth: is.size },
  // 120 is used only where depth is undefined; the entry in roomDoorKinds already carries 80.
  panels: ({ width, height, depth = 120 }) => ({
    nodes: [
      { ...standingModel("/models/room-door.glb", point(width, height, depth)), outlined: true },
    ],
  }),
  parts: () => null,
  kinds: roomDoorKinds,
  fields: roomDoorFields,
} satisfies ElementFamily<OpeningItem>;
