/*
 * Builds the small line drawings that stand for the palette's elements, as SVG path data. A few
 * helpers return path fragments for boxes, handles and opening doors, and shared fragments give
 * the common bodies. The table at the end joins them by plain text concatenation, once, when the
 * module loads, so each helper must be declared above its first use. The Record type makes the
 * compiler demand an entry for each PaletteVisual.
 */
import type { PaletteVisual } from "../../data/elementPalette";

/** Path data on a 24 × 24 ground: full lines, and dashed ones that meet at the hinges. */
interface PaletteIcon {
  /**
   * Holds several subpaths in one string. Fragments can be joined without a separator because each
   * starts with an absolute M.
   */
  lines: string;
  /**
   * Left out where the drawing shows no opening. Two doors are two door() strings added together.
   */
  dashed?: string;
}

/**
 * Draws right, down and back left, then closes: rect(3, 3, 18, 17) gives "M3 3h18v17h-18z", a box
 * from (3, 3) to (21, 20).
 */
const rect = (x: number, y: number, w: number, h: number) => `M${x} ${y}h${w}v${h}h${-w}z`;
/**
 * Starts at y = 20, the lower edge of the box in `base`, so both must move together.
 */
const legs = "M5.5 20v2M18.5 20v2";
/**
 * The body spans x 3 to 21 and y 3 to 20. Icons built on it repeat these limits in their door()
 * calls and dividers, which don't follow a change made here.
 */
const base = `${rect(3, 3, 18, 17)}${legs}`;
/**
 * Spans y 4 to 20 and has no legs, so the doors drawn on it run from 4 to 20.
 */
const wall = rect(3, 4, 18, 16);
/**
 * Spans x 6 to 18 and y 1 to 21; the feet end at 23, still inside the ground of 24.
 */
const tall = `${rect(6, 1, 12, 20)}M8 21v2M16 21v2`;
/**
 * The top's lower edge is at y = 8 and the right leg at x = 20; the icons that extend this one
 * start and end their lines there.
 */
const table = "M2 6h20v2H2zM4 8v13M20 8v13";
/** A door of a unit from `top` to `bottom`, with its hinges at `hinge`. */
const door = (hinge: number, edge: number, top: number, bottom: number) =>
  `M${edge} ${top}L${hinge} ${(top + bottom) / 2}L${edge} ${bottom}`;
/**
 * The line runs from x = 10 to 14, so it is centred on 12. In drawers3, grip(9.8) sits about
 * midway between the lines at 7.5 and 12.
 */
const grip = (y: number) => `M10 ${y}h4`;

