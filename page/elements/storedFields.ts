/*
 * Tables that give each field of a stored item the check its value has to pass. Small tables are
 * spread into larger ones: `storedCabinet` takes in `storedBody` and `storedHandle`, and a key
 * repeated further down would replace the earlier check. `satisfies` holds a table to its record's
 * type but leaves it its own narrower type.
 */
import type {
  CabinetItem,
  HandleChoice,
  ItemFields,
  PartOverride,
} from "../shell/project/projectRecord";
import { type FieldChecks, is } from "../shell/valueChecks";

/** Checks of stored items that several families share; see `ElementFamily.stored`. */

const storedOverride = {
  hidden: is.flag,
  ...{ w: is.number, h: is.number, d: is.number, x: is.number, y: is.number, z: is.number },
  ...{ anchorX: is.text, anchorY: is.text, anchorZ: is.text },
  edgeTapes: is.map(is.text),
  fxHoles: is.list(),
} satisfies FieldChecks<PartOverride>;

/** Every item is checked for these, whatever its family. */
export const storedItem = {
  ...{ name: is.text, model: is.text, groupTemplateId: is.text },
  ...{ x: is.number, y: is.number, z: is.number, elevation: is.number },
  ...{ rotation: is.number, rotationX: is.number, rotationZ: is.number },
  ...{ flipX: is.flag, flipY: is.flag, flipZ: is.flag },
  ...{ width: is.sizeOrZero, height: is.sizeOrZero, depth: is.sizeOrZero },
  partOverrides: is.map(is.record(storedOverride)),
  cncSettings: is.record({ hanger: is.oneOf("none", "lama", "camar807", "camar806") }),
} satisfies FieldChecks<ItemFields>;

/** For items that have no default place or sizes. */
export const storedBody = {
  x: is.required(is.number),
  z: is.required(is.number),
  width: is.required(is.size),
  height: is.required(is.size),
  depth: is.required(is.size),
} satisfies FieldChecks<ItemFields>;

/**
 * `Number` reads the text "160" as 160, but it would also read the array [160] as 160 and null as
 * 0. The `typeof` test comes first to keep such values out.
 */
export const storedHandle = {
  ...{ handleModel: is.text, handleColor: is.text },
  // The form stores the spacing as text.
  handleSpacing: (value) => typeof value !== "object" && is.sizeOrZero(Number(value)),
  handleOrientation: is.oneOf("horizontal", "vertical"),
  handleHPosition: is.oneOf("left", "center", "right"),
  handleVPosition: is.oneOf("top", "center", "bottom"),
  ...{ handleOffsetX: is.number, handleOffsetY: is.number },
  ...{ pedestalLock: is.text, drawerDoorLock: is.text },
  ...{ vtSimpleLock: is.text, vtLockReference: is.text },
} satisfies FieldChecks<HandleChoice>;

/**
 * The rows are a list because their order matters: casters are handed out row by row, so two of A
 * before two of B gives A, A, B, B. `mode` decides whether the rows speak of casters at all.
 */
export const storedSupports = is.record({
  mode: is.required(is.oneOf("legs", "casters")),
  rows: is.required(is.list(is.record({ code: is.required(is.text), qty: is.count(100) }), 10)),
  previousHeight: is.sizeOrZero,
});

const side = is.oneOf("left", "right");
/**
 * For settings that may also apply to neither end or to both, where `side` must pick one.
 */
const sides = is.oneOf("none", "left", "right", "both");
const golaKind = is.oneOf("none", "L", "C");
const fdsType = is.oneOf("A", "B", "C", "D");
/**
 * Shares C and D with `fdsType`, but the two lists aren't interchangeable: "A" passes only there,
 * "N" only here.
 */
const antaroType = is.oneOf("N", "M", "K", "C", "D");

/**
 * Used twice in `storedCabinet`, for the cabinet's own fields and for the record in
 * `golaBeforeHorizontal`, so a value added here is accepted in both. Only `verticalGola` takes
 * "mixed"; a single side has to name its kind.
 */
const uprightProfiles = {
  verticalGola: is.either(golaKind, is.oneOf("mixed")),
  ...{ golaSide: sides, golaLeft: golaKind, golaRight: golaKind },
};

/**
 * A `legHeight` that is absent later counts as 100 in `baseSize`, whereas a stored 0 stays 0. For
 * `corpusConstruction`, "B" is the value that `baseCarcass` looks for; a carcass without it is
 * built with ties.
 */
export const storedCabinet = {
  ...storedBody,
  ...storedHandle,
  legHeight: is.sizeOrZero,
  supportSelection: storedSupports,
  ...{ corpusMaterial: is.text, frontMaterial: is.text },
  frontGrain: is.oneOf("vertical", "horizontal"),
  frontStyle: is.oneOf("solid", "alu", "none"),
  corpusConstruction: is.oneOf("A", "B"),
  shelfType: is.oneOf("corpus", "glass"),
  ...{ shelfCount: is.count(100), doorCount: is.count(10), drawerCount: is.count(20) },
  ...{ opening: side, openingType: is.text },
  accessory: is.oneOf("none", "basket", "column", "rod", "lift"),
  ...{ dbsSide: sides, dbsThickness: is.sizeOrZero, dbsWidth: is.sizeOrZero },
  ...{ ledSide: sides, ledPlacements: is.list() },

  ...{ drawerSystem: is.text, drawerLength: is.size, drawerColor: is.text },
  ...{ shallowDrawerType: antaroType, deepDrawerType: antaroType },
  ...{ fdsOpening: is.oneOf("soft", "push"), fdsShallowType: fdsType, fdsDeepType: fdsType },

  ...{ nominalWidth: is.sizeOrZero, nominalDepth: is.sizeOrZero },
  ...{ leftDepth: is.sizeOrZero, rightDepth: is.sizeOrZero, sideDepth: is.sizeOrZero },
  ...{ fixedFrontWidth: is.sizeOrZero, cornerFillerFrontWidth: is.sizeOrZero },
  ...{ cornerFillerConnection: is.sizeOrZero, cornerFillerFxOriginalWidth: is.sizeOrZero },
  ...{ cornerFillerInternalJoin: is.text, cornerFillerCarcassJoin: is.text },
  ...{ cornerSide: side, cornerDoorMode: is.oneOf("fixed", "two") },

  ...{ lowerDoorHeight: is.sizeOrZero, lowerHeight: is.sizeOrZero, fridgeHeight: is.sizeOrZero },
  ...{ ovenOpening: is.sizeOrZero, microOpening: is.sizeOrZero },
  topDoorType: is.oneOf("classic", "flap"),
  interiorType: is.oneOf("shelves", "drawers", "column"),
  ...{ internalDrawerM: is.count(20), internalDrawerD: is.count(20) },

  ...{ liftSystem: is.text, hfArmClearance: is.sizeOrZero, hkxsSides: is.count(2) },
  ...{ frontWeightKg: is.sizeOrZero, handleWeightKg: is.sizeOrZero },

  ...uprightProfiles,
  golaBeforeHorizontal: is.record(uprightProfiles),
  ...{ golaColor: is.text, ovenHorizontalGola: is.text },
} satisfies FieldChecks<CabinetItem>;
