/*
 * Declares, field by field, the checks that a stored plinth, double bottom or worktop has to pass.
 * The plinth's checks are the base that the other two spread, so a change there reaches all three.
 */
import type {
  DoubleBottomItem,
  PlinthItem,
  RunSegment,
  WorktopItem,
} from "../../../shell/project/projectRecord";
import { type FieldChecks, is } from "../../../shell/valueChecks";

const place = { x: is.required(is.number), z: is.required(is.number) };
const length = is.required(is.sizeOrZero);

const storedSegment = {
  ...place,
  length,
  ...{ depth: is.sizeOrZero, elevation: is.number, rotation: is.number },
  arms: is.record({ left: length, right: length }),
} satisfies FieldChecks<RunSegment>;

export const storedPlinth = {
  material: is.text,
  autoLayout: is.flag,
  segments: is.list(is.record(storedSegment), 1000),
} satisfies FieldChecks<PlinthItem>;

export const storedDoubleBottom = {
  ...storedPlinth,
  thickness: is.sizeOrZero,
  layoutWarnings: is.list(is.text),
} satisfies FieldChecks<DoubleBottomItem>;

const blank = is.record({ length, depth: length });

/**
 * Later keys win over spread ones, so a key repeated here would replace the plinth's check. A
 * stored diagonal cut must have its main blank, while its patch may be null.
 */
export const storedWorktop = {
  ...storedPlinth,
  ...{ thickness: is.sizeOrZero, stockDepth: is.sizeOrZero, stockLength: is.sizeOrZero },
  preserveSavedSegments: is.flag,
  ...{ leftAgainstWall: is.flag, rightAgainstWall: is.flag },
  diagonalCutParts: is.record({
    main: is.required(blank),
    patch: is.either(blank, is.oneOf(null)),
    operations: is.list(is.record({ points: is.list(is.record(place)) })),
  }),
} satisfies FieldChecks<WorktopItem>;
