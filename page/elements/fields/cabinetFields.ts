/*
 * Builds the grouped form fields of a cabinet from the item's present state. A unit's own fields
 * go to `cabinetForm`, which sets the fields for construction, decors, accessory, side panel, LED
 * and handles around them. Building a field writes nothing: a value is stored only when its
 * `change` runs on a copy of the item. An `after` hook then works on that same copy, to adjust
 * values that depend on the new one or to throw and so reject it. Builders of optional parts
 * return an empty list when the item lacks the part, so their results can be spread into a group
 * unchecked.
 */
import { formatNumber } from "../../shell/numbers";
import { type CabinetItem, type DbsSide, defaultDecor } from "../../shell/project/projectRecord";
import { type SidePair, storedFrontSides, storedPanelSides, storedSides } from "../sides";
import { isRoomCorner } from "../units/cornerUnits";
import { corpusBDimensions, supportsCorpusB } from "../units/corpusB";
import {
  dbsPanelDepthSpan,
  dbsThicknessOf,
  noCornerDbs,
  setDbsSide,
} from "../units/decorativeSidePanels";
import { isUpperUnit } from "../units/upperUnits";
import {
  choiceField,
  countField,
  decorField,
  type FieldGroups,
  type FieldOption,
  type FormField,
  measureField,
  sideOptions,
  sizeField,
} from "./formField";
import { handleFields } from "./handleFields";

/** The form fields of cabinets, common and optional, in the form's order. */

type Fields = FormField<CabinetItem>[];

/** The form of a cabinet around its family's own fields. */
export function cabinetForm(
  item: CabinetItem,
  {
    sizes = sizeRow(item),
    fronts = [],
    interior = [],
    sidePanel = [],
    lock = [],
    drawerColor = [],
  }: Partial<
    Record<"sizes" | "fronts" | "interior" | "sidePanel" | "lock" | "drawerColor", Fields>
  > = {},
): FieldGroups<CabinetItem> {
  // An empty group keeps its place, so there are six groups in this order whatever the caller
  // passes.
  return [
    [...constructionFields(item), ...sizes],
    [...decorFields(item), ...fronts],
    interior,
    [...accessoryFields(item), ...dbsFields(item), ...sidePanel, ...ledFields(item)],
    [...handleFields(item), ...lock],
    drawerColor,
  ];
}

function constructionFields(item: CabinetItem): Fields {
  // Without support for B there is nothing to choose, so the group starts with the sizes.
  if (!supportsCorpusB(item.model)) return [];
  const options: FieldOption[] = [
    ["A", "A · pod i strop između stranica"],
    ["B", "B · pod i puni strop preko stranica"],
  ];
  return [
    choiceField(
      item,
      "eCorpusConstruction",
      "Konstrukcija korpusa",
      "corpusConstruction",
      options,
      "A",
      {
        span: 12,
        // Runs after the choice was written, so `corpusConstruction` is already the new value.
        after({ corpusConstruction, width, height, depth, partOverrides }) {
          // One overridden part is enough to block a change in either direction; a missing
          // `partOverrides` counts as none.
          if (Object.keys(partOverrides ?? {}).length > 0) {
            throw new Error(
              "Konstrukciju možeš promijeniti na elementu bez ručnih FX izmjena dijelova.",
            );
          }
          // The result is unused: an error thrown here rejects B for the present sizes.
          if (corpusConstruction === "B") corpusBDimensions(width, height, depth);
        },
      },
    ),
  ];
}

/**
 * Keep these ascending: `nearestLegHeight` sorts a copy with a stable sort, so of two equally near
 * heights the lower wins. For 90, both 80 and 100 are 10 away and the result is 80.
 */
const legHeights = [65, 80, 100, 120, 150];

/** Casters and plinths have heights in which no leg is made. */
export const nearestLegHeight = (height: number): number =>
  legHeights.toSorted((a, b) => Math.abs(a - height) - Math.abs(b - height))[0];

