/*
 * Writes a program as MPR text: a header, the panel's size as L, B and D, then one block for each
 * step and a closing "!". Slots and grooves share the Nuten block, while a drilling is BohrVert on
 * a broad face and BohrHoriz on an edge.
 */
import {
  type CncProgram,
  cutPath,
  edgeOf,
  formatCncNumber,
  type ProgramStep,
  programText,
} from "./cncProgram";

/** woodWOP's BM is the way that the drill travels: into the edge at X = 0 it goes towards +X. */
const drillDirections = { "X-": "XP", "X+": "XM", "Y-": "YP", "Y+": "YM" };

/**
 * Quotes are added here, so callers pass bare strings. Null becomes "0".
 */
const fields = (values: Record<string, string | number | null>) =>
  Object.entries(values).map(
    ([name, value]) => `${name}="${typeof value === "string" ? value : formatCncNumber(value)}"`,
  );

/** HOMAG woodWOP. */
export function writeMprProgram(program: CncProgram): string {
  const { length, width, thin } = program.plan;
  // The KM pairs need separate calls to `fields`, because one object can hold the key KM just
  // once.
  return programText([
    "[H",
    ...fields({ VERSION: "4.0", OP: 1 }),
    "[001",
    ...fields({ L: length, KM: "Duljina" }),
    ...fields({ B: width, KM: "Sirina" }),
    ...fields({ D: thin, KM: "Debljina" }),
    "<100 \\WerkStck\\",
    ...fields({ LA: "L", BR: "B", DI: "D" }),
    ...program.operations.flatMap((step) => block(step, program)),
    "!",
  ]);
}

function block(step: ProgramStep, program: CncProgram): string[] {
  const path = cutPath(step);
  if (path) {
    const { start, end, width, depth } = path;
    return [
      "<109 \\Nuten\\",
      ...fields({ XA: start[0], YA: start[1], XE: end[0], YE: end[1], NB: width }),
      ...fields({ RK: "NOWRK", EM: "MOD0", TI: depth, MN: "GL", OP: 1, EN: 1 }),
    ];
  }
  const { op, loc, broad } = step;
  const at = { XA: loc.x, YA: loc.y };
  const drill = { DU: op.diameterMm, TI: op.depthMm, AN: 1 };
  if (broad) return ["<102 \\BohrVert\\", ...fields({ ...at, ...drill })];
  // The drill travels against the edge's sign: edge X+ is entered towards -X, so BM is XM.
  // `edgeOf` first turns the part's face into a machine edge.
  const BM = drillDirections[edgeOf(program)];
  return ["<103 \\BohrHoriz\\", ...fields({ ...at, ZA: loc.z, BM, ...drill })];
}
