/*
 * Defines the vanity table as an element family: its stored fields, starting values, form, drawing
 * and part list. Drawing and part list both go through `vanityLayout`, which works out the table's
 * geometry first, then the drawer's plan, then the boards. A drawer that doesn't fit throws there,
 * so neither is made for it. The least drawer height and depth are applied in the form as well as
 * in the plan, so the form can show and store sizes that can be built.
 */
import type { Grain, HandleChoice } from "../../../shell/project/projectRecord";
import { type FieldChecks, is } from "../../../shell/valueChecks";
import type { ElementFamily } from "../../elementFamily";
import { drawerColorField } from "../../fields/drawerFields";
import {
  decorField,
  type FieldGroups,
  type FormField,
  measureField,
  sizeRowFields,
} from "../../fields/formField";
import { handleFields } from "../../fields/handleFields";
import { drawLayout } from "../../listedBoards";
import { storedHandle } from "../../storedFields";
import { chipboardTableGeometry, storedTable, type TableFields } from "./chipboardTableGeometry";
import {
  newTable,
  projectTableDecors,
  rearRail,
  tableLeg,
  tablePartList,
  tableTop,
  tableTraits,
} from "./tableBoards";
import {
  legThicknessField,
  overhangFields,
  rearRailField,
  tableDecorField,
  topDecorField,
  topThicknessField,
} from "./tableFields";
import {
  minVanityDrawerDepth,
  minVanityDrawerHeight,
  planVanityDrawer,
  vanityDrawerHardware,
  vanityDrawerLayout,
  vanityFrontDecor,
} from "./vanityDrawer";

/** A dressing table, with or without one drawer under its top. */
export interface VanityTableItem extends TableFields, HandleChoice {
  type: "vanityTable";
  /**
   * Decor of the drawer's front; `vanityFrontDecor` supplies one when this is empty.
   */
  frontMaterial?: string;
  frontGrain?: Grain;
  vanityDrawer?: boolean;
  /**
   * Zero or missing gives 500, and the plan narrows it to the space between the legs.
   */
  vanityDrawerWidth?: number;
  vanityDrawerHeight?: number;
  /** Of the drawer's shell with the front. */
  vanityDrawerDepth?: number;
  /**
   * The plan treats every value except "anthracite" as white.
   */
  drawerColor?: string;
}

/**
 * Merges this item into the project's record types, so that code working with `ItemRecords` knows
 * the type "vanityTable".
 */
declare module "../../../shell/project/projectRecord" {
  interface ItemRecords {
    vanityTable: VanityTableItem;
  }
}

export const vanityTable = {
  type: "vanityTable",
  isTable: true,
  ...tableTraits,
  stored: {
    ...storedTable,
    ...storedHandle,
    ...{ frontMaterial: is.text, drawerColor: is.text, vanityDrawer: is.flag },
    vanityDrawerWidth: is.sizeOrZero,
    vanityDrawerHeight: is.sizeOrZero,
    vanityDrawerDepth: is.sizeOrZero,
  } satisfies FieldChecks<VanityTableItem>,
  panels: (item) => ({ nodes: drawLayout(vanityLayout(item).nodes) }),
  // The hardware is made from the same plan as the boards; without a drawer the plan is null and
  // the list stays empty.
  parts(item) {
    const { table, drawer, nodes } = vanityLayout(item);
    return tablePartList(
      "TOALETNI-STOLIC",
      table,
      nodes,
      drawer ? vanityDrawerHardware(drawer) : [],
    );
  },
  kinds: {
    vanityTable: {
      ...{ name: "Toaletni stolić", width: 1000, depth: 500, ...newTable, footEnabled: false },
      vanityDrawer: false,
      vanityDrawerWidth: 500,
      vanityDrawerHeight: 120,
      vanityDrawerDepth: 350,
    },
  },
  // Later entries win: the project's table decors replace those of the item, and the project's
  // front decor, if it has one, comes before the item's own.
  create: (item, project) => ({
    ...item,
    ...projectTableDecors(project),
    frontMaterial: project.defaults?.frontMaterial || vanityFrontDecor(item),
  }),
  fields: vanityFields,
} satisfies ElementFamily<VanityTableItem>;

