/*
 * Writes a program as G-code lines for one control: a header, then for each step a plunge, a
 * straight cut if it has a path, and a retract. Z0 is the top of the board, so depths are written
 * as negative Z. Steps keep their given order, and the tool last announced is remembered between
 * them.
 */
import { type CncProgram, cutPath, formatCncNumber, programText } from "./cncProgram";

const retract = "G0 Z15";

/** Goes to the point at the safe height, down to just above the board, and into it. */
const plunge = ([x, y]: readonly string[], depth: string) => [
  retract,
  `G0 X${x} Y${y}`,
  "G0 Z3",
  `G1 Z-${depth} F100`,
];

/** G-code for simulation in Mach3 or Mach4. Comments are plain ASCII, which every control reads. */
export function writeMachGcode({ plan, operations }: CncProgram, control: 3 | 4): string {
  // G21 and G90 select millimetres and absolute positions, which the coordinates below rely on.
  const lines = [
    `(Veltrano Mach${control} - SIMULACIJA; NIJE ZA PROIZVODNJU)`,
    "(Odabrana ploha prema gore; Z0 povrsina materijala; X0 Y0 donji lijevi kut)",
    `(PL0CA ${[plan.length, plan.width, plan.thin].map(formatCncNumber).join(" X ")} mm)`,
    "(OBAVEZNO odabrati alat u simulatoru za pojedinu grupu promjera)",
    "G21 G90 G17 G40 G49 G80",
    retract,
  ];
  let announced: string | undefined;
  // Compares diameters as written text, so two values that round to the same three decimals count
  // as one tool.
  const announceTool = (diameter: string) => {
    // A null diameter arrives here as "0", so it is stopped as well.
    if (!(Number(diameter) > 0)) throw new Error("Nedostaje promjer alata");
    if (diameter !== announced) lines.push(`(ALAT PROMJER ${diameter} mm - podesiti u simulatoru)`);
    announced = diameter;
  };

  for (const step of operations) {
    const path = cutPath(step);
    // A slot in an edge passes, because `cutPath` lays it along X for simulation. An edge drilling
    // has no path and throws, and so does a groove in an edge.
    if (!step.broad && path?.kind !== "slot") {
      throw new Error("Mach ne podrzava bocna busenja u ovom postprocesoru");
    }
    if (!path) {
      const { op, loc } = step;
      const [diameter, depth] = [op.diameterMm, op.depthMm].map(formatCncNumber);
      announceTool(diameter);
      lines.push(
        `(BUSENJE FI${diameter} DUBINA${depth})`,
        ...plunge([loc.x, loc.y].map(formatCncNumber), depth),
        retract,
      );
      continue;
    }
    const { start, end, width, depth } = path;
    if (path.kind === "groove") announceTool(width);
    lines.push(
      path.kind === "groove"
        ? `(UTOR ${width} mm, dubina ${depth} mm)`
        : "(LAMELLO 20: PROBNA RAVNA PUTANJA GLODALOM FI4; NIJE PUTANJA KRUZNOG DISKA)",
      ...plunge(start, depth),
      `G1 X${end[0]} Y${end[1]} F180`,
      retract,
    );
  }
  // With no steps the result is still a complete program: header, retract and M30.
  return programText([...lines, retract, "M30"]);
}
