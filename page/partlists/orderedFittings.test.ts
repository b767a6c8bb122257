/*
 * Tests that the hardware bought for an element fits what its drawing shows, over many
 * combinations of settings. For one kind of element, settingsOf builds the variants by applying
 * form choices through the editor's own code. The drawing of a variant is then searched for
 * fronts, drawers and legs, and these counts are compared with the quantities in the collected
 * hardware, whose articles are recognised by patterns on their names.
 */
import { expect, test } from "vitest";
import { cutKinds } from "../../tests/samples/randomSettings";
import { contextOf } from "../../tests/samples/sampleUnits";
import type { CncItem } from "../cnc/cncItem";
import { normaliseCncSettings } from "../cnc/cncSettings";
import { settingsControls } from "../cnc/settings/settingsControls";
import { changeElement } from "../editor/changeElement";
import { elementForm } from "../editor/elementForm";
import { newItem } from "../editor/newItem";
import type { DrawingNode, Movement } from "../elements/elementDrawing";
import { familyOf } from "../elements/families";
import { hingesPerDoor } from "../elements/lines/hingeLines";
import { isUpperUnit } from "../elements/units/upperUnits";
import type { CabinetItem, ProjectItem } from "../shell/project/projectRecord";
import { collectProjectHardware } from "./hardwareList";

/** The fields of the form that decide about fittings, and the heights at which others are needed. */
const choices =
  /^e(OpeningType|FrontStyle|DoorCount|CornerDoorMode|ChestDoorMode|ChestMount|TopDoorType|LiftSystem|DrawerSystem|FdsOpening|DrawerCount|PedestalLock|InteriorType|OvenHorizontalGola|Leg|PedestalBase|SupportModel0|Height)$/;
const heights = ["600", "700"];
/** The code of the handle that every element gets. */
const reling = "10007650836";

/** A new element with a handle, then with every choice and every pair of choices. */
function settingsOf(kind: string): ProjectItem[] {
  const { project } = contextOf();
  const made = newItem(kind, "1", null, { x: 0, z: 0 }, project);
  const first = { ...made, handleModel: "reling" } as ProjectItem;
  // Keyed by JSON, since two paths of choices can lead to equal items that are different objects.
  const found = new Map([[JSON.stringify(first), first]]);
  let newest = [first];
  // The first round makes single changes; the second changes those results again, which gives the
  // pairs. Another round would multiply the number of variants.
  for (let round = 0; round < 2; round++) {
    newest = newest.flatMap(withEachChoice).filter((item) => {
      const json = JSON.stringify(item);
      // Map.set returns the map, which is truthy, so a new item is recorded and kept in one step.
      // Duplicates within the same round are dropped too.
      return !found.has(json) && found.set(json, item);
    });
  }
  return [...found.values()];
}

function withEachChoice(item: ProjectItem): ProjectItem[] {
  const chosen = elementForm(item, contextOf(item))
    .flat()
    .filter(({ id, change, disabled }) => choices.test(id) && change && !disabled)
    .flatMap((field) => {
      // At most the first five options are tried, to limit the variants. A field without options
      // gets the two heights as its texts.
      const texts = field.options?.slice(0, 5).map(([value]) => String(value)) ?? heights;
      return texts.flatMap((text) => {
        // The change is written into the item itself, so every text needs its own copy.
        const copy = structuredClone(item);
        try {
          changeElement(copy, field, text, contextOf(copy));
          return copy;
        } catch {
          return []; // the form refuses it
        }
      });
    });
  if (item.type !== "cabinet") return chosen;
  // The hanger and the pull-outs are set directly on the item, beside the choices made through the
  // form.
  const hangers = settingsControls(item).find(({ field }) => field === "hanger")?.options ?? {};
  const hung = Object.keys(hangers).map((hanger) => ({ ...item, cncSettings: { hanger } }));
  const pullOuts = item.model === "DOOR" ? (["basket", "column"] as const) : [];
  return [
    ...chosen,
    ...(hung as ProjectItem[]),
    ...pullOuts.map((accessory) => ({ ...item, accessory, doorCount: 1 })),
  ];
}

interface Front {
  movement?: Movement;
  height: number;
  /** An aluminium frame, which has no handle. */
  isFrame: boolean;
}

/** The fronts that open, as the picture shows them. */
function frontsIn(nodes: readonly DrawingNode[], movement?: Movement): Front[] {
  // A front takes the movement of the nearest group around it that has one, so a plain group
  // inside a door still counts as part of the door.
  return nodes.flatMap((node): Front[] => {
    if (node.type !== "group") {
      if (!("role" in node) || node.role !== "front") return [];
      return [{ movement, height: heightOf([node]), isFrame: false }];
    }
    const isFrame = node.children.some(isGlass);
    // The whole group is one front and its children aren't searched, so its parts can't be counted
    // again.
    if (isFrame) return [{ movement: node.movement, height: heightOf(node.children), isFrame }];
    return frontsIn(node.children, node.movement ?? movement);
  });
}

