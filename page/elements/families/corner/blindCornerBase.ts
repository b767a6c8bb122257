/*
 * Describes base units that run into a corner and draws them. The carcass comes from the shared
 * base unit code, while blindCornerFronts supplies the fixed front, the door and the two filler
 * pieces as plain boards. These are turned into drawing nodes here, the door as a group that can
 * swing. The line names given to the nodes are the names that buildBlindCornerBase uses in the
 * part list, so a renamed part has to change in both places.
 */
import type { CabinetItem } from "../../../shell/project/projectRecord";
import { board, drawBoard } from "../../boards";
import type { DrawingNode, ElementDrawing } from "../../elementDrawing";
import { cabinetTraits, type ElementContext, type ElementFamily } from "../../elementFamily";
import { point } from "../../geometry";
import { baseCarcass, drawBaseCarcass } from "../../units/baseCarcass";
import { baseSize, corpusDecor, frontDecor, golaTopProfile, isGola } from "../../units/baseUnit";
import { blindCornerModels, cornerFillerAlignmentPoints } from "../../units/cornerUnits";
import { decorativeSidePanelNodes } from "../../units/decorativeSidePanels";
import { ledNodes } from "../../units/ledNodes";
import { blindCornerFronts } from "./blindCornerFronts";
import { buildBlindCornerBase } from "./buildBlindCornerBase";
import { blindCornerBaseFields } from "./cornerFields";
import { blindCornerBaseKinds } from "./cornerKinds";

/** Base units that run into a corner, where the next unit hides one half of them. */
export const blindCornerBase = {
  type: "cabinet",
  models: [...blindCornerModels],
  ...cabinetTraits,
  isCorner: true,
  carriesWorktop: true,
  standsOnPlinth: true,
  panels: blindCornerPanels,
  parts: buildBlindCornerBase,
  kinds: blindCornerBaseKinds,
  fields: blindCornerBaseFields,
} satisfies ElementFamily<CabinetItem>;

/**
 * A function declaration and not a constant, because the family above refers to it before this
 * point. The corner filler's alignment points know only x and z; they are raised to the top of the
 * legs, where the carcass begins.
 */
function blindCornerPanels(item: CabinetItem, context: ElementContext): ElementDrawing {
  const { width, height, depth, legHeight } = baseSize(item);
  return {
    nodes: [
      ...drawBaseCarcass(item, baseCarcass(item)),
      ...frontNodes(item),
      ...(isGola(item) ? [golaTopProfile(item)] : []),
      ...decorativeSidePanelNodes(item, context),
      ...ledNodes(item, width, height, depth, legHeight),
    ],
    cabinetSideAlignmentPoints: cornerFillerAlignmentPoints(item).map(({ x, z }) =>
      point(x, legHeight, z),
    ),
  };
}

/**
 * Draws the fronts and the filler. The door is a group whose origin lies at joinX, where it meets
 * the fixed front, because a door turns around its group's origin. Inside the group the leaf is
 * shifted by half its width away from the fixed front. With side 1 and a door 400 wide that is
 * −200, so the closed leaf lands exactly on the centre that blindCornerFronts gave. The sign of
 * side mirrors both the shift and the opening angle of 1.4 radians, about 80 degrees, and they
 * must change together.
 */
function frontNodes(item: CabinetItem): DrawingNode[] {
  const { filler, fixed, door, fillerFront, fillerCorpus } = blindCornerFronts(item);
  const { side, joinX } = filler;
  // Size and centre of the closed door. The group starts at its lower edge, centre.y − size.y / 2,
  // so the leaf is lifted by half its height again inside.
  const { size, centre } = door;
  // Shared by the fixed front, the door and the front piece of the filler; the carcass piece takes
  // the decor of the carcass instead.
  const decor = frontDecor(item);
  return [
    drawBoard(fixed, decor, {
      line: "Fiksna fronta",
      role: "fixedFront",
      definition: {
        id: "blind-corner-fixed-front",
        templateId: "DOOR_FRONT",
        name: "Fiksna fronta slijepog kuta",
      },
    }),
    {
      type: "group",
      at: point(joinX, centre.y - size.y / 2, centre.z),
      movement: { kind: "door", openAngleRad: -side * 1.4 },
      children: [
        drawBoard(board(size.x, size.y, size.z, (-side * size.x) / 2, size.y / 2, 0), decor, {
          line: "Pomična fronta",
          role: "front",
          definition: {
            id: "blind-corner-moving-door",
            templateId: "DOOR_FRONT",
            name: "Vrata slijepog kuta",
          },
        }),
      ],
    },
    drawBoard(fillerFront, decor, {
      line: "Blenda u boji fronte",
      definition: {
        id: "corner-filler-front",
        templateId: "DRAWER_FRONT",
        name: "Blenda u boji fronte",
        formulaText: "Spoj uz element ostaje nepomičan; slobodni kraj prati odabranu dubinu.",
      },
    }),
    drawBoard(fillerCorpus, corpusDecor(item), {
      line: "Korpusni dio blende",
      cabinetSideAlignment: true,
      definition: {
        id: "corner-filler-corpus",
        templateId: "SIDE_PANEL",
        name: "Korpusni dio blende",
        formulaText: "Korpusni krak automatski prati slobodni kraj blende u boji fronte.",
      },
    }),
  ];
}
