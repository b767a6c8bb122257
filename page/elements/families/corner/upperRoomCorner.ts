/*
 * Describes and draws the wall units that fill a room's corner. The carcass is that of
 * upperCornerCarcass, and the nodes for floors, shelves and doors come from the same helpers the
 * base units use. The extra floor is looked up once and handed to carcass and doors, since both
 * must shrink by the same amount. Heights start at the unit's own lower edge, as there are no
 * legs.
 */
import type { CabinetItem } from "../../../shell/project/projectRecord";
import { drawBoard } from "../../boards";
import type { DrawingGroup, DrawingNode, ElementDrawing } from "../../elementDrawing";
import { cabinetTraits, type ElementContext, type ElementFamily } from "../../elementFamily";
import { boardThickness, corpusDecor, isGola } from "../../units/baseUnit";
import { upperRoomCornerModels } from "../../units/cornerUnits";
import { extraFloorOf } from "../../units/upperUnits";
import { golaRaise, upperDrawing, upperShelfMaterial } from "../upper/upperCarcass";
import { upperFrontSpan } from "../upper/upperFronts";
import { buildUpperRoomCorner, upperCornerNames } from "./buildUpperRoomCorner";
import { upperRoomCornerFields } from "./cornerFields";
import { upperRoomCornerKinds } from "./cornerKinds";
import { armName, type RoomCorner } from "./roomCorner";
import { corner90DoorNodes, cornerFloor, cornerShelves, diagonalDoorNode } from "./roomCornerNodes";
import { isDiagonalUpper, upperCornerCarcass } from "./upperCornerCarcass";

/** Wall units that fill a corner of the room, with two doors or one across the corner. */
export const upperRoomCorner = {
  type: "cabinet",
  models: [...upperRoomCornerModels],
  ...cabinetTraits,
  isCorner: true,
  panels: upperRoomCornerPanels,
  parts: buildUpperRoomCorner,
  kinds: upperRoomCornerKinds,
  fields: upperRoomCornerFields,
} satisfies ElementFamily<CabinetItem>;

function upperRoomCornerPanels(item: CabinetItem, context: ElementContext): ElementDrawing {
  const extraFloor = extraFloorOf(item, context.project);
  const corner = upperCornerCarcass(item, extraFloor);
  const diagonal = isDiagonalUpper(item);
  const corpus = corpusDecor(item);
  // upperCornerCarcass makes the same subtraction but does not return the height, so it is
  // repeated to place the top. Change both together, or the top leaves the upper edge of the
  // sides.
  const height = item.height - extraFloor;
  const names = upperCornerNames(item);
  // On Gola units the bottom moves up by golaRaise, like the lower edges of the sides; the top
  // stays where it is. For the shelves, `thickness` must follow the spread, so that 6 for glass
  // replaces the board thickness set by cornerFloor.
  return upperDrawing(item, context, [
    {
      ...cornerFloor(corner, diagonal, isGola(item) ? golaRaise : 0),
      material: { base: "cabinetBottom" },
      line: names.bottom,
    },
    {
      ...cornerFloor(corner, diagonal, height - boardThickness),
      material: corpus,
      line: names.top,
    },
    ...cornerShelves(corner, diagonal).map(
      (shelf): DrawingNode => ({
        ...shelf,
        thickness: item.shelfType === "glass" ? 6 : shelf.thickness,
        material: upperShelfMaterial(item),
        line: names.shelf,
      }),
    ),
    drawBoard(corner.leftSide, corpus, { line: armName(item, "left", "Bočna stranica").name }),
    drawBoard(corner.rightSide, corpus, { line: armName(item, "right", "Bočna stranica").name }),
    drawBoard(corner.fullBack, corpus, { line: names.fullBack }),
    drawBoard(corner.hardboard, { base: "back" }, { line: names.hardboard }),
    ...doors(item, corner, extraFloor),
  ]);
}

function doors(item: CabinetItem, corner: RoomCorner, extraFloor: number): DrawingGroup[] {
  // The span gives the doors' height and lower edge, and both door shapes use it unchanged.
  const front = upperFrontSpan(item, extraFloor);
  if (!isDiagonalUpper(item)) return corner90DoorNodes(item, corner, front, "Vrata G kut 90°");
  if (item.frontStyle === "none") return [];
  return [diagonalDoorNode(item, corner, front, "Dijagonalna vrata 45°")];
}