/**
 * The order of the nodes is the order of the part list: legs, rail and top, then the drawer's
 * boards. The sides −1 and 1 give the two legs.
 */
function vanityLayout(item: VanityTableItem) {
  const table = chipboardTableGeometry(item);
  const drawer = planVanityDrawer(item, table);
  const nodes = [
    ...[-1, 1].map((side) => tableLeg(item, table, side, { name: "Noga", edges: "Tri ruba ABS" })),
    rearRail(item, table, "Jedan duži rub ABS"),
    tableTop(item, table, { name: "Ploča stolića", edges: "Sve 4 strane ABS" }),
    ...(drawer ? vanityDrawerLayout(item, drawer) : []),
  ];
  return { table, drawer, nodes };
}

/**
 * The fields for the drawer's sizes and colour appear only while the item has a drawer. Turning it
 * off hides them but leaves their stored values alone.
 */
function vanityFields(item: VanityTableItem): FieldGroups<VanityTableItem> {
  const drawerColor = drawerColorField(item, [
    ["white", "Bijela"],
    ["anthracite", "Antracit"],
  ]);
  return [
    [
      ...sizeRowFields(item),
      topThicknessField(item, "Debljina ploče (mm)"),
      ...overhangFields(item),
      legThicknessField(item, "Debljina nogu (mm)", 10),
      rearRailField(item),
    ],
    [drawerSwitch(item), ...(item.vanityDrawer ? drawerSizeFields(item) : [])],
    [
      tableDecorField(item, "Materijal konstrukcije"),
      decorField(
        item,
        "eFrontMaterial",
        "Materijal fronte",
        "frontMaterial",
        vanityFrontDecor(item),
      ),
      topDecorField(item),
    ],
    handleFields(item),
    item.vanityDrawer ? drawerColor : [],
  ];
}

/**
 * Raises height and depth to the least that `planVanityDrawer` would build, and leaves larger
 * values as they are. A new table's height of 120 becomes 128, while its depth of 350 stays.
 */
const leastDrawerSizes = ({ vanityDrawerHeight = 0, vanityDrawerDepth = 0 }: VanityTableItem) => ({
  vanityDrawerHeight: Math.max(minVanityDrawerHeight, vanityDrawerHeight),
  vanityDrawerDepth: Math.max(minVanityDrawerDepth, vanityDrawerDepth),
});

const drawerSwitch = ({ vanityDrawer }: VanityTableItem): FormField<VanityTableItem> => ({
  id: "eVanityDrawer",
  label: "Ladica ispod ploče",
  kind: "choice",
  value: vanityDrawer ? "yes" : "no",
  options: [
    ["no", "Bez ladice"],
    ["yes", "S ladicom"],
  ],
  // Stores the raised sizes at the moment the drawer is added, so the item holds what is built.
  // The check of whether it fits comes later, from the layout.
  change(copy, text) {
    copy.vanityDrawer = text === "yes";
    if (copy.vanityDrawer) Object.assign(copy, leastDrawerSizes(copy));
  },
});

function drawerSizeFields(item: VanityTableItem): FormField<VanityTableItem>[] {
  // The fields read from a copy with raised sizes, so an item that still stores 120 shows 128, a
  // value within the field's own bounds. The item itself isn't touched.
  const shown: VanityTableItem = { ...item, ...leastDrawerSizes(item) };
  const [height, depth] = [minVanityDrawerHeight, minVanityDrawerDepth];
  // Not live: the first digits of a typed size would be replaced by the least size.
  const onCommit = { live: false };
  return [
    measureField(
      shown,
      "eVanityDrawerWidth",
      "Širina ladice (mm)",
      "vanityDrawerWidth",
      500,
      [200, 1200, 1],
    ),
    measureField(
      shown,
      "eVanityDrawerHeight",
      "Visina fronte ladice (mm)",
      "vanityDrawerHeight",
      height,
      [height, 350, 1],
      onCommit,
    ),
    measureField(
      shown,
      "eVanityDrawerDepth",
      "Dubina ormarića s frontom (mm)",
      "vanityDrawerDepth",
      depth,
      [depth, 600, 1],
      onCommit,
    ),
  ];
}
