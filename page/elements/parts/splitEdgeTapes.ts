import { edgeTapeLabel, partGrainAxes } from "../../hardware/partText";
import { type EdgeSlot, type EdgeTapeSlots, edgeSlots, type PartLine } from "../partListRecords";

export const noTapes: Readonly<EdgeTapeSlots> = {
  "Prva mjera 1": "",
  "Prva mjera 2": "",
  "Druga mjera 1": "",
  "Druga mjera 2": "",
};

/**
 * The tape of each edge of a piece: as its part was changed, else as the text in `edges` says, such as
 * "Prednja U702 1 mm; ostale W960 0,4 mm".
 */
export function splitEdgeTapes(
  line: Pick<PartLine, "name" | "grain" | "w" | "h" | "material" | "edges" | "edgeTapes">,
): EdgeTapeSlots {
  const tapes: EdgeTapeSlots = { ...noTapes, ...line.edgeTapes };
  if (line.edgeTapes) return tapes;

  const fill = (slots: readonly EdgeSlot[], tape: string) => {
    for (const slot of slots) tapes[slot] ||= tape;
  };
  const text = line.edges.trim();
  if (/sve (četiri |4 )?strane/i.test(text)) {
    const inBoardDecor = /strane ABS( u dekoru)?$/i.test(text) ? "ABS" : "";
    fill(edgeSlots, edgeTapeLabel(text, line.material) || inBoardDecor);
    return tapes;
  }
  for (const fragment of text.split(";")) {
    // Without a thickness the text names an edge, but no tape.
    const tape = edgeTapeLabel(fragment, line.material);
    if (tape) fill(namedEdges(fragment.toLowerCase(), line, tapes), tape);
  }
  return tapes;
}

type Pair = readonly [EdgeSlot, EdgeSlot];
const alongGrain: Pair = ["Prva mjera 1", "Prva mjera 2"];
const acrossGrain: Pair = ["Druga mjera 1", "Druga mjera 2"];

function namedEdges(
  text: string,
  line: Pick<PartLine, "name" | "grain" | "w" | "h">,
  tapes: EdgeTapeSlots,
): readonly EdgeSlot[] {
  const grainAlongW = partGrainAxes(line).firstAxis === "w";
  const alongW = grainAlongW ? alongGrain : acrossGrain;
  const alongH = grainAlongW ? acrossGrain : alongGrain;
  const [long, short] = line.w >= line.h ? [alongW, alongH] : [alongH, alongW];

  if (text.includes("ostal")) return edgeSlots;
  const cutEnds = /(\d) rezani kraj/.exec(text);
  if (cutEnds) return acrossGrain.slice(0, Number(cutEnds[1]));
  // A table's leg: its height is listed first.
  if (text.includes("dvije visine i donja širina")) return [...alongW, alongH[0]];
  if (text.includes("obje duže")) return long;
  const shortEdges = text.includes("dvije kraće") ? short : [];
  if (/(jedna|jedan|gornja) duž/.test(text)) return [long[0], ...shortEdges];
  if (shortEdges.length > 0) return shortEdges;

  // The front edge of a carcass panel runs along its grain. The texts call it the longer one, but it
  // is the shorter one on a narrow shelf, or on the side of a unit that is deeper than high.
  if (/prednj.*stražnj/.test(text)) return alongGrain;
  if (text.includes("prednj")) return [alongGrain[0]];
  if (text.includes("stražnj")) return [alongGrain[1]];
  if (/tri (ruba|strane)/.test(text)) {
    const taped = edgeSlots.filter((slot) => tapes[slot] !== "").length;
    return edgeSlots.filter((slot) => tapes[slot] === "").slice(0, Math.max(0, 3 - taped));
  }
  return ["Prva mjera 1"];
}
