import { hasSimpleWardrobeLock, simpleLockPosition } from "../../../hardware/simpleLock";
import { sixDecimals } from "../../../shell/arithmetic";
import { formatNumber, readNumber } from "../../../shell/numbers";
import type { ProjectRecord, Side } from "../../../shell/project/projectRecord";
import type { ElementContext } from "../../elementFamily";
import { bodySizes, cabinetForm, doorFields, openingTypeField } from "../../fields/cabinetFields";
import { drawerColorField } from "../../fields/drawerFields";
import {
  checkField,
  choiceField,
  type FieldGroups,
  type FieldOption,
  type FormField,
  readSize,
} from "../../fields/formField";
import { simpleLockField } from "../../fields/handleFields";
import { storedSides } from "../../sides";
import { drawerFrontLayout } from "../../units/drawers/drawerLayout";
import {
  drawerCountField,
  drawerDepthField,
  drawerFrontField,
  slimDrawerSystemField,
} from "./drawerStackFields";
import { slimDrawer } from "./drawerSystems";
import { fullBackField } from "./fullBackField";
import { canDoorsCoverTop } from "./stackedUnits";
import { wardrobeDoors } from "./wardrobeDoors";
import {
  effectiveWardrobeTopThickness,
  hasWardrobePlinth,
  heightAroundBody,
  keepWardrobeTotalHeight,
  wardrobeBodyHeightFromTotal,
  wardrobeSlopeProfile,
  wardrobeTotalHeight,
} from "./wardrobeHeights";
import type { WardrobeItem } from "./wardrobeItem";
import { wardrobeShelves } from "./wardrobeLift";

type Field = FormField<WardrobeItem>;

export function wardrobeFields(
  item: WardrobeItem,
  { project }: ElementContext,
): FieldGroups<WardrobeItem> {
  const takesTopUnit = item.model === "WARDROBE_LOWER";
  const hasDrawers = item.model === "WARDROBE_LOWER_DRAWERS";
  const hasSidePanel = (item.dbsSide ?? "none") !== "none";
  return cabinetForm(item, {
    sizes: [...(item.wardrobeSlope ? slopeSizes(item) : levelSizes(item)), ...bodyFields(item)],
    fronts: [
      ...wardrobeDoorFields(item, project),
      openingTypeField(item),
      ...(takesTopUnit ? doorsIncludeTopFields(item) : []),
    ],
    interior: hasDrawers ? drawerFields(item) : [],
    sidePanel:
      takesTopUnit && hasSidePanel
        ? [checkField(item, "eDbsIncludeTop", "DBS obuhvaća nadogradnju", "dbsIncludeTop")]
        : [],
    lock: [simpleLockField(item), ...lockPositionFields(item, project)],
    drawerColor: hasDrawers ? drawerColorField(item) : [],
  });
}

function changeKeepingHeight(copy: WardrobeItem, changes: Partial<WardrobeItem>): void {
  Object.assign(copy, keepWardrobeTotalHeight(copy, changes));
}

function levelSizes(item: WardrobeItem): Field[] {
  const hasLegs = item.model !== "WARDROBE_TOP";
  const [width, height, depth] = bodySizes(item, hasLegs ? 3 : 4);
  const totalHeight: Field = {
    ...height,
    label: "Ukupna visina",
    value: formatNumber(wardrobeTotalHeight(item)),
    change(copy, text) {
      copy.height = wardrobeBodyHeightFromTotal(copy, readSize(text));
    },
  };
  return [width, totalHeight, depth, ...(hasLegs ? [legField(item, 3)] : [])];
}

function legField(item: WardrobeItem, span: 3 | 4): Field {
  const heights = item.model === "WARDROBE_LOWER" ? [20, 65, 80, 100] : [65, 80, 100, 120, 150];
  const options = heights.map((height): FieldOption => [height, String(height)]);
  const label = hasWardrobePlinth(item) ? "Visina cokla" : "Noge";
  return {
    ...choiceField(item, "eLeg", label, "legHeight", options, 0, { span }),
    change(copy, text) {
      // Chosen articles have a height of their own.
      delete copy.supportSelection;
      changeKeepingHeight(copy, { legHeight: Number(text) });
    },
  };
}

function slopeSizes(item: WardrobeItem): Field[] {
  const [width, , depth] = bodySizes(item, 4);
  const [left, right] = storedSides(item);
  const slopeWidth: Field = {
    ...width,
    change(copy, text, context) {
      width.change?.(copy, text, context);
      if (!wardrobeSlopeProfile(copy))
        throw new Error("Širina mora ostaviti prostor za kosi strop.");
    },
  };
  return [
    slopeWidth,
    depth,
    legField(item, 4),
    sideHeightField(item, left, "lijeve"),
    sideHeightField(item, right, "desne"),
  ];
}

/** From the floor to the top of the TOP board; "left" is at -x. */
function sideHeights(item: WardrobeItem): Record<Side, number> {
  const { left = item.height, right = item.height } = wardrobeSlopeProfile(item) ?? {};
  return { left: left + heightAroundBody(item), right: right + heightAroundBody(item) };
}

