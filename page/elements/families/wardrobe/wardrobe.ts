/*
 * Defines the wardrobe family: its palette kinds, its drawing, its part list and the names from
 * which part keys are made. Drawing and part list both start from the same layout, so a board is
 * cut as it is shown. The project is passed along because a unit's doors can depend on the one
 * above or below it. Key names come from a second run of the part list with the lift taken out.
 */
import { wardrobeLockHardware } from "../../../hardware/simpleLock";
import type { ElementDrawing } from "../../elementDrawing";
import { cabinetTraits, type ElementContext, type ElementFamily } from "../../elementFamily";
import { moving } from "../../lines/moving";
import { boardsOf, drawLayout, partLinesOf } from "../../listedBoards";
import type { ElementPartList } from "../../partListRecords";
import { decorativeSidePanelNodes } from "../../units/decorativeSidePanels";
import { ledNodes } from "../../units/ledNodes";
import { carcassFittings, doorFittings } from "./carcassFittings";
import { drawerFittings } from "./drawerStack";
import { keyNamesOf } from "./keyNamesOf";
import { cabinetsOf, wardrobeTopAbove } from "./stackedUnits";
import { wardrobeDoors } from "./wardrobeDoors";
import { wardrobeFields } from "./wardrobeFields";
import { hasWardrobePlinth, wardrobeModels } from "./wardrobeHeights";
import { storedWardrobe, type WardrobeItem } from "./wardrobeItem";
import { wardrobeDrawers, wardrobeLayout } from "./wardrobeLayout";
import { wardrobeSidePanels } from "./wardrobeSidePanels";

const lower = {
  model: "WARDROBE_LOWER",
  height: 1800,
  depth: 500,
  legHeight: 80,
  doorCount: 2,
  opening: "left",
  frontStyle: "solid",
  shelfCount: 1,
  accessory: "none",
} satisfies Partial<WardrobeItem>;

/**
 * The explicit 0 matters: a top unit without any `shelfCount` is given one shelf among its key
 * names.
 */
const top = { ...lower, model: "WARDROBE_TOP", height: 500, legHeight: 0, shelfCount: 0 };

/** Lower wardrobes with doors, drawers or a sloping top, and the top units that stand on them. */
export const wardrobe = {
  type: "cabinet",
  models: wardrobeModels,
  ...cabinetTraits,
  depthIncludesFronts: true,
  // The sides start 20 behind the item's front, at −230 for a depth of 500.
  sideFrontZ: ({ depth }) => -depth / 2 + 20,
  stored: storedWardrobe,
  panels: wardrobePanels,
  parts: buildWardrobe,
  keyNames,
  sidePanels: wardrobeSidePanels,
  fields: wardrobeFields,
  kinds: {
    wardrobeLower: { ...lower, name: "Ormar donji" },
    slidingLower: { ...lower, name: "Klizni ormar donji", frontStyle: "none" },
    wardrobeSlope: {
      ...lower,
      name: "Ormar za kosinu",
      height: 1720,
      wardrobeSlope: true,
      wardrobeSlopeDrop: 0,
    },
    wardrobeLowerDrawers: {
      ...lower,
      model: "WARDROBE_LOWER_DRAWERS",
      name: "Ormar donji s ladicama",
      drawerCount: 2,
      wardrobeDrawerFronts: [180, 180],
      wardrobeDrawerDepths: [450, 450],
      drawerSystem: "fds-slim",
    },
    wardrobeTop: { ...top, name: "Ormar nadogradnja" },
    slidingTop: { ...top, name: "Klizni ormar nadogradnja", frontStyle: "none" },
  },
} satisfies ElementFamily<WardrobeItem>;

function wardrobePanels(item: WardrobeItem, context: ElementContext): ElementDrawing {
  return {
    nodes: [
      ...drawLayout(wardrobeLayout(item, context.project)),
      ...decorativeSidePanelNodes(item, context),
      ...ledNodes(item, item.width, item.height, item.depth, item.legHeight),
    ],
  };
}

/**
 * Boards come from the layout, while hardware is gathered from the doors, carcass, drawers and
 * lock in turn. The lock gets the front style of the doors as resolved with the project, not the
 * item's own, so a top unit covered by the doors below lists no lock. With a plinth the carcass
 * fittings get a leg height of 0, and no legs are bought.
 */
function buildWardrobe(item: WardrobeItem, { project }: ElementContext): ElementPartList {
  const { width, height, depth, legHeight = 0 } = item;
  const doors = wardrobeDoors(item, project);
  return {
    code: item.model === "WARDROBE_TOP" ? "Ormar nadogradnja" : "Ormar donji",
    width,
    height,
    depth,
    legHeight,
    parts: partLinesOf(boardsOf(wardrobeLayout(item, project))),
    hardware: [
      ...doorFittings(item, doors),
      ...carcassFittings(item, hasWardrobePlinth(item) ? 0 : legHeight),
      ...drawerFittings(wardrobeDrawers(item)),
      ...moving("vrata", wardrobeLockHardware({ ...item, frontStyle: doors.frontStyle })),
    ],
  };
}

/**
 * Stored keys count the shelves that a lift displaces. Those of a top unit count one shelf where it has no
 * `shelfCount`, and no doors above any wardrobe with `doorsIncludeTop`, even one whose doors can't reach it.
 */
function keyNames(item: WardrobeItem, context: ElementContext): string[] {
  const { project } = context;
  // Removing the lift brings back the shelves it displaces, so the names after them don't move
  // when it is chosen.
  const { parts } = buildWardrobe({ ...item, accessory: "none" }, context);
  if (item.model !== "WARDROBE_TOP") return keyNamesOf(parts, item, context);
  // Asks for the nearest top unit directly, without testing whether the doors can cover it, since
  // `topBehindDoors` would leave out wardrobes with a TOP board or a slope.
  const isFlagged = cabinetsOf(project).some(
    (other) => other.doorsIncludeTop && wardrobeTopAbove(other, project)?.id === item.id,
  );
  // The three lines kept before the shelf stand for four pieces, as the two sides share one line
  // with a quantity of 2.
  const lines = parts.filter(({ name }) => !(isFlagged && name === "Vrata"));
  const shelf = item.shelfCount === undefined ? [{ name: "Pomična polica", qty: 1 }] : [];
  // Shelves follow the sides, the bottom and the ceiling.
  return keyNamesOf([...lines.slice(0, 3), ...shelf, ...lines.slice(3)], item, context);
}
