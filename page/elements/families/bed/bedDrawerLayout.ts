/*
 * Works out the drawer under one side of the bed: the depths it may have, and its box, front and
 * casters. The depth limits come first, and the layout, the form and the refusals share them. The
 * layout returns null instead of a drawer that breaks a limit, so callers must ask separately
 * whether one was wanted. Depth runs along x from the inner face of the front, and length along z.
 */
import { clamp } from "../../../shell/arithmetic";
import { type Board, board, drawBoard } from "../../boards";
import type { DrawingGroup } from "../../elementDrawing";
import { type Axis, point } from "../../geometry";
import type { LayoutNode } from "../../listedBoards";
import { boardThickness as t } from "../../units/baseUnit";
import { type BedFrameLayout, bedBoard, bedLegDiameter } from "./bedFrameLayout";
import { type BedItem, needsBedCentralBeam, wantsBedDrawer } from "./bedItem";
import { bedCentralBeamWidth } from "./bedSlatSupports";

/**
 * The box stands at `height`, and `count` goes to the hardware list. It has to match the two rows
 * of three that are drawn.
 */
export const bedDrawerCaster = { code: "HR066123702", height: 34, length: 46, width: 20, count: 6 };
export const bedDrawerRunner = { code: "10006611070", length: 600 };

/** A drawer on runners hangs this far above the floor, which may be uneven or hold a rug. */
const runnerClearance = 20;

export function bedDrawerDepthLimits(item: BedItem): {
  minimum: number;
  maximum: number;
  preferred: number;
} {
  const { mattressWidth, bedThickness } = item;
  // Depth is measured from the front, which is 18 mm thick and flush with the outside of the side.
  // With boards of 36 that adds 18 mm: a 1400 mattress with a beam gives 660 + 18 = 678.
  const room = needsBedCentralBeam(item)
    ? (mattressWidth - bedCentralBeamWidth) / 2 + bedThickness - t
    : mattressWidth;
  // On a narrow bed the maximum can fall below the minimum, such as 500 against 600. No depth fits
  // then, and the layout returns null.
  if (item.bedDrawerMount === "runners") {
    const maximum = Math.min(650, room);
    return { minimum: bedDrawerRunner.length, maximum, preferred: maximum };
  }
  // Two caster lengths, 92 mm, is the least depth at which the two rows don't overlap.
  const [minimum, maximum] = [2 * bedDrawerCaster.length, Math.min(800, room)];
  return { minimum, maximum, preferred: clamp(mattressWidth / 2, minimum, maximum) };
}

/** The drawer that slides out under one side. Null without one, or when it doesn't fit. */
export function bedDrawerLayout(item: BedItem, { opening }: BedFrameLayout): LayoutNode | null {
  const { mattressLength, mattressWidth, bedThickness } = item;
  const { minimum, maximum, preferred } = bedDrawerDepthLimits(item);
  // A stored depth is not clamped here. One outside the limits makes the drawer not fit.
  const depth = item.bedDrawerDepth ?? preferred;
  // The box with its bottom is at most 150 high and stays 50 below the opening's height: an
  // opening of 200 gives walls of 132.
  const sideHeight = Math.min(150, opening - 50) - t;
  const onCasters = item.bedDrawerMount !== "runners";
  // The box is centred, so it gives up a leg's width at both ends.
  const room = mattressLength - (item.bedLegs ? 2 * (bedLegDiameter + 5) : 25);
  // Runners are fixed to the headboard and the footboard. Only older beds have them together with legs.
  const length = onCasters || item.bedLegs ? Math.min(1975, room) : room;
  const fits = depth >= minimum && depth <= maximum && sideHeight > 0 && length >= 60;
  if (!wantsBedDrawer(item) || !fits) return null;

  const sign = item.bedDrawerSide === "left" ? -1 : 1;
  /** x at this distance behind the front's inner face. */
  const inwards = (distance: number) => sign * (mattressWidth / 2 + bedThickness - t - distance);
  const middle = inwards(depth / 2);
  const floorY = onCasters ? bedDrawerCaster.height : runnerClearance;
  const sideY = floorY + t + sideHeight / 2;
  const listed = (name: string, body: Board, axes: readonly [Axis, Axis]) =>
    bedBoard(item, { name }, body, axes, { group: "Ladica kreveta" });
  // The end walls take the full depth and the long walls stand between them, hence their two
  // thicknesses less.
  const end = (side: number) =>
    board(depth, sideHeight, t, middle, sideY, (side * (length - t)) / 2);
  const long = (x: number) => board(t, sideHeight, length - 2 * t, x, sideY, 0);
  // Leaves 5 mm free on all four edges of the opening.
  const front = board(t, opening - 10, mattressLength - 10, inwards(-t / 2), opening / 2, 0);
  // The group sits at the origin, so its children use the bed's own coordinates. It opens by its
  // full depth, towards its own side.
  return {
    type: "group",
    at: point(0, 0, 0),
    movement: { kind: "sliding", closedX: 0, openX: sign * depth },
    children: [
      listed("Pod ladice kreveta", board(depth, t, length, middle, floorY + t / 2, 0), ["z", "x"]),
      listed("Bočna stranica ladice 1", end(-1), ["x", "y"]),
      listed("Bočna stranica ladice 2", end(1), ["x", "y"]),
      listed("Prednja stranica okvira ladice", long(inwards(t / 2)), ["z", "y"]),
      listed("Stražnja stranica ladice", long(inwards(depth - t / 2)), ["z", "y"]),
      listed("Fronta ladice kreveta", front, ["z", "y"]),
      ...(onCasters ? casters(middle, depth, length) : []),
    ],
  };
}

function casters(middle: number, depth: number, length: number): DrawingGroup[] {
  // The rows lie a quarter of the depth from the middle: at 450 deep, 112.5 mm to either side.
  const offset = depth / 2 - Math.max(bedDrawerCaster.length / 2, depth / 4);
  return [middle - offset, middle + offset].flatMap((x) =>
    [-length / 3, 0, length / 3].map((z) => caster(x, z)),
  );
}

/** A fixed wheel between two cheeks under a plate. */
function caster(x: number, z: number): DrawingGroup {
  const { height, length, width } = bedDrawerCaster;
  const metal = (body: Board) =>
    drawBoard(
      body,
      { color: "#bfc2c5", metalness: 0.7, roughness: 0.33 },
      { untagged: true, technicalRole: "hardware" },
    );
  // The parts stack up to the caster's height: the wheel rests on the floor, the cheeks reach from
  // 14 to 32, and the plate fills 32 to 34, where the drawer's bottom begins.
  return {
    type: "group",
    at: point(x, 0, z),
    children: [
      metal(board(length, 2, width, 0, height - 1, 0)),
      ...[-9, 9].map((cheekZ) => metal(board(26, 18, 2, 0, 23, cheekZ))),
      {
        ...{ type: "round", radius: 14, length: 12, axis: "z", centre: point(0, 14, 0) },
        material: { color: "#555759", roughness: 0.8 },
        technicalRole: "hardware",
      },
    ],
  };
}
