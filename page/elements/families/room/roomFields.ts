/*
 * Builds the groups of form fields for walls, windows, doors, appliances and catalogue
 * accessories. Each exported function passes its item to the helpers of formField together with
 * ids, labels and limits, and returns the fields in groups. Appliances and accessories share one
 * set of measures, to which accessories add a choice of insert if the catalogue offers one.
 */
import {
  homeboxAccessoryHeight,
  homeboxInsertOptions,
} from "../../../hardware/catalogs/basketModelCatalog";
import type {
  ApplianceItem,
  CatalogAccessoryItem,
  OpeningItem,
  ProjectItem,
  WallItem,
} from "../../../shell/project/projectRecord";
import {
  choiceField,
  type FieldGroups,
  type FieldOption,
  type FormField,
  measureField,
  sizeField,
} from "../../fields/formField";

/** Form fields of walls and of ready-made room objects. */

export function wallFields(item: WallItem): FieldGroups<WallItem> {
  // The three sizes of a wall share the live option, which the other items here don't set.
  const size = (id: string, label: string, key: "width" | "height" | "depth") =>
    sizeField(item, id, label, key, { span: 4, live: true });
  return [
    [
      size("eWidth", "Dužina", "width"),
      size("eHeight", "Visina", "height"),
      size("eDepth", "Debljina", "depth"),
      {
        id: "eWallColor",
        label: "Boja zida",
        kind: "color",
        value: item.wallColor ?? "#d9dddc",
        span: 4,
        // Writes to the copy handed in, not to the item that the form was built from.
        change(copy, color) {
          copy.wallColor = color;
        },
      },
    ],
  ];
}

export function windowFields(item: OpeningItem): FieldGroups<OpeningItem> {
  // The sill may lie at 0; the 900 passed here is also what window.panels falls back on.
  return [
    [
      sizeField(item, "eWidth", "Širina", "width", { span: 4, min: 300, max: 4000 }),
      sizeField(item, "eHeight", "Visina", "height", { span: 4, min: 300, max: 3000 }),
      measureField(item, "eElevation", "Visina parapeta", "elevation", 900, [0, 2500], {
        span: 4,
        isSize: true,
      }),
    ],
  ];
}

export function roomDoorFields(item: OpeningItem): FieldGroups<OpeningItem> {
  return [
    [
      sizeField(item, "eWidth", "Širina", "width", { span: 4, min: 500, max: 2500 }),
      sizeField(item, "eHeight", "Visina", "height", { span: 4, min: 1500, max: 3000 }),
      sizeField(item, "eDepth", "Dubina okvira", "depth", { span: 4, min: 40, max: 300 }),
    ],
  ];
}

/** Width, height and depth, and the height above the floor. */
function placedModelFields<Item extends ProjectItem>(item: Item): FormField<Item>[] {
  // Unlike those of windows and doors, these sizes pass no limits, and y may go below the floor.
  return [
    sizeField(item, "eWidth", "Širina", "width", { span: 4 }),
    sizeField(item, "eHeight", "Visina", "height", { span: 4 }),
    sizeField(item, "eDepth", "Dubina", "depth", { span: 4 }),
    measureField(item, "eApplianceY", "Visina od poda (mm)", "y", 0, [-10000, 10000, 1]),
  ];
}

export function applianceFields(item: ApplianceItem): FieldGroups<ApplianceItem> {
  return [placedModelFields(item)];
}

export function catalogAccessoryFields(
  item: CatalogAccessoryItem,
): FieldGroups<CatalogAccessoryItem> {
  const inserts = homeboxInsertOptions(item).map(({ code, label }): FieldOption => [code, label]);
  // A function, so that the field is built only when there are inserts to choose from.
  const insertField = () =>
    choiceField(
      item,
      "eFrameInsert",
      "Sadržaj okvira",
      "frameInsertCode",
      [["", "Bez umetka"], ...inserts],
      "",
      {
        span: 12,
        // The height is set anew from the copy after a choice, so that insert and height stay in
        // step.
        after(copy) {
          copy.height = homeboxAccessoryHeight(copy);
        },
      },
    );
  // Without inserts the second group is still returned, but empty.
  return [placedModelFields(item), inserts.length > 0 ? [insertField()] : []];
}
