/*
 * Lists the machine formats and hands a program to the writer of the one chosen by id. A new
 * format needs an entry in the list and a writer that turns a `CncProgram` into text.
 */
import type { CncFormat, CncProgram } from "./formats/cncProgram";
import { writeCixProgram } from "./formats/writeCixProgram";
import { writeMachGcode } from "./formats/writeMachGcode";
import { writeMprProgram } from "./formats/writeMprProgram";

/**
 * Mach3 and Mach4 share one writer and differ by the control number passed to it. `drillsEdges` is
 * false because that writer throws on an edge drilling.
 */
const mach = (control: 3 | 4): CncFormat => ({
  id: `mach${control}`,
  name: `Mach${control} (G-kod)`,
  ext: "nc",
  drillsEdges: false,
  write: (program) => writeMachGcode(program, control),
});

/** The formats of machine programs; the header's "CNC izvoz" has one entry for each. */
export const cncFormats: readonly CncFormat[] = [
  { id: "homag", name: "HOMAG / woodWOP", ext: "mpr", drillsEdges: true, write: writeMprProgram },
  {
    id: "biesse",
    name: "Biesse / CIX",
    ext: "cix",
    drillsEdges: true,
    edgeDrillingCaution:
      "Bočna bušenja u CIX datotekama nisu potvrđena: provjeri stranu i položaj svake rupe.",
    write: writeCixProgram,
  },
  mach(3),
  mach(4),
];

/**
 * Ids must match exactly, case included. An unknown one throws, so callers need no check for
 * undefined.
 */
export function cncFormatOf(formatId: string): CncFormat {
  const format = cncFormats.find(({ id }) => id === formatId);
  if (!format) throw new Error("Nepoznat CNC format");
  return format;
}

export const writeCncProgram = (formatId: string, program: CncProgram): string =>
  cncFormatOf(formatId).write(program);
