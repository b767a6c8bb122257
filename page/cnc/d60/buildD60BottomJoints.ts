/*
 * Derives the joints of a cabinet's bottom and of its front and rear ties against both sides, from
 * the panels' sizes and the selected joint kinds. bottomEnds and tieEnds check the panels and list
 * the ends that can be joined, and jointsOf turns each end into connectors and, where its profile
 * has them, cam housings. The joint engine places the connectors in one run and each set of
 * housings in a run of its own. Findings from the checks and from the engine are gathered into one
 * list, and a rejected end doesn't stop the others.
 */
import {
  type CncJoint,
  type JointEngineAudit,
  type JointFinding,
  noOperations,
  replayOperationKinds,
  runJointEngine,
} from "../audit/jointEngine";
import type { JointMode } from "../cncSettings";
import { areSizes, partById, type Uv } from "../faces";
import { camInset, type JointOperation, sideJointProfile } from "../joints/sideJointProfile";
import { type D60Side, d60Sides, type PlacedPart } from "./d60Parts";

/** A side that is absent gets no joints. */
export interface JointSelection {
  left?: string;
  right?: string;
  minifix?: unknown;
}

/**
 * From the joint kind in a selection to the mode in the CNC settings. auditSavedCncSettings also
 * searches it by mode, so two kinds must not share one.
 */
export const d60JointModes: ReadonlyMap<string, JointMode> = new Map([
  ["lamello", "standard"],
  ["dowel", "dowel_glue"],
  ["dowel_cam", "dowel_cam"],
]);

/**
 * Both fields are absent when there is no bottom, because that result is returned before the
 * engine runs.
 */
export interface D60Joints extends Omit<JointEngineAudit, "notes"> {
  selection?: Record<"left" | "right", string | null>;
  notes?: string[];
}

/** One end of the bottom or of a tie against a side. */
interface PanelEnd {
  /** The start of its joints' ids. */
  name: string;
  kind: string;
  at: D60Side;
  panel: PlacedPart;
  /** The point of the side's inner face that the panel's front edge meets. */
  front: Uv;
  /** A rear tie is measured from its rear edge. */
  fromRear?: boolean;
}

const status = "ADVISORY_RULES_NOT_MACHINE_READY";

export function buildD60BottomJoints(
  parts: readonly PlacedPart[],
  selection: JointSelection,
): D60Joints {
  const bottom = partById(parts, "cabinet-bottom");
  if (!bottom) {
    const findings = [{ issue: "Nedostaje pod elementa" }];
    return {
      status,
      machineReady: false,
      findings,
      jointCount: 0,
      operationCount: 0,
      operations: [],
    };
  }
  const findings: JointFinding[] = [];
  const ends = [
    ...bottomEnds(parts, bottom, selection, findings),
    ...tieEnds(parts, bottom, selection, findings),
  ];
  const joints = ends.map(jointsOf);
  const engine = runJointEngine(
    parts,
    joints.map(({ connectors }) => connectors),
  );
  const operations = [...engine.operations];
  // The empty side of a housing joint is expected to raise noOperations, so that issue alone is
  // dropped. The separate runs keep the same issue visible for connectors, where it does matter.
  // Any other problem leaves out the housings of that end but not its connectors.
  for (const { housings } of joints) {
    if (!housings) continue;
    const placed = runJointEngine(parts, [housings]);
    const problems = placed.findings.filter(({ issue }) => issue !== noOperations);
    findings.push(...problems);
    if (problems.length === 0) operations.push(...placed.operations);
  }
  // The joint count comes from the connector run, so housings add to the operations but not to the
  // joints. The operation count is taken again here for that reason.
  return {
    ...engine,
    status,
    operationCount: operations.length,
    operations,
    findings: [...findings, ...engine.findings],
    selection: { left: selection.left ?? null, right: selection.right ?? null },
    notes: [
      ...engine.notes,
      "Obrade su izvedene iz dimenzija i eksplicitno zadanih vrsta spojnica, a NE iz CNC pregleda.",
      "Pod i oba stvarna veznika: potpuni profili uključuju vijke i Minifix na tri stvarne plohe.",
      "Nije strojni program i nije zamjena za postojeće bušenje.",
    ],
  };
}

function bottomEnds(
  parts: readonly PlacedPart[],
  bottom: PlacedPart,
  selection: JointSelection,
  findings: JointFinding[],
): PanelEnd[] {
  return d60Sides.flatMap((at) => {
    const kind = selection[at.side];
    // A side that was not selected is skipped silently, while an unknown kind is reported by
    // bottomIssue.
    if (kind === undefined) return [];
    const side = partById(parts, at.partId);
    const issue = bottomIssue(side, bottom, kind);
    if (issue) findings.push({ side: at.side, issue });
    if (issue || !side) return [];
    return [{ name: "bottom", kind, at, panel: bottom, front: frontOnSide(bottom, side) }];
  });
}