function sideHeightField(item: WardrobeItem, side: Side, word: string): Field {
  return {
    id: side === "left" ? "eWardrobeLeftHeight" : "eWardrobeRightHeight",
    label: `Visina ${word} stranice od poda (mm)`,
    kind: "number",
    value: formatNumber(sideHeights(item)[side]),
    min: 1,
    max: 10000,
    step: 1,
    isSize: true,
    change(copy, text) {
      const heights = sideHeights(copy);
      heights[side] = readNumber(text);
      const { left, right } = heights;
      const drop = sixDecimals(right - left);
      const expansion = Math.hypot(1, drop / copy.width);
      copy.height = sixDecimals(Math.max(left, right) - heightAroundBody(copy, expansion));
      copy.wardrobeSlopeDrop = drop;
      if (!Number.isFinite(drop) || !wardrobeSlopeProfile(copy)) {
        throw new Error("Provjeri obje visine stranica.");
      }
      refuseSlopedFrame(copy);
    },
  };
}

/** Aluminium frames are only made rectangular. */
function refuseSlopedFrame({ frontStyle, wardrobeSlope, wardrobeSlopeDrop }: WardrobeItem): void {
  if (frontStyle === "alu" && wardrobeSlope && wardrobeSlopeDrop) {
    throw new Error("Za kosu frontu odaberi klasična vrata ili izvedbu bez vrata.");
  }
}

/** Back, base and TOP board. */
function bodyFields(item: WardrobeItem): Field[] {
  const bases: FieldOption[] = [
    ["legs", "Noge"],
    ["plinth", "Cokl"],
  ];
  const base = choiceField(item, "eWardrobeBase", "Postolje", "wardrobeBase", bases, "legs");
  const top: Field = {
    ...checkField(item, "eWardrobeTop", "TOP", "wardrobeTop", { span: 6 }),
    change: (copy, text) => changeKeepingHeight(copy, { wardrobeTop: text === "true" }),
  };
  const topThickness: Field = {
    id: "eWardrobeTopThickness",
    label: "Debljina TOP-a (mm)",
    kind: "number",
    value: formatNumber(effectiveWardrobeTopThickness(item)),
    change(copy, text) {
      const thickness = readNumber(text);
      if (!(thickness > 0)) throw new Error("Upiši ispravnu debljinu u milimetrima.");
      changeKeepingHeight(copy, { wardrobeTopThickness: thickness });
    },
  };
  const back = fullBackField(item, "eWardrobeFullBack", "Leđa ormara", "wardrobeFullBack");
  const firstRow: Field[] = item.model === "WARDROBE_TOP" ? [{ ...back, span: 12 }] : [back, base];
  return [...firstRow, top, ...(item.wardrobeTop ? [topThickness] : [])];
}

function wardrobeDoorFields(item: WardrobeItem, { items }: ProjectRecord): Field[] {
  const { built, most } = wardrobeShelves(item);
  const [count, opening, style, shelves] = doorFields(
    { doorCount: 2, ...item, shelfCount: built },
    built,
    most,
  );
  const isCovered = items.some(
    (other) => other.type === "slidingDoors" && other.sourceIds?.includes(item.id),
  );
  const frontStyle: Field = {
    ...style,
    disabled: isCovered,
    change(copy, text, context) {
      style.change?.(copy, text, context);
      refuseSlopedFrame(copy);
    },
  };
  const covered: Field = {
    id: "eSlidingNote",
    label: "",
    kind: "note",
    value: "Frontu određuju klizna vrata.",
    span: 12,
  };
  return [count, opening, frontStyle, ...(isCovered ? [covered] : []), shelves];
}

function doorsIncludeTopFields(item: WardrobeItem): Field[] {
  return [
    { id: "eWardrobeDoors", label: "Vrata ormara", kind: "note", value: "", span: 12 },
    checkField(item, "eDoorsIncludeTop", "Vrata obuhvaćaju nadogradnju", "doorsIncludeTop", {
      disabled: !canDoorsCoverTop(item),
    }),
  ];
}

function drawerFields(item: WardrobeItem): Field[] {
  const drawers = drawerFrontLayout(item).map((spec) => ({
    ...spec,
    length: slimDrawer(item, spec).length,
  }));
  return [
    { ...slimDrawerSystemField(item), span: 9 },
    { ...drawerCountField(item, drawers, 8), span: 3 },
    ...drawers.flatMap((_, k): Field[] => [
      drawerFrontField(drawers, k),
      drawerDepthField(drawers, k),
    ]),
  ];
}

function lockPositionFields(item: WardrobeItem, project: ProjectRecord): Field[] {
  const { frontStyle, height } = wardrobeDoors(item, project);
  if (!hasSimpleWardrobeLock({ ...item, frontStyle })) return [];
  // The lock sits on the door at +x, below the lower end of a sloped upper edge.
  const slope = wardrobeSlopeProfile(item);
  const doorHeight = slope?.slope ? Math.min(slope.at(0), slope.right) - 4 : height;
  const positions: FieldOption[] = [
    ["top", "120 mm od gornjeg ruba"],
    ["bottom", "1000 mm od donjeg ruba"],
  ];
  const after = ({ vtLockReference }: WardrobeItem) => {
    if (!simpleLockPosition(100, doorHeight, vtLockReference)) {
      throw new Error("Vrata su preniska za bravu 1000 mm od donjeg ruba.");
    }
  };
  return [
    choiceField(item, "eVtLockReference", "Položaj brave", "vtLockReference", positions, "top", {
      span: 12,
      after,
    }),
  ];
}
