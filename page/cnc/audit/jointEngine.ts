/*
 * Turns joint rules into operations placed on panel faces, and reports what it can't place. A
 * joint passes the checks on its id and its two sides first; then each side has its rasters
 * expanded into single points, and each point is checked and placed on its own. A fault therefore
 * costs only the joint, raster or point it belongs to, and the rest still gives operations.
 * Results are local panel coordinates, never machine coordinates.
 */
import { isRecord } from "../../shell/isRecord";
import {
  areSizes,
  type Face,
  faceSize,
  isFace,
  isOnFace,
  isUv,
  localPoint,
  partById,
  type SizedPart,
  type Uv,
  type Xyz,
} from "../faces";
import { isBetween, isPositive, roundAll, spreadEvenly } from "../measures";
import { type Diagnostic, diagnosticOnly } from "./auditRecords";

/**
 * Keys are the kinds that a joint's operations name; `type` is the name written to the result. A
 * null diameter marks kinds for which the table gives no diameter.
 */
export const jointOperationKinds = {
  dowel: { type: "dowel", diameterMm: 8 },
  screw: { type: "screw_through", diameterMm: 5 },
  lamello: { type: "biscuit_slot", diameterMm: null },
  cam: { type: "cam_housing", diameterMm: 15 },
  cam_channel: { type: "cam_bolt_channel", diameterMm: 8 },
  pilot: { type: "pilot", diameterMm: 5 },
  hinge: { type: "hinge_cup", diameterMm: 35 },
  groove: { type: "groove", diameterMm: null },
  pocket: { type: "pocket", diameterMm: null },
} as const;
type JointOperationKind = keyof typeof jointOperationKinds;

/** The engine's kind for each operation type of a side joint. */
export const replayOperationKinds: Readonly<Record<string, JointOperationKind | undefined>> = {
  dowel_side: "dowel",
  dowel_end: "dowel",
  screw_through: "screw",
  screw_pilot: "screw",
  biscuit_slot: "lamello",
  cam_housing: "cam",
  cam_bolt_channel: "cam_channel",
  cam_bolt_pilot: "pilot",
};

/** Joints may come from a stored item, so the engine checks every field and reports what is wrong. */
export interface CncJoint {
  id?: string;
  kind?: string;
  sides?: readonly JointSide[];
}

export interface JointSide {
  partId?: string;
  face?: string;
  operations?: readonly FaceOperation[];
  patterns?: readonly ParametricRaster[];
  pattern?: ParametricRaster;
}

interface FaceOperation {
  type?: string;
  /**
   * Measured from the face's minimum edges, not from its centre.
   */
  uvMm?: readonly number[];
  depthMm?: number | null;
}

/** `count` points from `fromMm` to `toMm` along `axis`, at `fixedMm` on the other axis. */
export interface ParametricRaster {
  type: string;
  axis: string;
  count: number;
  fromMm: number;
  toMm: number;
  fixedMm: number;
  depthMm: number;
}

export interface JointEngineOperation {
  jointId: string;
  partId: string;
  manufacturingId: string | null;
  face: Face;
  kind: JointOperationKind;
  type: string;
  diameterMm: number | null;
  depthMm: number;
  /**
   * The same point as `localPointMm`, counted from another origin: on a face 720 long, 20 from the
   * edge is -340 from the panel's centre.
   */
  uvFromMinEdgeMm: Uv;
  localPointMm: Xyz;
  status: typeof diagnosticOnly;
}

export interface JointFinding {
  jointId?: string;
  side?: string;
  partId?: string;
  issue: string;
}

export interface JointEngineAudit extends Diagnostic {
  jointCount: number;
  operationCount: number;
  findings: JointFinding[];
  operations: JointEngineOperation[];
}

export const noOperations = "Nisu definirane CNC operacije";
const noSuchFace = "Nepostojeća ploha ili dimenzije ploče";

/** The entries of a stored list; one that is no record becomes an empty one, which fails the checks. */
const recordsOf = <Entry>(list: readonly Entry[] | undefined): Entry[] =>
  Array.isArray(list) ? list.map((entry) => (isRecord(entry) ? entry : {}) as Entry) : [];

/**
 * Doesn't throw for a damaged entry: `recordsOf` replaces it with an empty record, which then
 * fails the check for two sides.
 */
export function runJointEngine(
  parts: readonly SizedPart[],
  joints: readonly CncJoint[],
): JointEngineAudit {
  const findings: JointFinding[] = [];
  const operations: JointEngineOperation[] = [];
  const seen = new Set<string>();

  const runSide = (jointId: string, side: JointSide) => {
    const report = (issue: string) => findings.push({ jointId, partId: side.partId, issue });
    const part = partById(parts, side.partId);
    // Without the part there are no sizes to place anything on, so this side ends here, while the
    // joint's other side still runs.
    if (!part) return report("Ploča ne postoji");
    const expanded = expandJointSide(side, part);
    expanded.errors.forEach(report);
    // Keeps a side whose raster has already been reported from also being reported as empty.
    if (expanded.errors.length + expanded.operations.length === 0) report(noOperations);
    for (const operation of expanded.operations) {
      const placed = placeFaceOperation(part, side.face, operation, jointId);
      if ("error" in placed) report(placed.error);
      else operations.push(placed);
    }
  };

  recordsOf(joints).forEach((joint, index) => {
    // Made a string so that ids 7 and "7" count as the same joint. A missing id takes the place in
    // the list, counted from 1.
    const jointId = String(joint.id ?? `joint-${index + 1}`);
    const sides = recordsOf(joint.sides);
    const issue = seen.has(jointId) ? "Ponovljeni identitet spoja" : sidesIssue(sides);
    // Added even when the joint was rejected, so a later joint with that id is still reported as
    // repeated.
    seen.add(jointId);
    if (issue) findings.push({ jointId, issue });
    else for (const side of sides) runSide(jointId, side);
  });

  // `jointCount` includes rejected joints, so it can be above zero while `operationCount` is zero.
  return {
    status: diagnosticOnly,
    machineReady: false,
    jointCount: joints.length,
    operationCount: operations.length,
    findings,
    operations,
    notes: [
      "Koordinate su lokalne po plohi, nisu koordinate stroja.",
      "Smjer glodanja, zrcaljenje, putanje utora i sudari alata nisu potvrđeni.",
      "Parametarski raster nastaje samo iz eksplicitnih pravila spoja.",
      "Stari CNC pregled nije zamijenjen i ne stvara se automatski strojni program.",
    ],
  };
}