/**
 * Gives the height of the panel's centre and the depth of its front edge, both from the side's min
 * edges. For a side of 720 × 560 centred at (360, 280) and a bottom 18 thick and 540 deep centred
 * at (9, 270), this is [9, 0].
 */
function frontOnSide(panel: PlacedPart, side: PlacedPart): Uv {
  const onSide = (axis: 1 | 2) =>
    panel.centerInElementMm[axis] - side.centerInElementMm[axis] + side.dimensionsMm[axis] / 2;
  return [onSide(1), onSide(2) - panel.dimensionsMm[2] / 2];
}

function bottomIssue(
  side: PlacedPart | undefined,
  bottom: PlacedPart,
  kind: string,
): string | null {
  if (!side) return "Nedostaje bočna stranica";
  if (!d60JointModes.has(kind)) return "Nepoznat ili nedostajući tip spoja";
  const [sideThickness, , sideDepth] = side.dimensionsMm;
  const [, thickness, depth] = bottom.dimensionsMm;
  // The bottom must be 20 mm less deep than the side, within 0.05: 560 goes with 540.
  const fits =
    areSizes(side.dimensionsMm) &&
    areSizes(bottom.dimensionsMm) &&
    Math.abs(sideDepth - depth - 20) <= 0.05 &&
    Math.min(sideThickness, thickness) >= 8 &&
    depth >= 130;
  return fits ? null : "Dimenzije ploča nisu kompatibilne s referentnim pravilom D60";
}

function tieEnds(
  parts: readonly PlacedPart[],
  bottom: PlacedPart,
  selection: JointSelection,
  findings: JointFinding[],
): PanelEnd[] {
  return ["tie-front", "tie-rear"].flatMap((name) => {
    const tie = partById(parts, name);
    // A missing tie is no fault and gives no finding.
    if (!tie) return [];
    const [width, thickness] = tie.dimensionsMm;
    // A tie must have exactly the bottom's width and thickness.
    if (
      !areSizes(tie.dimensionsMm) ||
      width !== bottom.dimensionsMm[0] ||
      thickness !== bottom.dimensionsMm[1]
    ) {
      findings.push({ partId: name, issue: "Veznik nije kompatibilan s dimenzijama poda" });
      return [];
    }
    return d60Sides.flatMap((at) => {
      const [kind = "", side] = [selection[at.side], partById(parts, at.partId)];
      // No finding is needed here, since bottomEnds has already reported a selected side that is
      // missing or has an unknown kind.
      if (!side || !d60JointModes.has(kind)) return [];
      const front = frontOnSide(tie, side);
      return [{ name, kind, at, panel: tie, front, fromRear: name === "tie-rear" }];
    });
  });
}

/** Cam housings lie on a third face, so they make a joint of their own whose other side is empty. */
function jointsOf(end: PanelEnd): { connectors: CncJoint; housings: CncJoint | null } {
  const { name, kind, at, panel, front, fromRear } = end;
  const [width, thickness, depth] = panel.dimensionsMm;
  // The assertion relies on bottomEnds and tieEnds, which let through only kinds that are in
  // d60JointModes.
  const profile = sideJointProfile(depth, d60JointModes.get(kind), at.side, thickness)!;
  // On a rear tie the profile is mirrored in depth: with a depth of 100, an operation at 30 lands
  // 70 from the front edge. Both panels and the housings use this same rule, which keeps them
  // aligned.
  const place = (operations: readonly JointOperation[], [u, v]: Uv) =>
    operations.map(({ type, along, depth: depthMm }) => ({
      type: replayOperationKinds[type],
      uvMm: [u, v + (fromRear ? depth - along : along)],
      depthMm,
    }));
  const isHousing = ({ type }: JointOperation) => type === "cam_housing";
  const inEnd = profile.joiningPanelOperations.filter((operation) => !isHousing(operation));
  // Housings lie the same distance from whichever end is joined, so for the right side the inset
  // is taken off the panel's width.
  const housingU = at.side === "left" ? camInset : width - camInset;
  const housings = place(profile.joiningPanelOperations.filter(isHousing), [housingU, 0]);
  const stem = `d60-${name}-${at.side}`;
  // The connectors in the panel's end lie at half its thickness. They meet those in the side
  // because frontOnSide gives the height of the panel's centre.
  return {
    connectors: {
      id: `${stem}-${name === "bottom" && kind === "dowel_cam" ? "minifix-side" : kind}`,
      kind,
      sides: [
        { partId: at.partId, face: at.face, operations: place(profile.sidePanelOperations, front) },
        { partId: panel.id, face: at.matingFace, operations: place(inEnd, [thickness / 2, 0]) },
      ],
    },
    housings:
      housings.length === 0
        ? null
        : {
            id: `${stem}-cam-housing`,
            sides: [
              { partId: panel.id, face: "Y+", operations: housings },
              { partId: at.partId, face: "X+" },
            ],
          },
  };
}
