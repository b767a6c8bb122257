/*
 * Builds the bed's form and decides which changes it accepts. Each field is made from the current
 * item, while its callback works on a changed copy. A callback first adjusts the values that
 * depend on the new one, then runs the shared check, which lays the bed out again and throws if
 * something chosen no longer fits. Fields for legs and for the drawer appear once that part is
 * chosen.
 */
import { clamp } from "../../../shell/arithmetic";
import { formatNumber, readNumber } from "../../../shell/numbers";
import { defaultDecor } from "../../../shell/project/projectRecord";
import {
  boundedField,
  checkField,
  choiceField,
  decorField,
  type FieldGroups,
  type FieldOption,
  type FormField,
  sideOptions,
} from "../../fields/formField";
import { storedSides } from "../../sides";
import { bedDrawerDepthLimits, bedDrawerLayout } from "./bedDrawerLayout";
import { bedFrameLayout, bedFrameRefusal } from "./bedFrameLayout";
import { type BedItem, bedSizes, hasBedSlatSupport, wantsBedDrawer } from "./bedItem";
import { bedSlatSupports } from "./bedSlatSupports";

type Fields = FormField<BedItem>[];

export const bedSizeBounds = [1, 10000] as const;

/**
 * The layout reads anything other than 2 as 1 mm, in line with the default of this choice.
 */
export const bedTapes: readonly FieldOption[] = [
  [1, "ABS 1 mm"],
  [2, "ABS 2 mm"],
];

export function bedFields(item: BedItem): FieldGroups<BedItem> {
  return [
    sizeFields(item),
    [
      decorField(item, "eCorpusMaterial", "Materijal kreveta", "corpusMaterial", defaultDecor),
      choiceField(item, "eBedEdge", "Kantiranje svih rubova", "bedEdgeThickness", bedTapes, 1),
    ],
    [...legFields(item), slatSupportField(item)],
    drawerFields(item),
  ];
}

/**
 * Each key words the failure of one part. A missing key falls back to a general text, so a field
 * names the failures its own change is likely to cause.
 */
interface Refusals {
  frame?: string;
  drawer?: string;
  supports?: string;
}

/** Throws when the frame, a chosen drawer or chosen slat supports don't fit, in the field's own words. */
function checkBed(item: BedItem, refusals: Refusals = {}): void {
  const frame = bedFrameLayout(item);
  if (!frame) throw new Error(refusals.frame ?? bedFrameRefusal);
  // The layout returns null both for no drawer and for one that doesn't fit, so the wish is tested
  // first. The supports below work the same way with an empty list.
  if (wantsBedDrawer(item) && !bedDrawerLayout(item, frame)) {
    throw new Error(
      refusals.drawer ?? "Ova mjera ne ostavlja dovoljno prostora za postojeću ladicu.",
    );
  }
  if (hasBedSlatSupport(item) && bedSlatSupports(item, frame).length === 0) {
    throw new Error(
      refusals.supports ?? "Nosači podnice moraju stati na unutarnju plohu stranice.",
    );
  }
}

/** Only the choice of either is refused: older beds may have both. */
function refuseRunnersOnLegs(item: BedItem): void {
  // The layout would still draw this combination, so checkBed doesn't catch it and the fields that
  // can create it call this themselves.
  if (item.bedLegs && wantsBedDrawer(item) && item.bedDrawerMount === "runners") {
    throw new Error(
      "Vodilice ladice drže se za uznožje, a ono na krevetu s nogama ne doseže ladicu. Odaberi fiksne kotačiće ili krevet bez nogu.",
    );
  }
}

function sizeFields(item: BedItem): Fields {
  // On legs, the footboard is as high as the sides.
  const sizes = bedSizes.filter(([key]) => key !== "footboardHeight" || !item.bedLegs);
  return sizes.map(([key, label]) => {
    const field = boundedField(item, `bed-${key}`, label, key, item[key], bedSizeBounds);
    return {
      ...field,
      change(copy, text, context) {
        // Has to be read before the field writes its value. Raising the sides from 200 to 250 then
        // lifts a footboard of 400 to 450; for the other sizes the difference is 0.
        const sideBefore = copy.bedSideHeight;
        field.change?.(copy, text, context);
        // The opening under the sides keeps its height.
        copy.footboardHeight += copy.bedSideHeight - sideBefore;
        checkBed(copy);
      },
    };
  });
}

const legColors: readonly FieldOption[] = [
  ["white", "Bijela"],
  ["black", "Crna"],
  ["silver", "Srebrna"],
];

