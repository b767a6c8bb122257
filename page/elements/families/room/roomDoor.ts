import type { OpeningItem } from "../../../shell/project/projectRecord";
import { is } from "../../../shell/valueChecks";
import type { ElementFamily } from "../../elementFamily";
import { point } from "../../geometry";
import { storedBody } from "../../storedFields";
import { roomDoorFields } from "./roomFields";
import { roomDoorKinds } from "./roomKinds";

export const roomDoor = {
  type: "roomdoor",
  stored: { ...storedBody, depth: is.size },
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
