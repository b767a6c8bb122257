/*
 * Marks the lift fittings of flaps: holes in the cabinet's sides, fixing spots on the fronts and,
 * for HK-XS and HF, the hinges that carry the fronts. `addLiftFittings` settles the system, marks
 * the sides, then picks the flap fronts and hands each to the rule of its system; HF takes its two
 * fronts as a pair. The rules return nothing and append to the marker list of the run they share.
 * Heights are measured down from the top of a side or front, since y grows upwards.
 */
import { middleOn } from "../../elements/geometry";
import { clamp } from "../../shell/arithmetic";
import { type CncItem, isFlapUnit, isOvenUnit } from "../cncItem";
import { isBetween } from "../measures";
import { hasFrontThickness, holds, isNamed, onFace, type PartBox } from "../partBox";
import { hingeCup, provisional, type RuleOperation, spotMark } from "./cncMarker";
import { doorName, hinge, hingePositions } from "./hinges";
import { liftFittingHoles } from "./liftFittingHoles";
import { addCncMarker, addSidePanelHole, type PreviewRun } from "./previewRun";

/** Null for an element without a flap. */
export function liftSystemOf(item: CncItem): string | null {
  const hasFlap = isFlapUnit(item) || (isOvenUnit(item) && item.topDoorType === "flap");
  // An empty string counts as no choice, too. The upper case matters because the rules below and
  // `liftFittingHoles` compare codes exactly.
  return hasFlap ? (item.liftSystem || "HKS").toUpperCase() : null;
}

/**
 * A unit of exactly 500 still has one front. The side holes and the choice of fronts both ask
 * this, so they agree on the number of flaps.
 */
const hasTwoFronts = ({ height = 0 }: CncItem) => height > 500;
/**
 * `||` instead of `??`, so a thickness of 0 also falls through to the next source.
 */
const boardThicknessOf = (item: CncItem) => item.boardThickness || item.thickness || 18;

export function addLiftFittings(run: PreviewRun): void {
  const system = liftSystemOf(run.item);
  if (!system) return;
  addSideHoles(run, system);
  const fronts = flapFronts(run);
  if (system === "HF") {
    // HF needs both fronts. With only one found, as in a unit of up to 500, the side holes already
    // added stay and the fronts get no marks.
    if (fronts.length === 2) addFoldingFrontMarks(run, fronts[0], fronts[1]);
    return;
  }
  for (const front of fronts) {
    if (system === "XS") addHkXsMarks(run, front);
    if (system === "HKS") addHkSMarks(run, front);
    if (system === "HK") addHkTopMarks(run, front);
  }
}

function addSideHoles(run: PreviewRun, system: string): void {
  const topThickness = boardThicknessOf(run.item);
  // Two separate flaps need a set of holes each. HF's two fronts fold together and share one set,
  // so its side counts as undivided.
  const isStacked = isFlapUnit(run.item) && hasTwoFronts(run.item) && system !== "HF";
  for (const side of run.carcassSides) {
    const { min, max, size } = side.part;
    const sideHeight = isStacked ? (size.y - topThickness) / 2 : size.y;
    // For a 700 mm side standing at 0 with 18 mm boards, each half is (700 − 18) / 2 = 341 high
    // and the tops are 700 and 350 − 9 = 341. HKS holes, 74 mm down, then lie at 626 and 267.
    const tops = isStacked ? [max.y, middleOn(side.part, "y") - topThickness / 2] : [max.y];
    const holes = liftFittingHoles({ system, sideHeight, topThickness, internalDepth: size.z });
    for (const top of tops) {
      for (const { fromFront, fromTop, diameter, reference } of holes) {
        const at = { y: top - fromTop, z: min.z + fromFront };
        // Stricter than the check in `addSidePanelHole`, which has no such margin but also drops
        // points beyond the front or rear edge.
        if (!holds(side.part, "y", at.y, 5)) continue;
        addSidePanelHole(run, side, at, {
          type: `lift_preview_${system.toLowerCase()}`,
          diameter,
          depth: null,
          ...provisional,
          reference: `${reference}; samo kontrolna oznaka, NE IZVOZITI U CNC`,
        });
      }
    }
  }
}

