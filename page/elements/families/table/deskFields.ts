/*
 * Builds the desk's form, reusing the pedestal's fields with other labels and widths. The drawers
 * that the form shows are worked out from the pedestal record under the desk, with unchecked table
 * sizes, so the form also opens for a desk too small to build. That one drawer list feeds the
 * count, the front choice and the row of each drawer. Typing a front height pins it and lays the
 * drawers out again, so the stored heights are the ones that result from the layout.
 */
import { readNumber } from "../../../shell/numbers";
import { defaultDecor } from "../../../shell/project/projectRecord";
import { drawerColorField } from "../../fields/drawerFields";
import {
  choiceField,
  decorField,
  type FieldGroups,
  type FieldOption,
  type FormField,
  measureField,
  sideOptions,
  sizeRowFields,
} from "../../fields/formField";
import { handleFields, simpleLockField } from "../../fields/handleFields";
import { storedSides } from "../../sides";
import {
  customFrontsField,
  metaboxHeightFields,
  pedestalBackField,
  pedestalBaseField,
  pedestalDrawerCountField,
  pedestalDrawerRow,
  pedestalLockField,
} from "../pedestal/pedestalChoiceFields";
import { builtPedestalDrawers } from "../pedestal/pedestalLayout";
import { type BuiltDrawer, slimDrawerSystemField } from "../wardrobe/drawerStackFields";
import { uncheckedTableGeometry } from "./chipboardTableGeometry";
import type { DeskItem } from "./desk";
import { deskPedestalItem } from "./deskPedestalItem";
import {
  overhangFields,
  rearRailField,
  tableDecorField,
  topDecorField,
  topThicknessField,
} from "./tableFields";

type Field = FormField<DeskItem>;
type Drawers = readonly BuiltDrawer[];

/**
 * Takes the place of the options that `customFrontsField` brings along.
 */
const frontModes: readonly FieldOption[] = [
  ["equal", "Jednake"],
  ["custom", "Ručno"],
];

/**
 * The spreads keep the behaviour of the pedestal's fields and override just their label, options
 * or span.
 */
export function deskFields(item: DeskItem): FieldGroups<DeskItem> {
  // Worked out once, so that all fields below speak of the same drawers.
  const drawers = shownDrawers(item);
  return [
    [
      drawerSystemField(item),
      ...sizeRowFields(item),
      topThicknessField(item, "Debljina TOP-a (mm)"),
      ...overhangFields(item),
      rearRailField(item),
    ],
    [
      choiceField(
        item,
        "eDeskPedestalSide",
        "Strana ladičara",
        "deskPedestalSide",
        sideOptions(storedSides(item)),
        "left",
      ),
      measureField(
        item,
        "eDeskPedestalWidth",
        "Širina ladičara (mm)",
        "deskPedestalWidth",
        450,
        [300, 700, 1],
      ),
      measureField(
        item,
        "eDeskPedestalDepth",
        "Dubina ladičara (mm)",
        "deskPedestalDepth",
        500,
        [350, 800, 1],
      ),
      pedestalBackField(item),
      legHeightField(item),
      { ...pedestalBaseField(item), label: "Postolje ladičara" },
      { ...pedestalDrawerCountField(item, drawers), span: 3 },
      { ...pedestalLockField(item), span: 9 },
      {
        ...customFrontsField(item, drawers),
        label: "Visine fronti",
        options: frontModes,
        span: 12,
      },
      ...metaboxHeightFields(item, drawers),
      ...drawers.flatMap((_, index) => drawerRow(item, drawers, index)),
    ],
    [
      tableDecorField(item, "Materijal korpusa"),
      decorField(item, "eFrontMaterial", "Materijal fronti", "frontMaterial", defaultDecor),
      topDecorField(item),
    ],
    [...handleFields(item), simpleLockField(item)],
    drawerColorField({ ...item, drawerColor: item.drawerColor || "white" }),
  ];
}

/** Throws when the pinned fronts don't fit. */
const drawersOf = (item: DeskItem) =>
  builtPedestalDrawers(deskPedestalItem(item, uncheckedTableGeometry(item)));

/** The form must open also for a stored desk whose pinned fronts don't fit, so that they can be corrected. */
export function shownDrawers(item: DeskItem): Drawers {
  // The pinned fronts are tried first, as they are what the user asked for.
  try {
    return drawersOf(item);
  } catch {
    // Switches the pinning off in a temporary copy; the stored item keeps its pins, ready to be
    // corrected. An error from this second attempt is not caught.
    return drawersOf({ ...item, pedestalCustomFronts: false });
  }
}

/**
 * With a central lock the drawer system is not open to choice, so a disabled text takes the place
 * of the selection. With other locks the usual field appears.
 */
function drawerSystemField(item: DeskItem): Field {
  if (item.pedestalLock !== "central") return slimDrawerSystemField(item);
  return {
    id: "eDeskMetaboxSystem",
    label: "Sustav ladica",
    kind: "text",
    value: "BLUM METABOX (centralno zaključavanje)",
    disabled: true,
    span: 12,
  };
}

/**
 * Not live, and a change is followed by the step in `after`.
 */
function legHeightField(item: DeskItem): Field {
  return measureField(
    item,
    "eLegHeight",
    "Visina nogica/cokla (mm)",
    "legHeight",
    80,
    [0, 200, 1],
    {
      live: false,
      // Runs on the changed copy. An entered 0 becomes 80, the same height that `deskPedestalItem`
      // falls back to, so form and built desk agree.
      after(copy) {
        // A pedestal is never built without a base, so the field shows the height that 0 gives.
        copy.legHeight ||= 80;
        // A selection of supports made before the height was changed must not outlive it.
        delete copy.supportSelection;
      },
    },
  );
}

/** A typed front is pinned at that size, and the others share what is left. */
function drawerRow(item: DeskItem, drawers: Drawers, index: number): Field[] {
  // The pedestal's own row supplies both fields. The depth is used as it is, while the front gets
  // a new label, is opened for typing and has its `change` replaced.
  const [front, depth] = pedestalDrawerRow(item, drawers, index);
  const frontsOf = (layout: Drawers) => layout.map((drawer) => drawer.front);
  const pinning: Field = {
    ...front,
    label: `Visina fronte ${index + 1}`,
    disabled: false,
    // The order matters: the switch, the pins and the typed height must be in `copy` before the
    // last line lays it out. With three drawers and no earlier pins, typing into the second gives
    // the pins false, true, false.
    change(copy, text) {
      const pins = copy.pedestalFixedFronts;
      copy.pedestalCustomFronts = true;
      copy.pedestalFixedFronts = drawers.map((_, k) => k === index || pins?.[k] === true);
      // Starts from the heights shown in the form, so fronts that were equal until now enter the
      // layout at their visible size. `with` returns a new array and leaves the list of shown
      // heights alone.
      copy.wardrobeDrawerFronts = frontsOf(drawers).with(index, readNumber(text));
      // Replaces the raw heights with those of the finished layout. `drawersOf` is called rather
      // than `shownDrawers`, so pins that don't fit throw here and don't quietly turn into equal
      // fronts.
      copy.wardrobeDrawerFronts = frontsOf(drawersOf(copy));
    },
  };
  return [pinning, depth];
}
