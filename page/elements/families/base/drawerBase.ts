/*
 * Draws base units with stacked drawers, and bundles that drawing with their part list, kinds and
 * form fields. Fronts and profile heights come from the shared drawer layout, so front, box and C
 * profile stay aligned when the unit's height changes. Each front shares a sliding group with its
 * box, while carcass, GOLA profiles, side panels and lights stay outside these groups and don't
 * move.
 */
import type { CabinetItem } from "../../../shell/project/projectRecord";
import { drawBoard } from "../../boards";
import type { DrawingGroup, DrawingNode, ElementDrawing } from "../../elementDrawing";
import { cabinetTraits, type ElementContext, type ElementFamily } from "../../elementFamily";
import { point } from "../../geometry";
import { baseCarcass, drawBaseCarcass } from "../../units/baseCarcass";
import { baseSize, frontDecor, golaTopProfile, isGola } from "../../units/baseUnit";
import { decorativeSidePanelNodes } from "../../units/decorativeSidePanels";
import { antaroDrawerNodes } from "../../units/drawers/antaroDrawer";
import { baseDrawerFronts, baseDrawerLayout } from "../../units/drawers/baseDrawers";
import { drawerBoxMaterial } from "../../units/drawers/drawerFinish";
import { runnerLength } from "../../units/drawers/runnerLength";
import { ledNodes } from "../../units/ledNodes";
import { drawerBaseFields } from "./baseFields";
import { drawerBaseKinds } from "./baseKinds";
import { buildDrawerBase } from "./buildDrawerBase";

/** Base units with two or three drawers. */
export const drawerBase = {
  type: "cabinet",
  models: ["D3L", "D2D", "GOLA_D3L", "GOLA_D2L"],
  ...cabinetTraits,
  carriesWorktop: true,
  standsOnPlinth: true,
  panels: drawerBasePanels,
  parts: buildDrawerBase,
  kinds: drawerBaseKinds,
  fields: drawerBaseFields,
  // The two differ when the height has no room for the chosen drawers: a D3L of 500 mm is chosen
  // with 3 but built with 2. An empty model counts as D3L.
  drawerCounts: (item) => ({
    built: baseDrawerLayout(item).count,
    chosen: (item.model || "D3L").endsWith("D3L") ? 3 : 2,
  }),
} satisfies ElementFamily<CabinetItem>;

function drawerBasePanels(item: CabinetItem, context: ElementContext): ElementDrawing {
  const { width, height, depth, legHeight } = baseSize(item);
  return {
    nodes: [
      ...drawBaseCarcass(item, baseCarcass(item)),
      ...drawers(item),
      ...profiles(item),
      ...decorativeSidePanelNodes(item, context),
      ...ledNodes(item, width, height, depth, legHeight),
    ],
  };
}

/** Each drawer slides out with its front. */
function drawers(item: CabinetItem): DrawingGroup[] {
  const { width, depth } = baseSize(item);
  return baseDrawerFronts(item).map(({ front, line, drawerType }) => {
    const { y } = front.centre;
    const baseY = y - front.size.y / 2;
    // The box is modelled with the length that runnerLength yields for the item, not with the
    // stored drawerLength.
    const built = { ...item, drawerLength: runnerLength(item) };
    // Without antaro nodes the plain model steps in, so that no front slides out alone.
    const box = antaroDrawerNodes(built, drawerType, width, depth, baseY) ?? [plainDrawer(item, y)];
    return {
      type: "group",
      at: point(0, 0, 0),
      movement: { kind: "drawer" },
      children: [drawBoard(front, frontDecor(item), { line, role: "front" }), ...box],
    };
  });
}

/** A placeholder for drawers that have no model of their own. */
function plainDrawer(item: CabinetItem, y: number): DrawingNode {
  const { width, depth } = baseSize(item);
  return {
    type: "model",
    url: "/models/internal-drawer.glb",
    size: point(width - 85, 90, depth - 70),
    centre: point(0, y, 0),
    material: drawerBoxMaterial(item),
  };
}

/**
 * The C profile needs a gap between fronts, so a null cCenter leaves the top profile alone.
 * cCenter counts from the corpus foot: 373 on 100 mm legs puts the profile at y = 473.
 */
function profiles(item: CabinetItem): DrawingNode[] {
  if (!isGola(item)) return [];
  const { width, depth, legHeight } = baseSize(item);
  const { cCenter } = baseDrawerLayout(item);
  const top = golaTopProfile(item);
  if (cCenter === null) return [top];
  const z = -depth / 2 - 2;
  return [top, { type: "golaProfile", profile: "C", length: width, y: legHeight + cCenter, z }];
}
