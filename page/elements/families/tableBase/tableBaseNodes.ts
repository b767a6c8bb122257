/*
 * Draws metal table bases as tubes and round bodies, centred on x and z with the floor at y = 0. A
 * frame base is two equal leg frames joined by two connectors; a round base is a disc, a column
 * and two crossed arms. Missing sizes get defaults and small ones are raised before anything is
 * placed, so the drawing can differ from the stored numbers.
 */
import { roundBase } from "../../../hardware/catalogs/metalTableBases";
import { clamp } from "../../../shell/arithmetic";
import { board, drawBoard } from "../../boards";
import type { DrawingNode, PanelMaterial, RoundBody } from "../../elementDrawing";
import { type Point3, point } from "../../geometry";
import type { FrameFamily, TableBaseItem } from "./tableBase";

interface FrameProfiles {
  /** Section of a leg, across x and z. */
  leg: readonly [number, number];
  /** Width and height of the bearer that joins two legs. */
  bearer: readonly [number, number];
  /** By how much the connectors are shorter than the base. */
  railShortening: number;
  hasPads?: boolean;
}

/**
 * For legs 45 and 60 wide the shortening is two leg widths, 90 and 120, so the connectors end at
 * the inner faces of the legs.
 */
const profiles: Readonly<Record<FrameFamily, FrameProfiles>> = {
  miha: { leg: [45, 45], bearer: [30, 40], railShortening: 90 },
  mihap: { leg: [45, 45], bearer: [45, 45], railShortening: 90, hasPads: true },
  igor: { leg: [50, 50], bearer: [30, 40], railShortening: 90 },
  bor: { leg: [40, 40], bearer: [30, 40], railShortening: 90 },
  lea: { leg: [60, 30], bearer: [60, 30], railShortening: 120, hasPads: true },
};

/** BOR's legs are telescopic: an inner tube slides out of an outer one of this length. */
const outerTube = 650;

/**
 * Zero or no height means 715. BOR is held between 650 and 850, while the others have just a lower
 * limit of 500. The form uses this too, so it shows the height that is drawn.
 */
export function frameBaseHeight({ baseFamily, height }: TableBaseItem): number {
  const wanted = height || 715;
  return baseFamily === "bor" ? clamp(wanted, outerTube, 850) : Math.max(500, wanted);
}

/** A base is bought whole, so its tubes are no parts that could be changed. */
const baseMetal = { technicalRole: "baseMetal", untagged: true };

const upright = (
  radius: number,
  length: number,
  centre: Point3,
  material: PanelMaterial,
): RoundBody => ({
  ...{ type: "round", radius, length, centre, material },
  technicalRole: baseMetal.technicalRole,
});

export function frameBaseNodes(item: TableBaseItem, family: FrameFamily): DrawingNode[] {
  const width = Math.max(500, item.width || 1400);
  const height = frameBaseHeight(item);
  const depth = item.depth === 800 ? 800 : 600;
  const { leg, bearer, railShortening, hasPads } = profiles[family];
  // Length of the bearer between the front and rear legs: 490 for a depth of 600. With MIHA's 45
  // mm legs outside it the frame measures 580.
  const span = depth - 110;
  const railZs = [150 - depth / 2, depth / 2 - 150];
  const metal: PanelMaterial =
    item.baseColor === "grey"
      ? { color: "#d3d6d8", metalness: 0.34, roughness: 0.48 }
      : { color: "#252629", metalness: 0.72, roughness: 0.33 };
  const tube = (...body: Parameters<typeof board>) => drawBoard(board(...body), metal, baseMetal);

  function legAt(x: number, z: number): DrawingNode[] {
    if (family === "igor") return [upright(leg[0] / 2, height, point(x, height / 2, z), metal)];
    // How far BOR's inner tube sticks out. It stands on the floor and carries the outer tube, so
    // 850 gives 200 below 650. At 650 it is zero and no inner tube is drawn.
    const inner = family === "bor" ? height - outerTube : 0;
    const outer = tube(leg[0], height - inner, leg[1], x, (height + inner) / 2, z);
    return inner > 0 ? [outer, tube(32, inner, 32, x, inner / 2, z)] : [outer];
  }
  const frameAt = (x: number) => [
    ...[-1, 1].flatMap((end) => legAt(x, (end * (span + leg[1])) / 2)),
    tube(bearer[0], bearer[1], span, x, height - bearer[1] / 2, 0),
    ...(hasPads ? railZs.map((z) => upright(10, 10, point(x, height + 5, z), metal)) : []),
  ];
  // The outer faces of the legs lie at the full width, and the connectors' upper faces are level
  // with the top of the frame.
  return [
    ...[-1, 1].flatMap((side) => frameAt((side * (width - leg[0])) / 2)),
    ...railZs.map((z) => tube(width - railShortening, 40, 30, 0, height - 20, z)),
  ];
}

export function roundBaseNodes(item: TableBaseItem): DrawingNode[] {
  const { diameter } = roundBase(item);
  const height = Math.max(450, item.height || 704);
  const [armX, armZ] = [item.width, item.depth].map((arm) => Math.max(diameter, arm || 845));
  const color = item.baseColor === "grey" ? "#d3d6d8" : "#202125";
  const metal = { color, metalness: 0.65, roughness: 0.37 };
  const arm = (x: number, z: number) =>
    drawBoard(board(x, 20, z, 0, height - 15, 0), metal, baseMetal);
  const disc = 15;
  // From the floor disc up to the arms.
  const column = height - 25 - disc;
  return [
    upright(diameter / 2, column, point(0, disc + column / 2, 0), metal),
    arm(armX, 60),
    arm(60, armZ),
    upright(diameter / 2, disc, point(0, disc / 2, 0), metal),
  ];
}
