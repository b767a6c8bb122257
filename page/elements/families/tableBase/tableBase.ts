/*
 * Defines bought metal table bases as an element family, in two forms that are told apart by
 * `baseFamily`: with it a base has leg frames, without it a round column. A frame's size and
 * colour choices select a set from the catalogue, and `applyTableBaseSupplierParts` copies the
 * order codes from that set into the item. It runs when an item is created and again after each
 * choice of leg width, connector or colour, so codes and choices stay in step. The drawing is made
 * from the item's stored sizes.
 */
import {
  findMetalBaseSet,
  type MetalBaseSet,
  roundBase,
  type TableBaseColor,
} from "../../../hardware/catalogs/metalTableBases";
import type { ItemFields } from "../../../shell/project/projectRecord";
import { type FieldChecks, is } from "../../../shell/valueChecks";
import type { ElementFamily } from "../../elementFamily";
import {
  choiceField,
  type FieldGroups,
  type FieldOption,
  measureField,
  millimetres,
  sizeRowFields,
} from "../../fields/formField";
import { frameBaseHeight, frameBaseNodes, roundBaseNodes } from "./tableBaseNodes";

/**
 * The keys serve as the `FrameFamily` type, as the values accepted in stored items and as the
 * ending of each kind's id, so renaming one affects saved projects.
 */
const frameNames = { miha: "MIHA", mihap: "MIHA PLUS", igor: "IGOR", bor: "BOR", lea: "LEA" };
export type FrameFamily = keyof typeof frameNames;

/** A bought metal base: two leg frames with connectors, or, without a `baseFamily`, a round column. */
export interface TableBaseItem extends ItemFields {
  type: "tableBase";
  baseFamily?: FrameFamily;
  baseColor?: TableBaseColor;
  /** Nominal length of the connectors between the leg frames. */
  connectorNominal?: number | string;
  pedestalDiameter?: number;
  supplier?: string;
  supplierCode?: string;
  connectorCode?: string;
  /**
   * The item's own copy of the catalogue set, from which the leg code is looked up by colour.
   */
  supplierParts?: MetalBaseSet;
}

declare module "../../../shell/project/projectRecord" {
  interface ItemRecords {
    tableBase: TableBaseItem;
  }
}

type Kind = [string, Partial<TableBaseItem>];

const common = { supplier: "Blažič", baseColor: "black" } as const;

/**
 * Makes one kind for each frame family. Where the catalogue gives no height it stays undefined,
 * and `frameBaseHeight` then falls back to 715.
 */
const frameKinds = (Object.keys(frameNames) as FrameFamily[]).map(
  (baseFamily): Kind => [
    `blazic_${baseFamily}`,
    {
      ...common,
      name: `Blažič ${frameNames[baseFamily]}`,
      baseFamily,
      ...{ width: 1400, depth: 600, height: findMetalBaseSet({ baseFamily })?.height },
      connectorNominal: 1400,
    },
  ],
);

/**
 * These kinds carry their order code from the start and have no `baseFamily`, which is what sends
 * them to the round drawing and the round form.
 */
const roundKinds = [300, 400].map((pedestalDiameter): Kind => {
  const { name, code } = roundBase({ pedestalDiameter });
  return [
    `blazicMax${pedestalDiameter}`,
    {
      ...common,
      ...{ name, supplierCode: code, pedestalDiameter },
      ...{ width: 845, height: 704, depth: 845 },
    },
  ];
});

export const tableBase = {
  type: "tableBase",
  hasNoTemplate: true,
  isMeasured: true,
  isMetalFrame: true,
  stored: {
    baseFamily: is.oneOf(...Object.keys(frameNames)),
    baseColor: is.oneOf("black", "grey"),
    connectorNominal: is.either(is.sizeOrZero, is.text),
    pedestalDiameter: is.sizeOrZero,
    supplierParts: is.record({ legCodes: is.required(is.map(is.text)) }),
  } satisfies FieldChecks<TableBaseItem>,
  panels: (item) => ({
    nodes: item.baseFamily ? frameBaseNodes(item, item.baseFamily) : roundBaseNodes(item),
  }),
  // There are no boards to cut, so there is no part list.
  parts: () => null,
  kinds: Object.fromEntries([...frameKinds, ...roundKinds]),
  // Changes the given item in place and returns that same object.
  create(item) {
    applyTableBaseSupplierParts(item);
    return item;
  },
  fields: (item) => (item.baseFamily ? frameFields(item) : roundFields(item)),
} satisfies ElementFamily<TableBaseItem>;

/** Brings the order codes, and a frame's width, into line with the chosen set, colour and connector. */
function applyTableBaseSupplierParts(item: TableBaseItem): void {
  const set = findMetalBaseSet(item);
  if (set) {
    const nominal = item.connectorNominal || 1400;
    // A deep copy, so that a later change to the item can't reach the shared catalogue.
    item.supplierParts = structuredClone(set);
    item.connectorCode = set.connectors[nominal] ?? "";
    // The width follows the connector only when the set has a code for that length; otherwise the
    // old width stays and the code is empty. The length may be stored as text, hence the
    // conversion.
    if (item.connectorCode) item.width = Number(nominal);
  }
  // Also runs when no set was found but the item still has one stored. An item with neither keeps
  // its `supplierCode`.
  if (item.supplierParts) {
    item.supplierCode = item.supplierParts.legCodes[item.baseColor ?? "black"] ?? "";
  }
}

const colors: readonly FieldOption[] = [
  ["black", "Crna RAL 9005"],
  ["grey", "Siva RAL 9006"],
];

const after = applyTableBaseSupplierParts;

const colorField = (item: TableBaseItem, label: string) =>
  choiceField(item, "eBaseColor", label, "baseColor", colors, "black", { after });

function frameFields(item: TableBaseItem): FieldGroups<TableBaseItem> {
  const lengths = millimetres(Object.keys(findMetalBaseSet(item)?.connectors ?? {}).map(Number));
  // The field shows the height that is drawn, not an out-of-range one that may be stored.
  const shown: TableBaseItem = { ...item, height: frameBaseHeight(item) };
  const telescopicHeight = measureField(
    shown,
    "eBaseHeight",
    "Visina postolja (mm)",
    "height",
    715,
    [650, 850, 1],
    {
      // A half-typed height must not jump to the nearest limit.
      live: false,
      // Stores the limited height, so an entry of 900 for BOR is kept as 850.
      after(copy) {
        copy.height = frameBaseHeight(copy);
      },
    },
  );
  return [
    [
      choiceField(item, "eBaseLegWidth", "Širina nogu", "depth", millimetres([600, 800]), 600, {
        after,
      }),
      choiceField(item, "eBaseConnector", "Veznik", "connectorNominal", lengths, 1400, { after }),
      ...(item.baseFamily === "bor" ? [telescopicHeight] : []),
      colorField(item, "Boja"),
    ],
  ];
}

const roundFields = (item: TableBaseItem): FieldGroups<TableBaseItem> => [
  [...sizeRowFields(item), colorField(item, "Boja postolja")],
];
