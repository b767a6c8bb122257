/*
 * Defines the families of low cabinets: the drawer chest, the door chest, the bathroom base and
 * the Geberit cabinet. They share chestFamily, which wires one model to its drawing, part list,
 * form fields and starting values, and some entries then add side panels, drawer counts or a
 * worktop. Drawing and list both go through build, so the boards on screen are the boards that are
 * cut. The thickness of a bottom panel is not read from the chest but looked up among the
 * project's items each time, so laying or changing that panel reaches the chests without editing
 * them.
 */
import {
  cabinetTraits,
  type DrawerCounts,
  type ElementContext,
  type ElementFamily,
} from "../../elementFamily";
import { boardsOf, drawLayout, partLinesOf } from "../../listedBoards";
import { decorativeSidePanelNodes, plainSidePanels } from "../../units/decorativeSidePanels";
import { buildDoorChest } from "./buildDoorChest";
import { buildDrawerChest } from "./buildDrawerChest";
import { chestFields } from "./chestFields";
import {
  type ChestItem,
  isDoorChestOrGeberit,
  storedChest,
  withChestPodThickness,
} from "./chestItem";
import { chestBodyLayout, drawerChestLayout } from "./chestLayout";

function build(item: ChestItem, { project }: ElementContext) {
  // Must come before the boards are built, because the panel under a standing chest takes its
  // thickness from the body: 433 becomes 415 over a panel of 18.
  const chest = withChestPodThickness(item, project.items);
  return isDoorChestOrGeberit(item) ? buildDoorChest(chest) : buildDrawerChest(chest);
}

/** The family of one model, whose palette entry and part list bear the same name. */
function chestFamily(model: string, name: string, kind: string, fields: Partial<ChestItem>) {
  // The starting fields are spread last in the kind, so a family can override the shared ones. The
  // leg height is 0 even though standing chests have feet of 17; those are part of the chest's own
  // height.
  return {
    type: "cabinet",
    models: [model],
    ...cabinetTraits,
    // A kitchen unit's box is 600 deep, which would keep a shallow chest away from the wall.
    isMeasured: true,
    depthIncludesFronts: true,
    stored: storedChest,
    // Decorative side panels are added here and not in build, whose boards go on to the part list.
    panels: (item, context) => ({
      nodes: [
        ...drawLayout(build(item, context).nodes),
        ...decorativeSidePanelNodes(item, context),
      ],
    }),
    parts(item, context) {
      const { nodes, hardware } = build(item, context);
      // The listed size is that of the item, feet included, and not that of the body.
      const { width, height, depth } = item;
      return { code: name, width, height, depth, parts: partLinesOf(boardsOf(nodes)), hardware };
    },
    kinds: { [kind]: { model, name, legHeight: 0, ...fields } },
    fields: chestFields,
  } satisfies ElementFamily<ChestItem>;
}

/**
 * Tells the number of drawers that fit apart from the number wished for. With 9 chosen on a chest
 * 450 high, built is 3 and chosen stays 9. A count of zero or none is taken as one.
 */
const drawerCounts = (item: ChestItem, { project }: ElementContext): DrawerCounts => ({
  built: drawerChestLayout(withChestPodThickness(item, project.items)).count,
  chosen: item.drawerCount || 1,
});

/** A chest's side panel stands on the bottom panel and covers the carcass and the fronts. */
function sidePanels(item: ChestItem, { project }: ElementContext) {
  const { bodyBase, bodyHeight, depth } = chestBodyLayout(
    withChestPodThickness(item, project.items),
  );
  // The base and height are those of the body, so a panel of a chest over an 18 mm bottom is 415
  // high, not 433.
  const extent = { baseY: bodyBase, height: bodyHeight, depth, center: 0 };
  // The extent is spread last because it has to replace the measures of the plain panel.
  return plainSidePanels(item).map((panel) => ({ ...panel, ...extent }));
}

/**
 * The literal types are kept by as const; widened to string, these values would not fit the fields
 * of a chest.
 */
const withDoor = {
  chestDoorMode: "single",
  opening: "left",
  frontStyle: "solid",
  openingType: "handle",
} as const;

const withDrawer = {
  drawerCount: 1,
  drawerSystem: "axis-pro-tipon",
  openingType: "tipon",
  frontStyle: "none",
} as const;

/**
 * Shared by the drawer and door chests, which therefore line up under one top panel.
 */
const chestSize = { height: 450, depth: 350 };

/**
 * Entries without drawerCounts have doors. What is written after the spread adds to chestFamily's
 * result or replaces it.
 */
export const chests: readonly ElementFamily<ChestItem>[] = [
  {
    ...chestFamily("KOMODA_LADICE", "Komoda sa ladicom", "drawerChest", {
      ...chestSize,
      ...withDrawer,
    }),
    sidePanels,
    drawerCounts,
  },
  {
    ...chestFamily("KOMODA_VRATA", "Komoda s vratima", "doorChest", { ...chestSize, ...withDoor }),
    sidePanels,
  },
  {
    ...chestFamily("KUPAONSKA_BAZA", "Kupaonska baza", "bathroomBase", {
      height: 500,
      depth: 450,
      ...withDrawer,
    }),
    carriesWorktop: true,
    drawerCounts,
  },
  chestFamily("ORMARIC_GEBERITA", "Ormarić Geberita", "geberitCabinet", {
    height: 800,
    depth: 200,
    shelfCount: 2,
    ...withDoor,
  }),
];
