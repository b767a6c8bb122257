/*
 * Ties the layout of the drawer-door unit to its drawing, part list, form and stored keys. Drawing
 * and part list each build the layout anew from the item, so they show the same boards. The key
 * names start from that same part list, changed only in its door count.
 */
import type { ElementContext, ElementFamily } from "../../elementFamily";
import type { ElementPartList, HardwareLine } from "../../partListRecords";
import { carcassFittings, doorFittings } from "../wardrobe/carcassFittings";
import { drawerFittings } from "../wardrobe/drawerStack";
import { iverpanLine } from "../wardrobe/drawerSystems";
import { keyNamesOf } from "../wardrobe/keyNamesOf";
import { doorUnderDrawer, drawerDoorLayout, upperDrawer } from "./drawerDoorLayout";
import { drawingOf, partListOf, pedestalTraits } from "./pedestalCarcass";
import { drawerDoorFields } from "./pedestalFields";
import type { PedestalItem } from "./pedestalItem";

/** A small unit with one drawer above a door. */
export const drawerDoorUnit = {
  ...pedestalTraits,
  models: ["WARDROBE_DRAWER_DOOR"],
  panels: (item, context) => drawingOf(item, drawerDoorLayout(item), context),
  parts: drawerDoorPartList,
  keyNames,
  fields: drawerDoorFields,
  kinds: {
    drawerDoorCabinet: {
      model: "WARDROBE_DRAWER_DOOR",
      name: "Ormarić s ladicom",
      width: 450,
      height: 800,
      depth: 500,
      legHeight: 80,
      doorCount: 1,
      opening: "left",
      frontStyle: "solid",
      shelfCount: 1,
      drawerCount: 1,
      upperDrawerFrontHeight: 180,
      upperDrawerDepth: 450,
      drawerSystem: "fds-slim",
      pedestalBase: "legs",
      pedestalTopThickness: 25,
      pedestalFullBack: false,
      drawerDoorLock: "drawer",
    },
  },
} satisfies ElementFamily<PedestalItem>;

/**
 * The hardware follows the same door and drawer that the layout draws. On a plinth the support
 * height is passed as 0, and no legs are ordered.
 */
function drawerDoorPartList(item: PedestalItem): ElementPartList {
  return partListOf(item, drawerDoorLayout(item), [
    ...doorFittings(item, doorUnderDrawer(item)),
    ...carcassFittings(item, item.pedestalBase === "plinth" ? 0 : (item.legHeight ?? 0)),
    ...runnerLines(item),
    ...lockLines(item),
  ]);
}

function runnerLines(item: PedestalItem): HardwareLine[] {
  const drawer = upperDrawer(item);
  // Read from the built drawer rather than the item, so the note follows the system that is really
  // used.
  const isAxisPro = drawer.metal.system === "AXIS PRO";
  const status = isAxisPro ? "Kataloška šifra i cijena nisu potvrđene" : undefined;
  // The status is set on each fitting of the drawer, and is undefined for the other systems.
  return drawerFittings([drawer]).map((line) => ({ ...line, status }));
}

/**
 * Only "none" orders nothing and only "both" adds the door's lock; a missing value orders the
 * drawer's lock.
 */
function lockLines({ drawerDoorLock }: PedestalItem): HardwareLine[] {
  if (drawerDoorLock === "none") return [];
  return (drawerDoorLock === "both" ? ["ladicu", "vrata"] : ["ladicu"]).map((front) =>
    iverpanLine("", `Bravica za ${front}`, "Točan model i CNC pozicija nisu potvrđeni"),
  );
}

/** Stored keys count `doorCount` doors. */
function keyNames(item: PedestalItem, context: ElementContext): string[] {
  // The unit has one door, but a stored `doorCount` of 2 must still give the keys of two doors,
  // and a missing count stands for 2. The quantity is changed on a copy of the line, so the cut
  // list keeps its single door.
  const lines = drawerDoorPartList(item).parts.map((line) =>
    line.name === "Vrata" ? { ...line, qty: item.doorCount ?? 2 } : line,
  );
  return keyNamesOf(lines, item, context);
}
