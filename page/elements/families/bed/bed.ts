/*
 * Turns a bed item into its drawing and its parts list. Both go through one layout, so the boards
 * drawn and the boards listed come from the same nodes. That layout builds the frame first,
 * because the legs, drawer and slat supports all need the opening under its sides. Drawing also
 * writes the derived width, height and depth back to the item.
 */
import { defaultDecor } from "../../../shell/project/projectRecord";
import type { RoundBody } from "../../elementDrawing";
import type { ElementFamily } from "../../elementFamily";
import { point } from "../../geometry";
import { boardsOf, drawLayout, partLinesOf } from "../../listedBoards";
import type { HardwareLine } from "../../partListRecords";
import { bedDrawerCaster, bedDrawerLayout, bedDrawerRunner } from "./bedDrawerLayout";
import { bedFields } from "./bedFields";
import { bedFrameLayout, bedFrameRefusal, bedLegDiameter } from "./bedFrameLayout";
import { type BedItem, needsBedCentralBeam, storedBed } from "./bedItem";
import { bedSlatSupports } from "./bedSlatSupports";

export const bed = {
  type: "bedFrame",
  isCut: true,
  isMeasured: true,
  startsInRoomCenter: true,
  stored: storedBed,
  panels(item) {
    const { size, nodes } = bedLayout(item);
    // These three are results, not inputs: each drawing overwrites them from the mattress, board
    // and height fields.
    Object.assign(item, size);
    return { nodes: drawLayout(nodes) };
  },
  parts(item) {
    const { size, nodes, hardware } = bedLayout(item);
    return { code: "Krevet", ...size, parts: partLinesOf(boardsOf(nodes)), hardware };
  },
  kinds: {
    bedFrame: {
      name: "Krevet",
      mattressLength: 2000,
      mattressWidth: 900,
      headboardHeight: 800,
      footboardHeight: 400,
      bedSideHeight: 200,
      bedThickness: 18,
      bedEdgeThickness: 1,
    },
  },
  // An empty default decor falls back as well as a missing one.
  create: (item, { defaults }) => ({
    ...item,
    corpusMaterial: defaults?.corpusMaterial || defaultDecor,
  }),
  fields: bedFields,
} satisfies ElementFamily<BedItem>;

/**
 * Throws when the frame can't be built. A drawer or supports that don't fit are left out instead,
 * together with their hardware; the form is where they are refused.
 */
function bedLayout(item: BedItem) {
  const frame = bedFrameLayout(item);
  if (!frame) throw new Error(bedFrameRefusal);
  const { width, height, depth, opening } = frame;
  const drawer = bedDrawerLayout(item, frame);
  const supports = bedSlatSupports(item, frame);
  // The width alone asks for a beam even when the supports came back empty, so both are checked
  // before a holder is listed.
  const hasBeam = supports.length > 0 && needsBedCentralBeam(item);
  // On legs, two plain brackets give way to two with a hole for the leg, so a bed has four either
  // way.
  return {
    size: { width, height, depth },
    nodes: [...frame.boards, ...legNodes(item, opening), ...(drawer ? [drawer] : []), ...supports],
    hardware: [
      forestLine("K0000000037", "Kutnik za krevet 130 mm", item.bedLegs ? 2 : 4),
      ...legLines(item, opening),
      ...(drawer ? [drawerLine(item)] : []),
      ...(hasBeam ? [beamHolderLine()] : []),
    ],
  };
}

/**
 * A missing or unknown colour counts as silver, which is also the form's default.
 */
function legFinish({ bedLegColor }: BedItem) {
  if (bedLegColor === "white") return { name: "bijela", color: "#f5f5f5", metalness: 0.15 };
  if (bedLegColor === "black") return { name: "crna", color: "#222222", metalness: 0.15 };
  return { name: "srebrna", color: "#bec4ca", metalness: 0.65 };
}

/** The legs stand inside the frame's two corners at the foot end. */
function legNodes(item: BedItem, height: number): RoundBody[] {
  if (!item.bedLegs) return [];
  const { color, metalness } = legFinish(item);
  const radius = bedLegDiameter / 2;
  // Each leg touches the inner faces of its side and of the footboard. For a mattress of 2000 ×
  // 900 the centres are at x = ±420 and z = -970.
  return [-1, 1].map((side) => ({
    type: "round",
    radius,
    length: height,
    centre: point(
      side * (item.mattressWidth / 2 - radius),
      height / 2,
      radius - item.mattressLength / 2,
    ),
    material: { color, metalness, roughness: 0.4 },
    technicalRole: "hardware",
  }));
}

const confirmSizes = "Potvrditi montažne mjere";

function forestLine(code: string, name: string, qty: number): HardwareLine {
  return { supplier: "Forest Agram", code, name, qty, unit: "kom", status: confirmSizes };
}

/**
 * The height is the frame's opening, the same value the drawn legs get, so it is right even when
 * the item stores no leg height.
 */
function legLines(item: BedItem, height: number): HardwareLine[] {
  if (!item.bedLegs) return [];
  const name = `Okrugla noga kreveta Ø${bedLegDiameter} × ${height} mm · ${legFinish(item).name}`;
  return [
    { supplier: "", code: "", name, qty: 2, unit: "kom" },
    forestLine("HR027345974", "Kutnik za krevet s rupom za nogu", 2),
  ];
}

function drawerLine({ bedDrawerMount }: BedItem): HardwareLine {
  // A drawer without a stored mount runs on casters, as in the layout.
  if (bedDrawerMount !== "runners") {
    const { code, count } = bedDrawerCaster;
    return { supplier: "", code, name: "Gumeni kotačić fiksni", qty: count, unit: "kom" };
  }
  return {
    supplier: "",
    code: bedDrawerRunner.code,
    name: "HB Comfort Soft Close · kuglične vodilice 600 mm",
    qty: 1,
    unit: "par",
    status: `${confirmSizes} za ladicu kreveta`,
  };
}

/**
 * The unit and status come after the spread because they replace those of the plain line.
 */
const beamHolderLine = (): HardwareLine => ({
  ...forestLine("10003400100", "Nosač srednje letve 3892.0000.30", 1),
  unit: "par",
  status: `${confirmSizes} na gredi 80 × 45 mm`,
});
