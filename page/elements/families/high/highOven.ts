/*
 * Registers the oven and microwave model and turns the geometry from ovenHousing into nodes.
 * Drawers or a lower door, backs, floors, profiles, the top zone and shelves go to highDrawing,
 * which also notches the sides for the profiles in that list.
 */
import type { CabinetItem } from "../../../shell/project/projectRecord";
import { drawBoard, reachBack } from "../../boards";
import type { DrawingNode, ElementDrawing } from "../../elementDrawing";
import type { ElementContext, ElementFamily } from "../../elementFamily";
import { point } from "../../geometry";
import { corpusDecor, frontDecor } from "../../units/baseUnit";
import { lamaReach } from "../../units/corpusB";
import { antaroDrawerNodes } from "../../units/drawers/antaroDrawer";
import { drawerBoxMaterial } from "../../units/drawers/drawerFinish";
import { runnerLength } from "../../units/drawers/runnerLength";
import { buildHighOven, ovenFloorNames } from "./buildHighOven";
import { highOvenFields } from "./highFields";
import { highOvenKinds } from "./highKinds";
import { highBackNode, highDoorNode, highDrawing, highShelfNode } from "./highNodes";
import { highTraits } from "./highTraits";
import { highSize } from "./highUnits";
import { type OvenDrawer, ovenHousing, ovenShortage } from "./ovenHousing";

/** Tall units for an oven and a microwave. */
export const highOven = {
  type: "cabinet",
  models: ["HIGH_OVEN"],
  ...highTraits,
  panels: highOvenPanels,
  parts: buildHighOven,
  kinds: highOvenKinds,
  fields: highOvenFields,
  shortage: ovenShortage,
} satisfies ElementFamily<CabinetItem>;

function highOvenPanels(item: CabinetItem, context: ElementContext): ElementDrawing {
  // This throws when the body is too low for its openings, a microwave opening is no higher than a
  // board, or a drawer front would be too low, so no drawing is returned then.
  const housing = ovenHousing(item);
  // The housing holds three floors in any case. Without a microwave the third lies at the same
  // height as the second, so drawing it would put two boards in one place.
  const floors = housing.hasMicrowave ? housing.floors : housing.floors.slice(0, 2);
  const [lowest, ...others] = floors.map((floor, index) =>
    drawBoard(reachBack(floor, lamaReach(item).caps), corpusDecor(item), {
      line: ovenFloorNames[index],
      partName: `Pod ${index + 1}`,
      cncStructuralRole: "oven-fixed-floor",
    }),
  );
  // lowerDoor is null when there are drawers, but topDoor and upperBack are filled in even with no
  // room above the appliances, so hasTopZone has to be checked before drawing them.
  const { lowerDoor, topDoor, upperBack, hasTopZone } = housing;
  return highDrawing(item, context, [
    ...housing.drawers.map((drawer) => drawerNode(item, drawer)),
    ...(lowerDoor ? [highDoorNode(item, lowerDoor, "Donja vrata")] : []),
    highBackNode(item, housing.lowerBack, "Donja leđa ladica"),
    lowest,
    ...housing.profiles,
    ...others,
    ...(hasTopZone
      ? [highDoorNode(item, topDoor, "Gornja vrata"), highBackNode(item, upperBack, "Gornja leđa")]
      : []),
    ...housing.shelves.map((shelf) => highShelfNode(item, shelf)),
  ]);
}

function drawerNode(item: CabinetItem, { front, line, deep }: OvenDrawer): DrawingNode {
  const { width, depth } = highSize(item);
  const { y } = front.centre;
  const type = deep ? (item.deepDrawerType ?? "D") : (item.shallowDrawerType ?? "M");
  // The drawer nodes get a copy of the item with the computed runner length in place of any stored
  // drawerLength.
  const built = { ...item, drawerLength: runnerLength(item) };
  // Used only when antaroDrawerNodes returns null or undefined. In a unit 600 wide the model is
  // 524 wide, centred on the height of its front.
  const plainDrawer: DrawingNode = {
    type: "model",
    url: "/models/internal-drawer.glb",
    size: point(width - 76, deep ? 200 : 90, depth - 90),
    centre: point(0, y, 0),
    material: drawerBoxMaterial(item),
  };
  return {
    type: "group",
    at: point(0, 0, 0),
    movement: { kind: "drawer" },
    children: [
      drawBoard(front, frontDecor(item), { line, role: "front" }),
      ...(antaroDrawerNodes(built, type, width, depth, y - front.size.y / 2) ?? [plainDrawer]),
    ],
  };
}