/** Width, height, depth, and what the element stands on or how high it hangs. */
function sizeRow(item: CabinetItem): Fields {
  // Three sizes of span 4 fill the twelve columns, so the elevation takes a full row below them.
  if (isUpperUnit(item)) {
    return [
      ...bodySizes(item, 4),
      measureField(
        item,
        "eElevation",
        "Visina od poda do donjeg ruba",
        "elevation",
        1400,
        [0, 10000],
        { isSize: true, span: 12 },
      ),
    ];
  }
  // Here the sizes have span 3, which leaves three columns for the legs in the same row.
  return [...bodySizes(item, 3), legField(item)];
}

/**
 * Only the width has an `after` hook, since the number of doors depends on it alone.
 */
export function bodySizes(item: CabinetItem, span: 3 | 4): Fields {
  return [
    sizeField(item, "eWidth", "Širina", "width", { span, after: giveWideUnitTwoDoors }),
    sizeField(item, "eHeight", "Visina", "height", { span }),
    sizeField(item, "eDepth", "Dubina", "depth", { span }),
  ];
}

/** One door over 600 mm hangs too heavily. Base units with doors leave the choice to the joiner. */
function giveWideUnitTwoDoors(item: CabinetItem): void {
  // `width` is the newly typed one, because the hook runs after the write. A missing model becomes
  // "" and matches none of the door models.
  const { model = "", width, accessory } = item;
  const hasDoors =
    ["SINK", "GOLA_DOOR", "GOLA_SINK"].includes(model) ||
    // Its part list always takes one door.
    (model.startsWith("WARDROBE") && model !== "WARDROBE_DRAWER_DOOR");
  // The limit itself still allows one door: 600 changes nothing, 601 sets two. Making the unit
  // narrower again doesn't bring the count back to one.
  if (hasDoors && width > 600 && accessory !== "basket" && accessory !== "column") {
    item.doorCount = 2;
  }
}

export function legField(item: CabinetItem, label = "Noge"): FormField<CabinetItem> {
  // The option values are numbers, which makes `choiceField` store the height as a number. A
  // stored height outside the list, such as 110, is added to the options and stays selected.
  const options = legHeights.map((height): FieldOption => [height, String(height)]);
  return choiceField(item, "eLeg", label, "legHeight", options, 100, {
    span: 3,
    // Chosen articles have a height of their own.
    after: (copy) => delete copy.supportSelection,
  });
}

function decorFields(item: CabinetItem): Fields {
  return [
    decorField(item, "eCorpusMaterial", "Materijal korpusa", "corpusMaterial", defaultDecor),
    decorField(item, "eFrontMaterial", "Materijal fronte", "frontMaterial", defaultDecor),
    choiceField(
      item,
      "eFrontGrain",
      "Smjer goda fronte",
      "frontGrain",
      [
        ["vertical", "Okomito"],
        ["horizontal", "Vodoravno"],
      ],
      "vertical",
    ),
  ];
}

/** Doors that the user can count, and the shelves behind them. */
export function doorFields(item: CabinetItem, shelves: number, mostShelves = 20): Fields {
  // With two doors the opening side stays visible but can't be changed. The test against the
  // number 2 works because the options are numeric and are therefore stored as numbers. `shelves`
  // is shown only while the item has no count of its own; a stored 0 stays 0.
  return [
    choiceField(
      item,
      "eDoorCount",
      "Broj vrata",
      "doorCount",
      [
        [1, "1 vrata"],
        [2, "2 vrata"],
      ],
      1,
    ),
    { ...openingField(item), disabled: item.doorCount === 2 },
    frontStyleField(item),
    countField(item, "eShelfCount", "Broj pomičnih polica", "shelfCount", shelves, mostShelves),
  ];
}

/** The side on which the door hangs. */
export function openingField(item: CabinetItem, label = "Otvaranje"): FormField<CabinetItem> {
  // The values behind the two labels come from `storedFrontSides`, so don't assume that "Lijevo"
  // stores "left". The fallback is a stored value, not a label.
  const sides = sideOptions(storedFrontSides(item));
  return choiceField(item, "eOpening", label, "opening", sides, "left");
}

export function frontStyleField(item: CabinetItem): FormField<CabinetItem> {
  return choiceField(
    item,
    "eFrontStyle",
    "Vrsta fronte",
    "frontStyle",
    [
      ["solid", "Klasična fronta"],
      ["alu", "ALU ram"],
      ["none", "Bez vrata"],
    ],
    "solid",
  );
}

