/*
 * Builds the form fields for corner cabinets from the cabinet being edited. The exported functions
 * choose what suits their models, list it under `fronts` and hand it to cabinetForm. The model and
 * isGola decide which fields appear, while some limits and fallbacks are read from the item
 * itself, so a set of fields matches the state the item had when it was built. The `after` hooks
 * change the copy they are given, which keeps values that depend on the edited one in step.
 */
import type { CabinetItem, Side } from "../../../shell/project/projectRecord";
import {
  cabinetForm,
  openingField,
  openingTypeField,
  shelfTypeField,
} from "../../fields/cabinetFields";
import {
  choiceField,
  countField,
  type FieldGroups,
  type FormField,
  measureField,
  sideOptions,
} from "../../fields/formField";
import { storedSides } from "../../sides";
import { isGola } from "../../units/baseUnit";
import { fillerFollowsWidth } from "./blindCornerFronts";

type Fields = FormField<CabinetItem>[];

/** The side on which the unit reaches into the corner. */
function cornerSideField(item: CabinetItem): FormField<CabinetItem> {
  const sides = sideOptions(storedSides(item), "Lijevi", "Desni");
  return choiceField(item, "eCornerSide", "Izvedba kuta", "cornerSide", sides, "left");
}

/**
 * The upper limit keeps 100 mm of the unit's width free: a unit 800 wide accepts 100 to 700.
 * Callers pass the fallback because base and wall units differ, 520 against 370.
 */
function fixedFrontField(item: CabinetItem, fallback: number): FormField<CabinetItem> {
  return measureField(
    item,
    "eFixedFrontWidth",
    "Širina fiksne fronte",
    "fixedFrontWidth",
    fallback,
    [100, item.width - 100, 1],
  );
}

/** Base units that reach into a corner behind their neighbour. */
export function blindCornerBaseFields(item: CabinetItem): FieldGroups<CabinetItem> {
  // The filler's connection is limited by the fixed front's current width, or by 520 if that is
  // empty or 0, so its fallback of 500 lies 20 mm inside a 520 front.
  return cabinetForm(item, {
    fronts: [
      cornerSideField(item),
      fixedFrontField(item, 520),
      measureField(
        item,
        "eCornerFillerFrontWidth",
        "Širina blende u boji fronte",
        "cornerFillerFrontWidth",
        100,
        [18, 300, 1],
        {
          releases: fillerFollowsWidth,
          after: (copy) => delete copy.cornerFillerFxOriginalWidth,
        },
      ),
      measureField(
        item,
        "eCornerFillerConnection",
        "Spoj od vanjskog kraja fiksne fronte",
        "cornerFillerConnection",
        500,
        [0, item.fixedFrontWidth || 520, 1],
      ),
      choiceField(
        item,
        "eCornerFillerInternalJoin",
        "Unutarnji spoj L-blende",
        "cornerFillerInternalJoin",
        [
          ["biscuit", "Lamello"],
          ["dowel", "Tipl"],
        ],
        "biscuit",
      ),
      choiceField(
        item,
        "eCornerFillerCarcassJoin",
        "Spoj L-blende s korpusom",
        "cornerFillerCarcassJoin",
        [
          ["biscuit_screw", "Lamello + vijak"],
          ["dowel_minifix", "Tipl + ekscentar"],
        ],
        "biscuit_screw",
      ),
      ...(isGola(item) ? [] : [openingTypeField(item)]),
    ],
  });
}

export function upperBlindCornerFields(item: CabinetItem): FieldGroups<CabinetItem> {
  // Gola units get none of these, and upperFields drops the opening type for them as well, so the
  // shelf type is all that remains.
  const own: Fields = isGola(item)
    ? []
    : [
        cornerSideField(item),
        choiceField(
          item,
          "eCornerDoorMode",
          "Izvedba vrata",
          "cornerDoorMode",
          [
            ["fixed", "Jedna vrata"],
            ["two", "Dvoja vrata"],
          ],
          "fixed",
        ),
        fixedFrontField(item, 370),
        countField(item, "eShelfCount", "Broj polica", "shelfCount", 2, 20),
      ];
  return cabinetForm(item, { fronts: [...own, ...upperFields(item)] });
}

/** Units that fill a room's corner with an arm along each wall. */
export function roomCornerBaseFields(item: CabinetItem): FieldGroups<CabinetItem> {
  return cabinetForm(item, {
    fronts: [
      ...armFields(item, 560, [300, 800]),
      ...(item.model === "LOWER_CORNER_DIAGONAL" ? [openingField(item, "Otvaranje vrata")] : []),
    ],
  });
}

export function upperRoomCornerFields(item: CabinetItem): FieldGroups<CabinetItem> {
  return cabinetForm(item, { fronts: [...upperCornerFields(item), ...upperFields(item)] });
}

function upperCornerFields(item: CabinetItem): Fields {
  switch (item.model) {
    case "UPPER_DIAGONAL":
      return [
        measureField(
          item,
          "eSideDepth",
          "Dubina boka",
          "sideDepth",
          item.leftDepth || 330,
          [200, item.width - 50, 1],
          {
            // Model and list take the depth of each arm.
            after(copy) {
              // upperCornerCarcass reads leftDepth and rightDepth first and turns to sideDepth
              // only when they are empty. New units store 330 in all three, so without these two
              // lines a side depth of 400 would leave the carcass at 330.
              copy.leftDepth = copy.sideDepth;
              copy.rightDepth = copy.sideDepth;
            },
          },
        ),
        countField(item, "eShelfCount", "Broj polica", "shelfCount", 2, 20),
        openingField(item, "Otvaranje vrata"),
      ];
    case "GOLA_UPPER_DIAGONAL":
      return [];
    default:
      // These fallbacks equal the ones in upperCornerCarcass; if they differed, an item without
      // depths would show other numbers than it is drawn with.
      return armFields(item, isGola(item) ? 350 : 330, [250, 600]);
  }
}

const upperFields = (item: CabinetItem): Fields => [
  shelfTypeField(item),
  ...(isGola(item) ? [] : [openingTypeField(item)]),
];

function armFields(
  item: CabinetItem,
  fallback: number,
  [min, max]: readonly [number, number],
): Fields {
  // Labels go by position, but id and key go by the stored side. If storedSides puts "right"
  // first, the field labelled as the left arm edits rightDepth.
  const [left, right] = storedSides(item);
  const arm = (label: string, side: Side) => {
    const id = side === "left" ? "eLeftDepth" : "eRightDepth";
    return measureField(item, id, label, `${side}Depth`, fallback, [min, max, 1], { isSize: true });
  };
  return [
    arm("Dubina lijevog kraka", left),
    arm("Dubina desnog kraka", right),
    countField(item, "eShelfCount", "Broj L-polica", "shelfCount", 2, 10),
  ];
}