/** Small front views, as joiners draw them: what is on the left of a new element is on the left here. */
export const paletteIcons: Readonly<Record<PaletteVisual, PaletteIcon>> = {
  drawers3: { lines: `${base}M3 7.5h18M3 12h18${grip(5.3)}${grip(9.8)}${grip(14.5)}` },
  drawers2: { lines: `${base}M3 11.5h18${grip(5.5)}${grip(14)}` },
  drawers1: { lines: `${rect(3, 6, 18, 12)}${grip(9)}` },
  door: { lines: base, dashed: door(21, 3, 3, 20) },
  doubleDoor: { lines: `${base}M12 3v17`, dashed: door(3, 12, 3, 20) + door(21, 12, 3, 20) },
  sink: {
    lines: `${base}M12 3v17M10 3V1.5h4`,
    dashed: door(3, 12, 3, 20) + door(21, 12, 3, 20),
  },
  blindCorner: { lines: `${base}M9 3v17M11.5 3v17`, dashed: door(9, 3, 3, 20) },
  roomCorner: { lines: "M3 3h18v8h-10v10H3z" },
  diagonal: { lines: "M3 3h18v8L11 21H3z" },
  dishwasher: { lines: `${base}M3 7h18M12 9.5a4 4 0 1 0 .01 0M5.5 5h3` },
  upper: { lines: wall, dashed: door(21, 3, 4, 20) },
  upperDouble: { lines: `${wall}M12 4v16`, dashed: door(3, 12, 4, 20) + door(21, 12, 4, 20) },
  flap: { lines: rect(3, 6, 18, 12), dashed: "M3 18L12 6L21 18" },
  upperCorner: { lines: `${wall}M11.5 4v16`, dashed: door(11.5, 3, 4, 20) },
  upperRoomCorner: { lines: "M4 4h16v6h-10v10H4z" },
  upperDiagonal: { lines: "M4 4h16v6L10 20H4z" },
  fridge: { lines: `${tall}M6 14h12`, dashed: door(18, 6, 1, 14) + door(18, 6, 14, 21) },
  pantry: { lines: `${tall}M6 10h12`, dashed: door(18, 6, 1, 10) + door(18, 6, 10, 21) },
  oven: {
    lines: `${tall}M6 5h12M6 9h12M6 15h12M6 18h12${rect(8, 10.5, 8, 3)}${rect(8, 6.2, 8, 1.6)}`,
  },
  wardrobe: {
    lines: `${rect(4, 1, 16, 21)}M12 1v21`,
    dashed: door(4, 12, 1, 22) + door(20, 12, 1, 22),
  },
  slope: { lines: "M4 9L20 2v20H4zM12 5.5V22" },
  wardrobeDrawers: {
    lines: `${rect(4, 1, 16, 21)}M12 1v13M4 14h16M4 18h16${grip(16)}${grip(20)}`,
    dashed: door(4, 12, 1, 14) + door(20, 12, 1, 14),
  },
  top: { lines: `${rect(4, 7, 16, 10)}M12 7v10`, dashed: door(4, 12, 7, 17) + door(20, 12, 7, 17) },
  sliding: {
    lines: `${rect(3, 2, 18, 20)}M12 2v20M6 12h3m-1.5-1.5L9 12l-1.5 1.5M18 12h-3m1.5-1.5L15 12l1.5 1.5`,
  },
  open: { lines: `${rect(4, 1, 16, 21)}M4 7h16M4 14h16` },
  board: { lines: "M2 14L9 8h13l-7 6z" },
  upright: { lines: "M9 3l6 3v16l-6-3z" },
  slab: { lines: rect(2, 10, 20, 4) },
  plinth: { lines: rect(2, 14, 20, 5) },
  bed: { lines: "M3 20V6h2v14M5 12h16v5H5M21 10v10" },
  table: { lines: table },
  tablePedestal: { lines: `${table}M12 8v11h8M12 11.5h8M12 15h8` },
  tableVanity: { lines: `${table}M8 8v4h8V8M11 10h2` },
  metalTable: { lines: "M2 6h20M4 6v15h16V6" },
  pedestalTable: { lines: "M3 6h18M12 6v13M6 20.5h12v-1.5H6z" },
  basket: { lines: "M3 9h18l-2 9H5zM4 12h16M4.5 15h15M9 9l.5 9M15 9l-.5 9" },
  column: { lines: `${rect(7, 2, 10, 20)}M7 8h10M7 14h10M7 20h10M9 5h6M9 11h6M9 17h6` },
  led: { lines: `${rect(10.5, 3, 3, 18)}M7 6L4 5M7 12H3M7 18l-3 1M17 6l3-1M17 12h4M17 18l3 1` },
  rod: { lines: "M3 5v4M21 5v4M3 7h18M12 7v3M12 10l-6 7h12z" },
  lift: { lines: "M4 4v9M20 4v9M4 13h16M12 4v6m-2.5-3.5L12 4l2.5 2.5M12 13v2l-4 5h8l-4-5" },
  mirror: { lines: `${rect(5, 3, 14, 18)}M8 10l4-4M8 15l7-7` },
  mirrorRound: { lines: "M12 3a9 9 0 1 0 .01 0M8 11l4-4M9 15l6-6" },
  mirrorSemi: { lines: "M3 17a9 9 0 0 1 18 0zM9 14l4-4" },
  bulb: { lines: "M12 3a6 6 0 0 0-3 11.2V17h6v-2.8A6 6 0 0 0 12 3M9.5 19h5M10.5 21h3" },
  wall: { lines: `${rect(2, 5, 20, 14)}M2 9.7h20M2 14.3h20M9 5v4.7M15 9.7v4.6M9 14.3V19` },
  window: { lines: `${rect(4, 3, 16, 16)}M12 3v16M2 21h20` },
  roomDoor: { lines: `${rect(6, 2, 12, 20)}M15 12h1.5` },
  box: { lines: "M4 8l8-4 8 4v9l-8 4-8-4zM4 8l8 4 8-4M12 12v9" },
};