/**
 * Two sides that both lack a `partId` compare as equal too and get the message about one panel.
 */
function sidesIssue(sides: readonly JointSide[]): string | null {
  if (sides.length !== 2) return "Spoj mora imati točno dvije strane";
  return sides[0].partId === sides[1].partId ? "Spoj ne može povezivati ploču samu sa sobom" : null;
}

/**
 * Explicit operations come first, then the raster points. `recordsOf` builds a new list, so
 * pushing points into it leaves the stored side unchanged.
 */
export function expandJointSide(
  side: JointSide,
  part: SizedPart,
): { operations: FaceOperation[]; errors: string[] } {
  const operations = recordsOf(side.operations);
  const errors: string[] = [];
  // `patterns` takes precedence over the single `pattern`, even when it is an empty list.
  for (const pattern of recordsOf(side.patterns ?? (side.pattern && [side.pattern]))) {
    const error = rasterError(pattern, side.face, part);
    if (error) {
      errors.push(error);
      continue;
    }
    const { type, axis, count, fromMm, toMm, fixedMm, depthMm } = pattern;
    // From 20 to 520 with a count of 3 this gives 20, 270 and 520; `axis` decides whether they
    // become u or v.
    for (const at of roundAll(spreadEvenly(fromMm, toMm, count), 4)) {
      operations.push({ type, uvMm: axis === "u" ? [at, fixedMm] : [fixedMm, at], depthMm });
    }
  }
  return { operations, errors };
}

/**
 * Leaves the raster's type and depth unchecked; `placeFaceOperation` checks them for each point,
 * so a wrong depth is reported once per point.
 */
function rasterError(pattern: ParametricRaster, face: unknown, part: SizedPart): string | null {
  if (!isFace(face) || !areSizes(part.dimensionsMm)) return noSuchFace;
  const { axis, count, fromMm, toMm, fixedMm } = pattern;
  // The count is limited before any points are made, so a damaged value can't produce an endless
  // list. `Number.isFinite` also rejects numbers stored as text.
  const isValid =
    (axis === "u" || axis === "v") &&
    Number.isInteger(count) &&
    isBetween(count, 1, 1000) &&
    [fromMm, toMm, fixedMm].every(Number.isFinite) &&
    toMm >= fromMm;
  if (!isValid) return "Nevaljan parametarski raster";
  const size = faceSize(part.dimensionsMm, face);
  // Checking both ends is enough, because the other points lie between them on one straight line.
  // An end at 800 on a face 720 long fails.
  const fits = [fromMm, toMm].every((at) =>
    isOnFace(axis === "u" ? [at, fixedMm] : [fixedMm, at], size),
  );
  return fits ? null : "Parametarski raster izvan plohe";
}

/**
 * Returns the first fault found or the finished operation. The order matters: the face and sizes
 * must be valid before the face size can be computed, and the point must be a valid pair before it
 * is compared with it.
 */
export function placeFaceOperation(
  part: SizedPart,
  face: unknown,
  { type = "", uvMm, depthMm }: FaceOperation,
  jointId: string,
): JointEngineOperation | { error: string } {
  const sizes = part.dimensionsMm;
  if (!isFace(face) || !areSizes(sizes)) return { error: noSuchFace };
  if (!isUv(uvMm)) return { error: "Nedostaje lokalna UV koordinata" };
  if (!isOnFace(uvMm, faceSize(sizes, face))) return { error: "Točka je izvan plohe" };
  // Tests own keys only, so an inherited name such as "toString" isn't taken for a kind.
  if (!Object.hasOwn(jointOperationKinds, type)) return { error: "Nepoznata vrsta CNC operacije" };
  if (!isPositive(depthMm)) return { error: "Nedostaje valjana dubina operacije" };
  const kind = type as JointOperationKind;
  // The spread table entry supplies the result's type and diameter: `cam` becomes `cam_housing`
  // with 15. The local point is computed from the unrounded input and rounded once at the end.
  return {
    jointId,
    partId: part.id,
    manufacturingId: part.manufacturingId ?? null,
    face,
    kind,
    ...jointOperationKinds[kind],
    depthMm,
    uvFromMinEdgeMm: roundAll(uvMm, 4),
    localPointMm: roundAll(localPoint(sizes, face, uvMm), 4),
    status: diagnosticOnly,
  };
}