function legFields(item: BedItem): Fields {
  const { headboardHeight, footboardHeight, bedSideHeight } = item;
  // Until a leg height is stored, the legs fill the present opening, so a footboard level with the
  // sides leaves them no room and is refused.
  const legs = checkField(item, "eBedLegs", "Noge kreveta", "bedLegs", {
    after(copy) {
      refuseRunnersOnLegs(copy);
      checkBed(copy, { frame: "Ispod stranica mora ostati prostora za noge kreveta." });
    },
  });
  if (!item.bedLegs) return [legs];
  const refusal = "Visina noge mora odgovarati korpusu i odabranim dijelovima kreveta.";
  // At the upper bound the foot end is level with the headboard: 800 - 200 = 600. The inner
  // maximum keeps the range valid when the sides are as high as the headboard.
  const bounds = [1, Math.max(1, headboardHeight - bedSideHeight)] as const;
  return [
    legs,
    boundedField(
      item,
      "eBedLegHeight",
      "Visina noge (mm)",
      "bedLegHeight",
      footboardHeight - bedSideHeight,
      bounds,
      {
        after: (copy) => checkBed(copy, { frame: refusal, drawer: refusal, supports: refusal }),
      },
    ),
    choiceField(item, "eBedLegColor", "Boja nogu", "bedLegColor", legColors, "silver"),
  ];
}

function slatSupportField(item: BedItem): FormField<BedItem> {
  // Older beds store an axis instead of the flag, so the box gets the resolved answer; otherwise
  // it would look unticked on a bed that has supports.
  const shown: BedItem = { ...item, bedSlatSupport: hasBedSlatSupport(item) };
  return checkField(shown, "eBedSlatSupport", "Nosači podnice", "bedSlatSupport", {
    after(copy) {
      // A leftover axis counts as a yes whenever the flag is undefined, so both old fields go as
      // soon as the box is used, in either direction.
      delete copy.bedSlatSupportAxis;
      delete copy.bedSlatSupportTop;
      if (!copy.bedSlatSupport) return;
      // A mattress over 1200 brings in the central beam, which can cut into an existing drawer: at
      // 1400 a depth of 700 exceeds the new maximum of 660.
      checkBed(copy, {
        drawer: "Smanji dubinu ladice kako bi stala uz srednji nosač podnice.",
        supports: "Nema dovoljno prostora za nosače podnice na stranicama kreveta.",
      });
    },
  });
}

const drawerMounts: readonly FieldOption[] = [
  ["casters", "Fiksni kotačići"],
  ["runners", "HB Comfort · vodilice 600 mm"],
];

function drawerFields(item: BedItem): Fields {
  const sides: FieldOption[] = [
    ["none", "Bez ladice"],
    ...sideOptions(storedSides(item), "Lijevi bok", "Desni bok"),
  ];
  const side = choiceField(
    item,
    "eBedDrawerSide",
    "Ladica ispod kreveta",
    "bedDrawerSide",
    sides,
    "none",
    {
      span: 12,
      after(copy) {
        if (!wantsBedDrawer(copy)) return;
        // The bed may have changed since it last had a drawer, whose other fields are hidden until it fits.
        if (copy.bedLegs && !wantsBedDrawer(item)) copy.bedDrawerMount = "casters";
        // An undefined depth stays undefined and goes on following the preferred one.
        if (copy.bedDrawerDepth !== undefined) fitDrawerDepth(copy);
        checkBed(copy, { drawer: "Otvor ispod stranice premalen je za ladicu." });
      },
    },
  );
  if (!wantsBedDrawer(item)) return [side];
  return [
    side,
    choiceField(
      item,
      "eBedDrawerMount",
      "Izvlačenje ladice",
      "bedDrawerMount",
      drawerMounts,
      "casters",
      {
        span: 12,
        // The depth is fitted before the check because the mounts have different limits: 450 on
        // casters becomes 600 on runners, and would be refused without this.
        after(copy) {
          refuseRunnersOnLegs(copy);
          fitDrawerDepth(copy);
          checkBed(copy, { drawer: "Za odabrani okov nema dovoljno prostora ispod kreveta." });
        },
      },
    ),
    drawerDepthField(item),
  ];
}

/**
 * Also stores the preferred depth when there was none. If the limits leave no room at all, the
 * result still fails checkBed.
 */
function fitDrawerDepth(item: BedItem): void {
  const { minimum, maximum, preferred } = bedDrawerDepthLimits(item);
  item.bedDrawerDepth = clamp(item.bedDrawerDepth ?? preferred, minimum, maximum);
}

function drawerDepthField(item: BedItem): FormField<BedItem> {
  const { minimum, maximum, preferred } = bedDrawerDepthLimits(item);
  return {
    id: "eBedDrawerDepth",
    label: "Dubina ladice (mm)",
    kind: "number",
    value: formatNumber(item.bedDrawerDepth ?? preferred),
    ...{ min: minimum, max: maximum, step: 1 },
    // A typed depth is refused rather than clamped. The limits in the message don't depend on the
    // depth itself, so those of the old item still hold.
    change(copy, text) {
      copy.bedDrawerDepth = readNumber(text);
      checkBed(copy, {
        drawer: `Unesi dubinu ladice od ${minimum} do ${formatNumber(maximum)} mm.`,
      });
    },
  };
}
