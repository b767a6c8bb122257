/*
 * Makes the form fields for a drawer stack's system, count, front heights and depths. Count,
 * height and depth are shown as built, while a change is written to the copy of the item that it
 * is given. A new height or depth stores a whole list with one entry per built drawer, so the
 * other drawers keep theirs.
 */
import { isAxisProSystem } from "../../../hardware/catalogs/axisProArticles";
import { oneDecimal } from "../../../shell/arithmetic";
import { formatNumber } from "../../../shell/numbers";
import type { ProjectItem } from "../../../shell/project/projectRecord";
import { choiceField, type FieldOption, type FormField, readSize } from "../../fields/formField";
import type { DrawerFrontSpec } from "../../units/drawers/drawerLayout";
import type { DrawerStackChoice } from "./wardrobeItem";

/** Fields for the drawers of wardrobes, pedestals and desks. `drawers` is the item's present layout. */

type StackItem = ProjectItem & DrawerStackChoice;
type Drawers = readonly BuiltDrawer[];

export interface BuiltDrawer extends DrawerFrontSpec {
  /** Of its runner, which in a shallow carcass is shorter than the chosen depth. */
  length: number;
}

export function slimDrawerSystemField<Item extends StackItem>(item: Item): FormField<Item> {
  const options: FieldOption[] = [
    ["fds-slim", "FDS Slim"],
    ["axis-pro", "GTV AXIS PRO"],
    ["axis-pro-tipon", "GTV AXIS PRO Push to Open"],
  ];
  // A system that isn't AXIS PRO is blanked in a copy, so the item itself keeps its stored value.
  const shown = isAxisProSystem(item.drawerSystem) ? item : { ...item, drawerSystem: undefined };
  return choiceField<Item>(
    shown,
    "eSlimDrawerSystem",
    "Sustav ladica",
    "drawerSystem",
    options,
    "fds-slim",
    { span: 12 },
  );
}

/** It shows how many drawers fit, which may be fewer than were chosen. */
export function drawerCountField<Item extends StackItem>(
  item: Item,
  drawers: Drawers,
  max: number,
  after?: (copy: Item) => void,
): FormField<Item> {
  const options = Array.from({ length: max }, (_, k): FieldOption => [k + 1, String(k + 1)]);
  const shown = { ...item, drawerCount: drawers.length };
  return choiceField<Item>(
    shown,
    "eWardrobeDrawerCount",
    "Broj ladica",
    "drawerCount",
    options,
    0,
    { after },
  );
}

export function drawerFrontField<Item extends StackItem>(
  drawers: Drawers,
  index: number,
): FormField<Item> {
  return {
    id: `eWdFront${index}`,
    label: `Visina fronte ladice ${index + 1}`,
    kind: "number",
    value: formatNumber(oneDecimal(drawers[index].front)),
    min: 80,
    max: 500,
    step: 1,
    change(copy, text) {
      // Stored heights come first and built ones fill the gaps: with [180, 180] stored and three
      // drawers, the third starts from its built height. Stored heights beyond the last built
      // drawer are dropped.
      const fronts = drawers.map(({ front }, k) => copy.wardrobeDrawerFronts?.[k] ?? front);
      copy.wardrobeDrawerFronts = fronts.with(index, readSize(text));
    },
  };
}

export function drawerDepthField<Item extends StackItem>(
  drawers: Drawers,
  index: number,
  leastDepth = 0,
): FormField<Item> {
  return {
    id: `eWdDepth${index}`,
    label: `Dubina ladice ${index + 1}`,
    kind: "number",
    value: formatNumber(drawers[index].length),
    min: 300,
    max: 550,
    step: 50,
    change(copy, text) {
      // The chosen depths, not the runner lengths that the field shows. In a 500 deep wardrobe a
      // drawer chosen as 550 shows 450, yet keeps 550 when its neighbour changes.
      const depths = drawers.map(({ depth }) => depth);
      // A least depth of 350 turns an entry of 300 into 350.
      copy.wardrobeDrawerDepths = depths.with(index, Math.max(leastDepth, readSize(text)));
    },
  };
}