export function openingTypeField(item: CabinetItem): FormField<CabinetItem> {
  // Has the same label as `openingField` but another id and key, so the two don't overwrite each
  // other.
  return choiceField(
    item,
    "eOpeningType",
    "Otvaranje",
    "openingType",
    [
      ["handle", "Ručkica"],
      ["tipon", "TIP-ON"],
    ],
    "handle",
  );
}

/** Of wall units. */
export function shelfTypeField(item: CabinetItem): FormField<CabinetItem> {
  return choiceField(
    item,
    "eShelfType",
    "Materijal pomičnih polica",
    "shelfType",
    [
      ["corpus", "Iveral 18 mm"],
      ["glass", "Staklo 6 mm"],
    ],
    "corpus",
  );
}

/**
 * An accessory without an entry here is shown by its stored value.
 */
const accessoryNames: Readonly<Record<string, string>> = {
  basket: "Izvlačna košara",
  column: "Izvlačna kolona",
  rod: "Garderobni štap",
  lift: "Garderobni lift",
};

function accessoryFields({ accessory = "none" }: CabinetItem): Fields {
  if (accessory === "none") return [];
  return [
    {
      id: "eAccessory",
      label: "Dodatna oprema",
      kind: "note",
      value: accessoryNames[accessory] ?? accessory,
      span: 9,
    },
    removeButton("removeAccessory", (copy) => {
      // The next build of the form then finds "none" and leaves out both the note and this button.
      copy.accessory = "none";
    }),
  ];
}

const bodySides = (sides: SidePair): FieldOption[] => [
  ...sideOptions(sides, "Lijevi bok", "Desni bok"),
  ["both", "Oba boka"],
];

/** The decorative side panel. */
function dbsFields(item: CabinetItem): Fields {
  const { dbsSide = "none", model = "" } = item;
  if (dbsSide === "none") return [];
  const remove = removeButton("removeDbs", (copy) => setDbsSide(copy, "none"));
  // A panel stored on such a unit can't be edited here, only removed; the note takes the place of
  // the side list.
  if (isRoomCorner(item)) {
    return [{ id: "eDbsSide", label: "DBS", kind: "note", value: noCornerDbs, span: 9 }, remove];
  }
  const sides = bodySides(storedPanelSides(item));
  // Each anchor belongs to its own alternative: "UPPER" counts anywhere in the name, the other two
  // only at its start. A missing model matches nothing and so gets the width field.
  const hasDepthOfItsOwn = !/^WARDROBE|UPPER|^KOMODA_/.test(model);
  // The width field shows the depth computed by `dbsPanelDepthSpan`, not the stored `dbsWidth`,
  // though a typed value is written to `dbsWidth`.
  return [
    {
      ...choiceField(item, "eDbsSide", "DBS", "dbsSide", sides, dbsSide),
      span: 9,
      // Must follow the spread to replace the plain write of `choiceField`; a new side then goes
      // through `setDbsSide`, as removal does.
      change: (copy, side) => setDbsSide(copy, side as DbsSide),
    },
    remove,
    measureField(
      item,
      "eDbsThickness",
      "Debljina DBS-a (mm)",
      "dbsThickness",
      dbsThicknessOf(item),
      [1, 100, 1],
    ),
    ...(hasDepthOfItsOwn
      ? [
          sizeField(item, "eDbsWidth", "Širina DBS-a", "dbsWidth", {
            value: formatNumber(dbsPanelDepthSpan(item).panelDepth),
          }),
        ]
      : []),
  ];
}

/** Lights along the sides, as older projects have them. */
function ledFields(item: CabinetItem): Fields {
  // The fields appear only while a side is stored, so after removal they offer no way to add the
  // lights again.
  const { ledSide = "none" } = item;
  if (ledSide === "none") return [];
  const sides = bodySides(storedSides(item));
  return [
    choiceField(item, "eLedSide", "LED rasvjeta u boku", "ledSide", sides, ledSide, {
      span: 9,
    }),
    removeButton("removeLed", (copy) => {
      copy.ledSide = "none";
    }),
  ];
}

function removeButton(id: string, remove: (copy: CabinetItem) => void): FormField<CabinetItem> {
  // Span 3 completes the row of the span 9 field that comes before the button.
  return { id, label: "Ukloni", kind: "button", value: "", span: 3, change: remove };
}
