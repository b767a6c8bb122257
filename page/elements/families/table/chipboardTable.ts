/*
 * Defines the plain chipboard table for the program: its stored fields, drawing, part list,
 * starting values and form. Drawing and part list both take their sizes from
 * `chipboardTableGeometry` and their boards from `tableLayout`, so they can't disagree, and sizes
 * that leave no room throw before either is made. Metal feet are optional; they are drawn as plain
 * nodes and listed separately as hardware. The boards themselves come from functions that the desk
 * uses too.
 */
import { type FieldChecks, is } from "../../../shell/valueChecks";
import { board, drawBoard } from "../../boards";
import type { DrawingNode } from "../../elementDrawing";
import type { ElementFamily } from "../../elementFamily";
import {
  checkField,
  choiceField,
  type FieldGroups,
  type FieldOption,
  sizeRowFields,
} from "../../fields/formField";
import { point } from "../../geometry";
import { drawLayout, type LayoutNode } from "../../listedBoards";
import type { HardwareLine } from "../../partListRecords";
import {
  type ChipboardTableGeometry,
  chipboardTableGeometry,
  storedTable,
  type TableFields,
} from "./chipboardTableGeometry";
import {
  legX,
  newTable,
  projectTableDecors,
  rearRail,
  tableDecor,
  tableLeg,
  tablePartList,
  tableTop,
  tableTraits,
  topDecor,
} from "./tableBoards";
import {
  legThicknessField,
  overhangFields,
  rearRailField,
  tableDecorField,
  topDecorField,
  topThicknessField,
} from "./tableFields";

/** A top on two panel legs, which a rear rail joins. */
export interface ChipboardTableItem extends TableFields {
  /**
   * The same string is the key in `ItemRecords`, the `type` of the family and the name of its
   * kind. `uncheckedTableGeometry` also compares with it before it makes room for feet.
   */
  type: "chipboardTable";
  /** RAL number. */
  footColor?: string;
  /** How the legs are joined to the rail, and the top to both. They change only the machining. */
  tableBackJoin?: "standard" | "dowel_glue" | "dowel_cam";
  tableTopJoin?: "dowel_glue" | "dowel_cam";
}

/**
 * Merges this item into the project's record types, keyed by its `type`, so that typed code
 * elsewhere knows it.
 */
declare module "../../../shell/project/projectRecord" {
  interface ItemRecords {
    chipboardTable: ChipboardTableItem;
  }
}

export const chipboardTable = {
  type: "chipboardTable",
  isTable: true,
  ...tableTraits,
  stored: {
    ...storedTable,
    footColor: is.text,
    tableBackJoin: is.oneOf("standard", "dowel_glue", "dowel_cam"),
    tableTopJoin: is.oneOf("dowel_glue", "dowel_cam"),
  } satisfies FieldChecks<ChipboardTableItem>,
  // The geometry is checked first, so an item whose legs or rail don't fit throws here instead of
  // giving a partial drawing.
  panels: (item) => ({ nodes: drawLayout(tableLayout(item, chipboardTableGeometry(item))) }),
  // The geometry is worked out once and serves both the boards and the outer sizes of the list.
  // Hardware is empty unless the feet are switched on.
  parts(item) {
    const table = chipboardTableGeometry(item);
    return tablePartList(
      "STOL",
      table,
      tableLayout(item, table),
      item.footEnabled ? footLines() : [],
    );
  },
  kinds: {
    chipboardTable: {
      name: "STOL",
      width: 1200,
      depth: 600,
      ...newTable,
      footEnabled: false,
      footColor: "9005",
    },
  },
  // The project's decors are spread last, so they replace any that the new item already carries.
  create: (item, project) => ({ ...item, ...projectTableDecors(project) }),
  fields: chipboardTableFields,
} satisfies ElementFamily<ChipboardTableItem>;

/**
 * The legs and rail name their edging after the table's decor, the top after its own, so a top in
 * another decor gets matching tape.
 */
function tableLayout(item: ChipboardTableItem, table: ChipboardTableGeometry): LayoutNode[] {
  const tape = `ABS 2 mm ${tableDecor(item)}`;
  const leg = { name: "Noga", edges: `${tape}: dvije visine i donja širina` };
  const top = { name: "Ploča stola", edges: `ABS 2 mm ${topDecor(item)}: sve četiri strane` };
  return [
    ...[-1, 1].map((side) => tableLeg(item, table, side, leg)),
    rearRail(item, table, `${tape}: jedna duža strana`),
    ...(item.footEnabled ? [-1, 1].flatMap((side) => footNodes(item, table, side)) : []),
    tableTop(item, table, top),
  ];
}

