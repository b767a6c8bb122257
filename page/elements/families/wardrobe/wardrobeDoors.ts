import type { ProjectRecord } from "../../../shell/project/projectRecord";
import { point } from "../../geometry";
import type { LayoutGroup, ListedBoard } from "../../listedBoards";
import { requireRoom } from "../../parts/checkPartSizes";
import { sideName } from "../../sides";
import { doorHeightAboveDrawers } from "../../units/drawers/drawerLayout";
import { glassDoorFrame } from "../../units/glassDoorFrame";
import { hungDoor } from "../../units/hungFronts";
import { type Carcass, doorBoard, frontZ } from "./carcassBoards";
import { cutToSlope } from "./slopedBoards";
import { topBehindDoors, wardrobeLowerBelow } from "./stackedUnits";
import { wardrobeSlopeProfile } from "./wardrobeHeights";
import type { WardrobeItem } from "./wardrobeItem";

export interface Doors {
  frontStyle: NonNullable<WardrobeItem["frontStyle"]>;
  /** One entry for each door; -1: hinged at -x. */
  hinges: (-1 | 1)[];
  /** Height of the lower edge in the element's frame. */
  baseY: number;
  /** Under a slope, that of a door at the wardrobe's higher side. */
  height: number;
}

export const singleHinge = ({ opening }: WardrobeItem): Doors["hinges"] => [
  opening === "right" ? 1 : -1,
];

export function wardrobeDoors(item: WardrobeItem, project: ProjectRecord): Doors {
  const ownHeight = doorHeightAboveDrawers(item);
  return {
    frontStyle: wardrobeLowerBelow(item, project) ? "none" : (item.frontStyle ?? "solid"),
    hinges: item.doorCount === 1 ? singleHinge(item) : [-1, 1],
    baseY: (item.legHeight ?? 0) + item.height - 2 - ownHeight,
    height: ownHeight + (topBehindDoors(item, project)?.height ?? 0),
  };
}

export function doorGroups(
  carcass: Carcass,
  { frontStyle, hinges, baseY, height }: Doors,
): LayoutGroup[] {
  if (frontStyle === "none") return [];
  requireRoom(height > 0);
  const { item } = carcass;
  const isPair = hinges.length === 2;
  const width = isPair ? Math.floor(carcass.width / 2 - 4) : carcass.width - 4;
  const slope = wardrobeSlopeProfile(item);
  return hinges.map((side) => {
    const at = point(side * (carcass.width / 2 - 2), baseY, frontZ(carcass));
    const { panel, movement } = hungDoor(side, width, height, at);
    const solidDoor = (): ListedBoard => {
      const door = doorBoard(item, panel);
      if (!slope) return door;
      const name = isPair && sideName(item, side, "Lijeva vrata", "Desna vrata");
      const marks = { ...door.marks, slopeDrop: Math.abs(slope.slope) * width };
      const named = { ...door, line: { ...door.line, ...name }, marks };
      // Under a level top, doors may go on over the top unit.
      return cutToSlope(item, named, (x) => (slope.slope ? slope.at(at.x + x) - 4 : height));
    };
    const { x, y } = panel.centre;
    const children = frontStyle === "alu" ? glassDoorFrame(width, height, x, y) : [solidDoor()];
    return { type: "group", at, movement, children };
  });
}
