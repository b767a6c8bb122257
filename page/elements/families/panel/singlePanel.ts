/*
 * Draws and lists one board that either stands free or follows the chests. Both paths first settle
 * the panel's place and sizes, then build the same listed board, from which the drawing and the
 * cut line are taken. Without chests a chest panel has no placement, so it draws nothing and has
 * no part list.
 */
import {
  defaultDecor,
  type ItemFields,
  type ProjectRecord,
} from "../../../shell/project/projectRecord";
import { type FieldChecks, is } from "../../../shell/valueChecks";
import { board } from "../../boards";
import type { ElementFamily } from "../../elementFamily";
import { type ListedBoard, panelOf, partLinesOf } from "../../listedBoards";
import { chestPanelPlacement } from "../chest/chestPanelPlacement";
import { panelFields } from "./panelFields";

/** One board: free in the room, or the common top or bottom of all chests. */
export interface PanelItem extends ItemFields {
  type: "singlePanel";
  /** The size along the grain; the height of an upright panel. */
  panelLength?: number;
  /**
   * The size across the grain; it runs along z in both orientations.
   */
  panelWidth?: number;
  panelThickness?: number;
  panelEdgeThickness?: number;
  /**
   * Anything but "horizontal" is built upright.
   */
  panelOrientation?: "vertical" | "horizontal";
  material?: string;
  /** The panel follows the chests: its place, length and width are derived. */
  chestPanel?: "top" | "bottom";
}

declare module "../../../shell/project/projectRecord" {
  interface ItemRecords {
    singlePanel: PanelItem;
  }
}

export const singlePanel = {
  type: "singlePanel",
  isCut: true,
  isAssembly: true,
  hasNoTemplate: true,
  isMeasured: true,
  stored: {
    ...{ panelLength: is.sizeOrZero, panelWidth: is.sizeOrZero },
    ...{ panelThickness: is.sizeOrZero, panelEdgeThickness: is.sizeOrZero },
    panelOrientation: is.oneOf("vertical", "horizontal"),
    material: is.text,
    chestPanel: is.oneOf("top", "bottom"),
  } satisfies FieldChecks<PanelItem>,
  panels(item, { project }) {
    const placed = placedPanel(item, project);
    if (!placed) return { nodes: [] };
    // Writes the derived place and sizes back into the item, so code that reads the item after
    // drawing sees them. For a free panel `placed` is the item itself and nothing changes.
    Object.assign(item, placed);
    return { nodes: [panelOf(panelBoard(item, project))] };
  },
  parts(item, { project }) {
    // Works on the placed copy and leaves the item untouched, so listing does not depend on an
    // earlier drawing.
    const placed = placedPanel(item, project);
    if (!placed) return null;
    const panel = panelBoard(placed, project);
    const parts = partLinesOf([panel]);
    const { y: height, z: depth } = panel.size;
    return { code: "PLOČA", width: parts[0].w, height, depth, parts, hardware: [] };
  },
  kinds: {
    singlePanel: {
      name: "Ploča",
      panelLength: 720,
      panelWidth: 560,
      panelThickness: 18,
      panelEdgeThickness: 1,
      panelOrientation: "vertical",
    },
  },
  // The decor is fixed when the panel is created; a later change of the project's corpus material
  // does not reach it.
  create: (item, project) => ({ ...item, material: decorOf(item, project) }),
  fields: (item, { project }) => panelFields(item, decorOf(item, project)),
  followsOthers: ({ chestPanel }) => chestPanel !== undefined,
} satisfies ElementFamily<PanelItem>;

/**
 * The panel's own decor wins, then the project's corpus material, then the general default.
 */
const decorOf = ({ material }: PanelItem, { defaults }: ProjectRecord) =>
  material || defaults?.corpusMaterial || defaultDecor;

/** Null for a chest panel in a project without chests. */
function placedPanel(item: PanelItem, { items }: ProjectRecord): PanelItem | null {
  if (!item.chestPanel) return item;
  const placement = chestPanelPlacement(item, items);
  // The placement is spread last, so derived values replace stored ones. A null placement is
  // passed on as null.
  return placement && { ...item, ...placement };
}

/**
 * Expects a placed item: for a chest panel the stored sizes may be out of date.
 */
function panelBoard(item: PanelItem, project: ProjectRecord): ListedBoard {
  // Zero or missing falls back to the standard size, and anything smaller than 1 is raised to 1.
  const length = Math.max(1, item.panelLength || 720);
  const width = Math.max(1, item.panelWidth || 560);
  const thickness = Math.max(1, item.panelThickness || 18);
  const decor = decorOf(item, project);
  const lies = item.panelOrientation === "horizontal";
  // With 720 × 560 × 18 the box is 18 × 720 × 560 upright and 720 × 18 × 560 lying. Its centre at
  // half of `y` keeps the underside at zero, and the grain axis named first in `axes` keeps the
  // cut at 720 × 560 both ways.
  const [x, y] = lies ? [length, thickness] : [thickness, length];
  return {
    ...board(x, y, width, 0, y / 2, 0),
    line: {
      group: "PLOČA",
      name: (item.chestPanel && item.name) || "Ploča",
      material: `${decor} ${thickness} mm`,
      edges: `Sve četiri strane ${tapeOf(item)} mm`,
      grain: "Vodoravno",
    },
    axes: [lies ? "x" : "y", "z"],
    rank: 0,
    surface: { decor },
    marks: { technicalRole: "structural" },
  };
}

/**
 * Only 0.5 and 2 have their own tape; 1, a missing value and other numbers give "ABS 1".
 */
function tapeOf({ panelEdgeThickness }: PanelItem): string {
  if (panelEdgeThickness === 0.5) return "MEL 0.5";
  return panelEdgeThickness === 2 ? "ABS 2" : "ABS 1";
}