const isGlass = (node: DrawingNode) =>
  node.type === "box" && "base" in node.material && node.material.base === "glass";

function heightOf(nodes: readonly DrawingNode[]): number {
  const ys = nodes.flatMap((node) => {
    if (node.type === "shape") return node.outline.map(([, y]) => y);
    // A box gives its two ends: centre 300 and size 600 give 0 and 600. Other node types add
    // nothing, and without any shape or box the result is -Infinity.
    return node.type === "box" ? [-1, 1].map((end) => node.centre.y + (end * node.size.y) / 2) : [];
  });
  return Math.max(...ys) - Math.min(...ys);
}

const modelsIn = (nodes: readonly DrawingNode[], urls: RegExp): number =>
  nodes.reduce((sum, node) => {
    if (node.type === "group") return sum + modelsIn(node.children, urls);
    return sum + Number(node.type === "model" && urls.test(node.url));
  }, 0);

/** Drawers and baskets without a front of their own. */
const bareDrawersIn = (nodes: readonly DrawingNode[]): number =>
  modelsIn(
    nodes.filter((node) => frontsIn([node]).length === 0),
    /internal-drawer|pullout/,
  );

const runners =
  /vodilice|^FDS (Classic|SLIM)|^SLIM DF|AXIS PRO|METABOX 320|^Unutarnja ladica|^Izvlačna/;

for (const kind of cutKinds.filter((each) => each !== "slidingDoors")) {
  test(`${kind}: what the picture shows can be hung, drawn out and opened, and nothing more is bought`, () => {
    for (const item of settingsOf(kind)) {
      const context = contextOf(item);
      // Drawn from a clone, so that anything written to the argument can't reach the item used in
      // the checks below.
      const { nodes } = familyOf(item)!.panels(structuredClone(item), context);
      const lines = collectProjectHardware(context).flatMap(({ hardware }) => hardware);
      const bought = (names: RegExp) =>
        lines.filter(({ name }) => names.test(name)).reduce((sum, { qty }) => sum + qty, 0);
      const { liftSystem, openingType, model = "" } = item as CabinetItem;
      // Goes into every message, so that a failure shows the exact settings that caused it.
      const what = JSON.stringify(item);

      const fronts = frontsIn(nodes);
      const doors = fronts.filter(({ movement }) => movement?.kind === "door");
      const flaps = doors.filter(
        ({ movement }) => (movement as { openAxis?: string }).openAxis === "x",
      );
      // Flaps, which turn about the x axis, are expected to have hinges only with the lift system
      // "XS"; other doors need them in any case.
      const hung = doors.filter((door) => liftSystem === "XS" || !flaps.includes(door));
      const hinges = hung.reduce((sum, { height }) => sum + hingesPerDoor(height), 0);
      expect(bought(/^BLUM CLIP top/), `hinges ${what}`).toBe(hinges);
      const lifts = lines.filter(({ name }) => /AVENTOS|HS315C|^(BLUM )?HK/.test(name));
      // Only the presence of lifts is compared, not their number.
      expect(lifts.length > 0, `lifts ${what}`).toBe(flaps.length > 0);

      // A dishwasher's front hangs on the appliance.
      const drawers = model.endsWith("DISHWASHER") ? 0 : fronts.length - doors.length;
      // A front that isn't a door counts as a drawer, with one runner article for each.
      expect(bought(runners), `runners ${what}`).toBe(drawers + bareDrawersIn(nodes));

      const handles = lines.find(({ code }) => code === reling)?.qty ?? 0;
      const pushed = bought(/^BLUM TIP-ON|Push/);
      const withHandle = fronts.filter(({ isFrame }) => !isFrame).length;
      if (openingType === "tipon") {
        // With "tipon" the match is exact and includes glass frames. Otherwise the fronts without
        // a frame set a lower bound, and items that mention GOLA anywhere in their settings are
        // left out of this check.
        expect(handles + pushed, `ways to open ${what}`).toBe(fronts.length);
      } else if (!/GOLA/i.test(what)) {
        expect(handles + pushed, `ways to open ${what}`).toBeGreaterThanOrEqual(withHandle);
      }
      // Holds for every opening type: a handle too many fails even where the check above is
      // skipped.
      expect(handles, `handles ${what}`).toBeLessThanOrEqual(withHandle);

      const legs = modelsIn(nodes, /leg|noga|50x17/);
      const stands = bought(/^(Noga|Nogica) (?!stola)/) > 0;
      // Drawn legs and bought legs must occur together; their numbers may differ.
      expect(stands, `legs ${what}`).toBe(legs > 0);

      const { hanger } = normaliseCncSettings(item as CncItem);
      // An upper unit needs its two hangers whatever the setting says; other elements need them
      // unless the setting is "none" or the model is a dishwasher.
      const hangs = isUpperUnit(item) || (hanger !== "none" && !model.endsWith("DISHWASHER"));
      expect(bought(/^LAMA nosač|^Camar 807|^Nosač gornjih/), `hangers ${what}`).toBe(
        hangs ? 2 : 0,
      );
    }
  });
}