/** The highest first. A door on upright hinges in the same unit takes no lift fitting. */
function flapFronts({ item, boxes }: PreviewRun): PartBox[] {
  // What a box moves with outranks its name: one that moves with something other than a flap is
  // out, whatever it is called. The name decides only where `movesWith` is empty.
  const isFlap = (box: PartBox) =>
    box.movesWith
      ? box.movesWith === "flap"
      : isNamed(box, /otklopna fronta/) || isNamed(box, doorName);
  // In a 600 mm unit, boards narrower than 270 mm are left out. `filter` makes a new array, so the
  // sort doesn't reorder the run's boxes.
  return boxes
    .filter(
      (box) => isFlap(box) && hasFrontThickness(box) && box.size.x >= 0.45 * (item.width ?? 0),
    )
    .sort((a, b) => b.max.y - a.max.y)
    .slice(0, hasTwoFronts(item) ? 2 : 1);
}

interface Grid {
  xs: readonly number[];
  ys: readonly number[];
  /** Points closer than this to the front's upper or lower edge are left out. */
  margin?: number;
}

/**
 * Puts the operation at each crossing of the grid on the front's face towards the carcass. The
 * markers are attached, so they turn with the flap. Only the heights are checked against the
 * front; the xs are used as given.
 */
function markFront(run: PreviewRun, front: PartBox, grid: Grid, operation: RuleOperation): void {
  const record = { ...operation, ...provisional };
  for (const x of grid.xs) {
    for (const y of grid.ys.filter((height) => holds(front, "y", height, grid.margin))) {
      addCncMarker(run, onFace(front, ["z", 1], { x, y }), record, { attached: true });
    }
  }
}

const spot = (type: string, reference: string) => ({ type, ...spotMark, reference });
/**
 * The lower x comes first; the one-sided HK-XS relies on that order.
 */
const fromEdges = ({ min, max }: PartBox, inset: number) => [min.x + inset, max.x - inset];
const belowTop = ({ max }: PartBox, distances: number[]) => distances.map((down) => max.y - down);
const beside = (xs: readonly number[], offsets: readonly number[]) =>
  xs.flatMap((x) => offsets.map((offset) => x + offset));

/** Hinges along the upper edge of a front. */
function addTopHinges(
  run: PreviewRun,
  front: PartBox,
  xs: readonly number[],
  { cup, screw }: Record<"cup" | "screw", RuleOperation>,
): void {
  // A front whose top is at 698 gets its cups at 676.5, and the screws lie a little further down.
  const y = front.max.y - hinge.cupInset;
  markFront(run, front, { xs, ys: [y] }, { ...cup, ...hingeCup });
  const screws = { xs: beside(xs, hinge.screwOffsets), ys: [y - hinge.screwInset], margin: 3 };
  markFront(run, front, screws, screw);
}

/** The mounting plates of those hinges, under the carcass's top. */
function addTopPlates(run: PreviewRun, xs: readonly number[], operation: RuleOperation): void {
  // Several boards may bear such a name, so the one wanted must end within 35 mm of the highest
  // side. Without it there are no plates, though the cups in the front remain.
  const sideTop = Math.max(...run.carcassSides.map(({ part }) => part.max.y));
  const top = run.boxes.find(
    (box) => isNamed(box, /strop|gornja ploča|gornji pod/) && Math.abs(box.max.y - sideTop) <= 35,
  );
  if (!top) return;
  for (const x of beside(xs, hinge.plateOffsets)) {
    const at = onFace(top, ["y", -1], { x, z: top.min.z + hinge.plateInset });
    addCncMarker(run, at, { ...operation, ...provisional });
  }
}

function addHkXsMarks(run: PreviewRun, front: PartBox): void {
  // A one-sided fitting keeps only the arm at the lower x.
  const armXs = fromEdges(front, 15.5).slice(0, run.item.hkxsSides === 1 ? 1 : 2);
  markFront(
    run,
    front,
    { xs: armXs, ys: belowTop(front, [125.5, 157.5]), margin: 5 },
    spot(
      "hkxs_front_fixing_spot",
      "Blum HK-XS drvena fronta; 15,5 mm od boka, vertikalno 125,5+D+K / +32 mm; provjeriti FAo",
    ),
  );
  const { x: width, y: height } = front.size;
  // Too low a front has no room for a cup, but it keeps the arm spots marked above.
  if (height - hinge.cupInset < 18) return;
  const xs = hingePositions(front.min.x, width, width >= 1200 ? 4 : width >= 900 ? 3 : 2);
  addTopHinges(run, front, xs, {
    cup: {
      type: "hkxs_hinge_cup_35",
      reference:
        "HK-XS gornje CLIP šarke, Ø35 dubina 13; položaj čašice potvrditi za odabranu šarku",
    },
    screw: spot(
      "hkxs_hinge_fixing_spot",
      "HK-XS šarka: točkanje vijka uz Ø35 čašicu, raster 45 mm; provjeriti odabranu šarku",
    ),
  });
  addTopPlates(
    run,
    xs,
    spot(
      "hkxs_hinge_plate_spot",
      "HK-XS gornja montažna pločica; 32 mm raster; provjeriti šifru pločice",
    ),
  );
}

