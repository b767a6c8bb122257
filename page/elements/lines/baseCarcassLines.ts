/*
 * Turns the boards of a base unit's carcass into lines of the part list. The carcass decides which
 * boards exist, and each optional one adds a line only when present. Sizes are read from the
 * boards along two named axes, so the list follows the geometry. The back is listed by a function
 * of its own.
 */
import { cutSizes } from "../boards";
import type { PartLine } from "../partListRecords";
import type { BaseCarcass } from "../units/baseCarcass";
import { hardboardBackLine } from "./hardboardBackLine";
import { boards } from "./kitchenBoards";

export const sideEdges = "Prednja U702 1 mm; ostale W960 0,4 mm";
export const capEdges = "Prednja U702 1 mm; stražnja W960 0,4 mm";

export const golaSideNote = "Urez za gornji L profil prema tehničkoj skici";

/** Notes of one kind of unit. */
interface CarcassNotes {
  /**
   * Both notes are optional; without one the line gets no `note` at all.
   */
  side?: string;
  bottom?: string;
}

/** Boards of a base unit's carcass, without its back. */
export function baseCarcassLines(carcass: BaseCarcass, notes: CarcassNotes = {}): PartLine[] {
  const { sides, bottom, top, frontTie, rearTie, sinkRail, sinkBack } = carcass;
  // Notches in the carcass mark a GOLA unit, which changes edges and note of the top and the front
  // tie.
  const gola = carcass.notches.length > 0;
  // Spread first into each line, so that a line can override it, as the sides do with `qty: 2`.
  const corpus = { group: "Korpus", qty: 1, material: boards.carcass };
  const behindProfile = gola
    ? { edges: "Prednja i stražnja duža MEL u boji korpusa", note: "Uvučen iza GOLA profila" }
    : { edges: capEdges };

  // One side is measured for both, which relies on the two having equal sizes.
  const lines: PartLine[] = [
    {
      ...corpus,
      name: "Bočna stranica",
      qty: 2,
      ...cutSizes(sides[0], "z", "y"),
      edges: sideEdges,
      ...noteOf(notes.side),
    },
    {
      ...corpus,
      name: "Pod",
      ...cutSizes(bottom, "x", "z"),
      edges: capEdges,
      ...noteOf(notes.bottom),
    },
  ];
  if (top) lines.push({ ...corpus, name: "Strop", ...cutSizes(top, "x", "z"), ...behindProfile });
  if (frontTie) {
    // This tie lies flat, hence x and z; the sink rail below stands upright and is measured in x
    // and y.
    const size = cutSizes(frontTie, "x", "z");
    lines.push({ ...corpus, name: "Prednji veznik", ...size, ...behindProfile });
  }
  const rearTieEdges = "Obje duže W960 0,4 mm";
  if (rearTie) {
    const size = cutSizes(rearTie, "x", "z");
    lines.push({ ...corpus, name: "Zadnji veznik", ...size, edges: rearTieEdges });
  }
  if (sinkRail) {
    // Has the same name as the flat rear tie; the note tells them apart.
    lines.push({
      ...corpus,
      name: "Zadnji veznik",
      ...cutSizes(sinkRail, "x", "y"),
      edges: rearTieEdges,
      note: "Postavlja se okomito",
    });
  }
  if (sinkBack) {
    lines.push({
      ...corpus,
      name: "Leđa sudopera",
      ...cutSizes(sinkBack, "x", "y"),
      edges: "Gornja duža W960 0,4 mm",
      note: "Od poda elementa prema gore",
    });
  }
  return lines;
}

/** The hardboard back; sink units have none. */
export function baseBackLines({ back }: BaseCarcass): PartLine[] {
  return back ? [hardboardBackLine("Leđa elementa", back)] : [];
}

/**
 * Gives an object to spread, so a missing note leaves no `note: undefined` behind.
 */
const noteOf = (note: string | undefined) => (note ? { note } : {});
