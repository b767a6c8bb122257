import { isJointMode, type JointMode } from "../cncSettings";
import { isPositive, roundAll, spreadEvenly } from "../measures";

export type ConnectorKind = "screw" | "biscuit" | "dowel" | "cam";
type ByKind<Value> = Partial<Record<ConnectorKind, Value>>;

/** `edge`: from the ends of the joint to the outer connectors. `pitch`: the least between two. */
export const connectorSpacingRules: Record<JointMode, ByKind<{ edge: number; pitch: number }>> = {
  standard: { screw: { edge: 25, pitch: 150 }, biscuit: { edge: 65, pitch: 180 } },
  dowel_glue: { dowel: { edge: 20, pitch: 110 } },
  dowel_cam: { dowel: { edge: 20, pitch: 140 }, cam: { edge: 50, pitch: 220 } },
};

/** The usual rail is too narrow for the rules above, so its connectors have fixed places. */
const railWidth = 100;
const railConnectors = { screw: [25], biscuit: [65], dowel: [20, 80], cam: [50] };

export interface ConnectorSpacing {
  length: number;
  mode: string;
  holes: ByKind<number[]>;
  counts: ByKind<number>;
}

export interface Connector {
  kind: ConnectorKind;
  along: number;
}

export const byKind = <Value>(record: ByKind<Value>): [ConnectorKind, Value][] =>
  Object.entries(record) as [ConnectorKind, Value][];

/** An unknown mode is spaced like the standard one. Null for a joint without a length. */
export function connectorSpacing(length: number, mode = "standard"): ConnectorSpacing | null {
  if (!isPositive(length)) return null;
  const spacing: ConnectorSpacing = { length, mode, holes: {}, counts: {} };
  const rules = connectorSpacingRules[isJointMode(mode) ? mode : "standard"];
  for (const [kind, { edge, pitch }] of byKind(rules)) {
    const positions =
      length === railWidth ? [...railConnectors[kind]] : spacedPositions(length, edge, pitch);
    spacing.holes[kind] = positions;
    spacing.counts[kind] = positions.length;
  }
  return spacing;
}

export function spacedPositions(
  length: number,
  edge: number,
  pitch: number,
  count?: number,
): number[] {
  const span = length - 2 * edge;
  if (span < 0 && count !== 1) return [];
  const fitting = Math.max(2, Math.floor(span / pitch + 1e-8) + 1);
  return roundAll(spreadEvenly(edge, length - edge, count ?? fitting), 1);
}

/** Half the room that a connector takes along its joint. A cam's is that of its housing. */
const reach: Record<ConnectorKind, number> = { screw: 2.5, biscuit: 28, dowel: 4, cam: 7.5 };

/** Two slots that run into each other only make a longer slot. */
export const clash = (a: Connector, b: Connector): boolean =>
  Math.abs(a.along - b.along) < reach[a.kind] + reach[b.kind] &&
  !(a.kind === "biscuit" && b.kind === "biscuit");

/**
 * Each kind is spaced on its own, so two can meet, most often in the middle of the joint. A cam's
 * bolt would not hold in a dowel's hole, so the connector that pulls the joint tight keeps the place.
 */
export function withoutClashes(holes: ByKind<number[]> = {}): ByKind<number[]> {
  const kept: Connector[] = [];
  for (const kind of ["cam", "screw", "dowel", "biscuit"] as const) {
    for (const along of holes[kind] ?? []) {
      if (!kept.some((other) => clash({ kind, along }, other))) kept.push({ kind, along });
    }
  }
  const positionsOf = (kind: ConnectorKind) =>
    kept.filter((connector) => connector.kind === kind).map(({ along }) => along);
  return Object.fromEntries(byKind(holes).map(([kind]) => [kind, positionsOf(kind)]));
}

/** All connectors in one list, kind after kind. */
export const connectorsOf = (holes: ByKind<number[]> = {}): Connector[] =>
  byKind(holes).flatMap(([kind, positions]) => positions.map((along) => ({ kind, along })));
