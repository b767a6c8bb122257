/*
 * Adds the mounting holes for the chosen hanger to each carcass side, measured down from the
 * side's top edge. The lama holes go by the side's rear edge, while the Camar 807 holes go by the
 * rear groove and so depend on the same z that the groove is drawn at.
 */
import { type CarcassSide, holds } from "../partBox";
import { provisional, unverified } from "./cncMarker";
import { rearGroove, rearGrooveDepth } from "./grooves";
import { addSidePanelHole, type PreviewRun } from "./previewRun";

const lamaHole = { type: "lama_pilot", diameter: 5, depth: null, ...provisional };
const camarHole = {
  type: "camar807_mount",
  diameter: 10,
  depth: 11,
  reference:
    "CAMAR 807: 50/114 mm from side top; 20/52 mm toward front from inner edge of actual 4-mm rear groove; mirrored",
  ...unverified,
};

/** The Camar 806 of wall units is screwed on and needs no holes. */
export function addHangerHoles(run: PreviewRun): void {
  for (const side of run.carcassSides) {
    if (run.settings.hanger === "lama") addLamaHoles(run, side);
    if (run.settings.hanger === "camar807") addCamarHoles(run, side);
  }
}

function addLamaHoles(run: PreviewRun, side: CarcassSide): void {
  const { max } = side.part;
  for (const down of [50, 82]) {
    addSidePanelHole(run, side, { y: max.y - down, z: max.z - 17 }, lamaHole);
  }
}

function addCamarHoles(run: PreviewRun, side: CarcassSide): void {
  const grooveZ = rearGrooveDepth(run, side.part, "side");
  // Without a back there is no groove to measure from, so the side gets no holes.
  if (grooveZ === null) return;
  const grooveEdge = grooveZ - rearGroove.width / 2;
  // With the groove's middle at 278 its front edge is 276, which gives lines at 256 and 224. A
  // line less than 5 mm inside the side is dropped.
  const lines = [grooveEdge - 20, grooveEdge - 52].filter((z) => holds(side.part, "z", z, 5));
  for (const down of [50, 114]) {
    for (const z of lines) addSidePanelHole(run, side, { y: side.part.max.y - down, z }, camarHole);
  }
}
