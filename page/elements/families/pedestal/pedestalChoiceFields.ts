/*
 * Makes the form fields for the drawers, back, base and lock, generic over the item so that a desk
 * can use them as well. Each field shows a value from the item and writes its change to a copy.
 * Where one choice affects other settings, the same change also updates those, so the copy is
 * consistent when the layout is next built. The drawers passed in are the built ones, and their
 * sizes replace stored lists that may be missing or out of date.
 */
import { clamp } from "../../../shell/arithmetic";
import type { ProjectItem } from "../../../shell/project/projectRecord";
import { nearestLegHeight } from "../../fields/cabinetFields";
import { choiceField, type FieldOption, type FormField } from "../../fields/formField";
import { metaboxHeights, metaboxHeightTypeOf } from "../../units/drawers/metabox";
import {
  type BuiltDrawer,
  drawerCountField,
  drawerDepthField,
  drawerFrontField,
} from "../wardrobe/drawerStackFields";
import { fullBackField } from "../wardrobe/fullBackField";
import type { PedestalChoice } from "./pedestalItem";

/** The fields that a desk shares with the pedestal. `drawers` is the pedestal's present layout. */

type ChoiceItem = ProjectItem & PedestalChoice;
type Drawers = readonly BuiltDrawer[];

/**
 * Serves both as the list of choices and as the test for a valid caster height. 65 must stay in
 * it, being the fallback.
 */
export const casterHeights: readonly number[] = [45, 65, 70, 74];

export function pedestalDrawerCountField<Item extends ChoiceItem>(
  item: Item,
  drawers: Drawers,
): FormField<Item> {
  // Both lists are rebuilt to the new count: extra entries drop off, and missing or zero ones get
  // a front of 100 and a depth of 450. Stored fronts are also held between 80 and 500, so [60,
  // 200] with a count of 3 becomes [80, 200, 100].
  return drawerCountField(item, drawers, 6, (copy) => {
    const {
      drawerCount: length = 0,
      wardrobeDrawerFronts: fronts,
      wardrobeDrawerDepths: depths,
    } = copy;
    copy.wardrobeDrawerFronts = Array.from({ length }, (_, k) =>
      clamp(fronts?.[k] || 100, 80, 500),
    );
    copy.wardrobeDrawerDepths = Array.from({ length }, (_, k) => depths?.[k] || 450);
  });
}

export function pedestalBackField<Item extends ChoiceItem>(
  item: Item,
  label = "Leđa ladičara",
): FormField<Item> {
  return fullBackField(item, "ePedestalFullBack", label, "pedestalFullBack");
}

export function pedestalBaseField<Item extends ChoiceItem>(
  item: Item,
  { offersCasters = false } = {},
): FormField<Item> {
  const bases: FieldOption[] = [
    ["legs", "Nogice"],
    ["plinth", "Cokl"],
  ];
  if (offersCasters) bases.push(["casters", "Kotači"]);
  return choiceField(item, "ePedestalBase", "Postolje", "pedestalBase", bases, "legs", {
    after(copy) {
      const { pedestalBase, legHeight = 0 } = copy;
      // The support chosen for the former base no longer applies. Legs take the nearest leg
      // height, a plinth keeps any height but 0, and casters accept only a listed one: 100 becomes
      // 65, while 70 stays.
      delete copy.supportSelection;
      if (pedestalBase === "legs") copy.legHeight = nearestLegHeight(legHeight || 80);
      else if (pedestalBase === "plinth") copy.legHeight = legHeight || 80;
      else if (!casterHeights.includes(legHeight)) copy.legHeight = 65;
    },
  });
}

export function pedestalLockField<Item extends ChoiceItem>(item: Item): FormField<Item> {
  const locks: FieldOption[] = [
    ["none", "Bez brave"],
    ["top", "Samo gornja ladica"],
    ["central", "Centralno zaključavanje"],
  ];
  return choiceField(item, "ePedestalLock", "Zaključavanje", "pedestalLock", locks, "none", {
    span: 12,
  });
}

export function customFrontsField<Item extends ChoiceItem>(
  item: Item,
  drawers: Drawers,
): FormField<Item> {
  return {
    id: "ePedestalCustomFronts",
    label: "Visine fronti ladica",
    kind: "choice",
    value: item.pedestalCustomFronts ? "custom" : "equal",
    options: [
      ["equal", "Jednake visine"],
      ["custom", "Ručno podešavanje"],
    ],
    change(copy, text) {
      copy.pedestalCustomFronts = text === "custom";
      // The marks for fixed sizes belong to the former fronts, so they are cleared in both
      // directions. Manual mode then starts from the built heights, which keeps the drawers as
      // they were until one is edited.
      if (copy.pedestalFixedFronts) copy.pedestalFixedFronts = [];
      if (copy.pedestalCustomFronts) copy.wardrobeDrawerFronts = drawers.map(({ front }) => front);
    },
  };
}

/** The high METABOX sides are made from 350 mm on. */
const leastDrawerDepth = ({ metaboxHeightType }: PedestalChoice) =>
  metaboxHeightType === "K" || metaboxHeightType === "H" ? 350 : 0;

/** None without a central lock. */
export function metaboxHeightFields<Item extends ChoiceItem>(
  item: Item,
  drawers: Drawers,
): FormField<Item>[] {
  if (item.pedestalLock !== "central") return [];
  const options = Object.entries(metaboxHeights).map(
    ([type, height]): FieldOption => [type, `${type} – ${height} mm`],
  );
  // This reads the newly chosen type from the copy, so K or H raises a built depth of 300 to 350
  // and leaves 450 alone. The other types have a minimum of 0 and change no depth.
  const after = (copy: Item) => {
    copy.wardrobeDrawerDepths = drawers.map(({ depth }) => Math.max(leastDrawerDepth(copy), depth));
  };
  // The field shows the type that metaboxHeightTypeOf settles on, even when the item stores none.
  const shown = { ...item, metaboxHeightType: metaboxHeightTypeOf(item) };
  const label = "Visina METABOX stranice";
  return [
    choiceField<Item>(shown, "eMetaboxHeight", label, "metaboxHeightType", options, "M", {
      span: 12,
      after,
    }),
  ];
}

/** The front and the depth of one drawer. */
export function pedestalDrawerRow<Item extends ChoiceItem>(
  item: Item,
  drawers: Drawers,
  index: number,
): [front: FormField<Item>, depth: FormField<Item>] {
  // A typed front counts only in manual mode, so the input is disabled otherwise. The override
  // must follow the spread to win.
  return [
    { ...drawerFrontField(drawers, index), disabled: !item.pedestalCustomFronts },
    drawerDepthField(drawers, index, leastDrawerDepth(item)),
  ];
}