/** A capped 50 × 20 tube on two levelling screws, reaching 25 mm beyond each end of the leg. */
function footNodes(
  item: ChipboardTableItem,
  table: ChipboardTableGeometry,
  side: number,
): DrawingNode[] {
  // The tube shares the middle of its leg in x and z. With a depth of 600 and a front overhang of
  // 50, the leg is 550 deep, its middle lies at z 25 and the tube is 600 long. Centred at a height
  // of 20, the tube fills 10 to 30, and 30 is the `footHeight` at which the leg begins.
  const [x, z, length] = [legX(table, side), table.frontOverhang / 2, table.legDepth + 50];
  // Any colour other than "9006", a missing one included, is drawn as black.
  const color = item.footColor === "9006" ? "#d6d9dc" : "#171717";
  const plastic = { color: "#333333", roughness: 0.65 };
  const named = (displayName: string) => ({ displayName, technicalRole: "structural" });
  const metal = { color, metalness: 0.55, roughness: 0.4 };
  return [
    drawBoard(board(50, 20, length, x, 20, z), metal, named("Stopa noge")),
    ...[-1, 1].map((end) =>
      drawBoard(board(50, 20, 2, x, 20, z + end * (length / 2 + 1)), plastic, named("Čep stope")),
    ),
    ...[-1, 1].map((end): DrawingNode => {
      // The screw is centred 5 mm above the floor, below the tube's underside at 10, and 35 mm in
      // from the tube's end. For a tube of 600 mm that is 265 mm to either side of its middle.
      const centre = point(x, 5, z + end * (length / 2 - 35));
      return { type: "round", radius: 5, length: 10, centre, material: plastic };
    }),
  ];
}

/**
 * The quantities are for both feet together: one tube for a foot, and two caps, two nuts and two
 * levelling screws. They are fixed numbers, so a change to what `footNodes` draws has to be
 * repeated here.
 */
function footLines(): HardwareLine[] {
  const line = (name: string, qty: number) => ({ supplier: "", code: "", name, qty, unit: "kom" });
  return [
    line("Metalna cijev 50 × 20 mm", 2),
    line("Čep cijevi", 4),
    line("Zakivna matica", 4),
    { ...line("Nivel vijak", 4), supplier: "FA", code: "10010402300" },
  ];
}

/**
 * Shared by both joins. The first value of each pair is what gets stored, so it must be among
 * those that `stored` accepts for the two join fields.
 */
const dowelJoins: readonly FieldOption[] = [
  ["dowel_glue", "Samo tiplovi"],
  ["dowel_cam", "Tipl + ekscentar"],
];

/**
 * `footNodes` tells these values apart by comparing with "9006", so a further colour needs its own
 * case there.
 */
const footColors: readonly FieldOption[] = [
  ["9005", "RAL 9005"],
  ["9006", "RAL 9006"],
];

/**
 * The colour of the feet is offered only while `footEnabled` is set; the stored colour is not
 * cleared when the field is hidden.
 */
function chipboardTableFields(item: ChipboardTableItem): FieldGroups<ChipboardTableItem> {
  const railJoins: FieldOption[] = [["standard", "Lamello + vijak"], ...dowelJoins];
  // The first option of the list is also the default, so the order matters: an unset rail join
  // shows as "standard" and an unset top join as "dowel_glue".
  const joinField = (
    id: string,
    label: string,
    key: "tableBackJoin" | "tableTopJoin",
    joins: readonly FieldOption[],
  ) => choiceField(item, id, label, key, joins, joins[0][0], { span: 12 });
  return [
    [
      ...sizeRowFields(item),
      topThicknessField(item, "Debljina ploče (mm)", 1, 100),
      ...overhangFields(item),
      legThicknessField(item, "Debljina iverala nogu (mm)", 1),
      rearRailField(item, "Širina zadnjeg veznika (mm)"),
    ],
    [
      joinField("eTableBackJoin", "Spoj nogu sa zadnjim veznikom", "tableBackJoin", railJoins),
      joinField(
        "eTableTopJoin",
        "Spoj gornje ploče s nogama i veznikom",
        "tableTopJoin",
        dowelJoins,
      ),
      checkField(item, "eFootEnabled", "Stopa noge (2 kom)", "footEnabled"),
      ...(item.footEnabled
        ? [choiceField(item, "eFootColor", "Boja stope", "footColor", footColors, "9005")]
        : []),
    ],
    [tableDecorField(item, "Materijal nogu i veznika"), topDecorField(item)],
  ];
}