function addHkSMarks(run: PreviewRun, front: PartBox): void {
  // `??` keeps a gap of 0. With the usual 3 mm the spots are 77 and 109 mm below the top: 421 and
  // 389 for a front that ends at 498.
  const gap = clamp(run.item.liftFrontGap ?? run.item.frontGap ?? 3, 0, 10);
  markFront(
    run,
    front,
    { xs: fromEdges(front, 35.5), ys: belowTop(front, [80 - gap, 112 - gap]), margin: 6 },
    spot(
      "hks_front_fixing_spot",
      "HK-S drvena fronta: 80-F i 112-F mm od vrha, F=gornji zazor (zadano 3 mm); raster 32 mm; vodoravni položaj još provjeriti po SFA",
    ),
  );
}

function addHkTopMarks(run: PreviewRun, front: PartBox): void {
  const { item } = run;
  // Without a given overlay, an 18 mm board yields 15, so the first spot is 62 + 15 = 77 mm down.
  // A front narrower than its unit would give a negative side overlay, which becomes 0.
  const topOverlay = Math.max(0, item.frontTopOverlay ?? boardThicknessOf(item) - 3);
  const sideOverlay = Math.max(0, item.frontSideOverlay ?? (front.size.x - (item.width ?? 0)) / 2);
  const ys = belowTop(front, beside([topOverlay], [62, 94, 126, 158]));
  markFront(
    run,
    front,
    { xs: fromEdges(front, 12.5 + sideOverlay), ys, margin: 5 },
    spot(
      "hktop_front_fixing_spot",
      "HK top 20S4200: 62+FAo i tri rastera po 32 mm, rub 12,5+SFA; parametre preklopa provjeriti",
    ),
  );
}

/** AVENTOS HF: the upper front hangs from the carcass, the lower one from the upper. */
function addFoldingFrontMarks(run: PreviewRun, upper: PartBox, lower: PartBox): void {
  const trialSpot = (type: string, text: string) =>
    spot(type, `${text}; SAMO TEST, NE IZVOZITI U CNC`);
  const cupXs = (front: PartBox) => hingePositions(front.min.x, front.size.x, 2);
  // The keys become part of the marker types, such as `hf_carcass_hinge_cup_35`, so renaming one
  // changes the operations.
  for (const [role, front] of Object.entries({ carcass: upper, joining: lower })) {
    addTopHinges(run, front, cupXs(front), {
      cup: {
        type: `hf_${role}_hinge_cup_35`,
        reference: `HF ${role}: čašica Ø35 na gornjem rubu fronte; položaj privremen (kao HK-XS)`,
      },
      screw: trialSpot(
        `hf_${role}_hinge_screw_spot`,
        "Ø2 točkanje vijaka uz čašicu; 45 raster, 9,5 prema sredini fronte",
      ),
    });
  }
  // The joining hinge has its cups in the lower front and its plates here, near the upper front's
  // lower edge. The xs come from the upper front, so they meet the cups only if both fronts have
  // the same width and position.
  const plateY = upper.min.y + hinge.plateInset;
  markFront(
    run,
    upper,
    { xs: beside(cupXs(upper), hinge.plateOffsets), ys: [plateY], margin: 3 },
    trialSpot(
      "hf_joining_plate_spot",
      "Spojna šarka: gornja fronta nosi pločicu MD=0; 32 mm raster; odmak od donjeg ruba kontrolno",
    ),
  );
  const { height = 0, frontSideOverlay = 0 } = run.item;
  if (isBetween(height, 480, 1040)) {
    // Two fronts exist only above 500, so 70 serves heights between 500 and 550. At 700 the spots
    // lie 47 and 15 mm below the lower front's middle.
    const drop = height < 550 ? 70 : 47;
    const y = middleOn(lower, "y") - drop;
    markFront(
      run,
      lower,
      { xs: fromEdges(lower, 12.5 + frontSideOverlay), ys: [y, y + 32], margin: 3 },
      trialSpot(
        "hf_arm_bracket_spot",
        `Blum HF prihvat kraka 12,5+SFA, raster 32, X=${drop} od srednje linije; smjer i osi potvrditi s korisnikom`,
      ),
    );
  }
  addTopPlates(
    run,
    cupXs(upper),
    spot(
      "hf_carcass_plate_spot",
      "HF pričvrsna šarka: pločica na stropu, testna pozicija, NE IZVOZITI U CNC",
    ),
  );
}
