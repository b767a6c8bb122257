/*
 * Draws a bulb as two round solids along the z axis: a short cylinder that starts at the wall side
 * and a glass ball sunk into its front rim. It yields no part list.
 */
import type { ItemFields } from "../../../shell/project/projectRecord";
import type { ElementFamily } from "../../elementFamily";
import { point } from "../../geometry";

interface BulbItem extends ItemFields {
  type: "vanityBulb";
}

declare module "../../../shell/project/projectRecord" {
  interface ItemRecords {
    vanityBulb: BulbItem;
  }
}

const socket = { radius: 17.5, length: 10 };
const glassRadius = 25;

/** A round bulb for the rim of a dressing mirror. */
export const vanityBulb = {
  type: "vanityBulb",
  hasNoTemplate: true,
  isMeasured: true,
  // The ball's centre lies √(25² − 17.5²) ≈ 17.85 mm in front of the socket's face, so at z ≈
  // 27.85. A change to either radius moves the ball with it, as long as the glass radius is not
  // smaller than the socket's; below that the root is NaN.
  panels: () => ({
    nodes: [
      {
        type: "round",
        ...socket,
        axis: "z",
        centre: point(0, 0, socket.length / 2),
        material: { color: "#f2f2f2", roughness: 0.65 },
      },
      {
        type: "round",
        radius: glassRadius,
        // The ball meets the socket along the socket's rim.
        centre: point(0, 0, socket.length + Math.sqrt(glassRadius ** 2 - socket.radius ** 2)),
        material: { base: "bulb" },
      },
    ],
  }),
  parts: () => null,
  kinds: { vanityBulb: { name: "Žarulja Ø50 mm", width: 50, height: 50, depth: 26, y: 1000 } },
} satisfies ElementFamily<BulbItem>;
