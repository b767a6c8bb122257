/*
 * Turns optimized cutting groups into one plain record of sheets, pieces and unplaced parts.
 * Groups and their sheets are walked in order, and each sheet gets an id from its position; the
 * sheet record and its pieces are built together so that both carry that id. The nested results
 * are then flattened into separate lists, where `sheetId` is the link between a piece and its
 * sheet. Nothing is kept between calls.
 */
import { twoDecimals } from "../../shell/arithmetic";
import { endingThickness } from "../cutting/buildOptimizerGroups";
import type { CutSheet, MaterialGroup, OptimizedGroup, Placement } from "../cutting/cuttingRecords";

/** The layout as every file for the panel saw takes it. Sizes and positions are millimetres. */
export interface SawInterchange {
  schema: "veltrano-saw-interchange";
  version: 1;
  projectName: string;
  projectId: string;
  cncEnabled: boolean;
  sheets: SawSheet[];
  pieces: SawPiece[];
  /**
   * Parts that got no position, so they have no sheet, piece id or barcode.
   */
  unplaced: { material: string; name: string; width: number; height: number }[];
  /**
   * The type admits only `false`, so no code that builds this record can declare it ready without
   * changing the interface.
   */
  readyForMachine: false;
  notice: string;
}

export interface SawSheet {
  /** Group and sheet from 1: "S001-002". */
  sheetId: string;
  material: string;
  /**
   * Left out altogether, not set to null or 0, when no thickness is known.
   */
  thickness?: number;
  /** Along x. */
  stockWidth: number;
  stockHeight: number;
  kerf: number;
  trim: number;
  utilization: number;
  layoutStrategy: string;
}

export interface SawPiece {
  pieceId: string;
  /**
   * Equal to `pieceId` when CNC is enabled, otherwise an empty string.
   */
  barcode: string;
  sheetId: string;
  material: string;
  name: string;
  sourcePartId: string;
  copy: number;
  x: number;
  y: number;
  /** As it lies on the sheet, so turned pieces have their sizes exchanged. */
  width: number;
  height: number;
  rotated: boolean;
  grain: string;
  cncReference: string;
  cncLinked: boolean;
  edgeReference: string;
}

interface SawJob {
  projectName?: string;
  projectId?: string;
  /** Every piece gets its barcode. */
  cncEnabled?: boolean;
}

export function buildSawInterchange(
  groups: readonly OptimizedGroup[],
  { projectName, projectId, cncEnabled = false }: SawJob = {},
): SawInterchange {
  // Keeps each sheet's record beside its pieces until both lists are split below; the two lists
  // therefore follow the same sheet order.
  const sheets = groups.flatMap((group, groupIndex) =>
    group.result.sheets.map((sheet, sheetIndex) => {
      // Ids depend on position alone, so reordering groups or sheets changes them and the barcodes
      // too. A group without sheets still uses up its number.
      const sheetId = `S${numbered(groupIndex, 3)}-${numbered(sheetIndex, 3)}`;
      return {
        record: sawSheet(group, sheet, sheetId),
        pieces: sheet.placements.map((placement, position) =>
          sawPiece(group, placement, sheetId, position, cncEnabled),
        ),
      };
    }),
  );
  // An empty project name or id falls back to the default just like a missing one, because of
  // `||`.
  return {
    schema: "veltrano-saw-interchange",
    version: 1,
    projectName: projectName || "Projekt",
    projectId: projectId || "projekt",
    cncEnabled,
    sheets: sheets.map(({ record }) => record),
    pieces: sheets.flatMap(({ pieces }) => pieces),
    unplaced: groups.flatMap(({ material, result }) =>
      result.unplaced.map(({ name, first, second }) => ({
        material,
        name,
        width: first,
        height: second,
      })),
    ),
    readyForMachine: false,
    notice:
      "NE SLATI IZRAVNO NA PILU: potreban adapter provjeren za konkretan model i upravljacki softver.",
  };
}

/**
 * Counts from 1 and pads without cutting off: index 1 with 3 digits gives "002", index 1000 gives
 * "1001".
 */
const numbered = (index: number, digits: number) => String(index + 1).padStart(digits, "0");

function sawSheet(group: OptimizedGroup, sheet: CutSheet, sheetId: string): SawSheet {
  const thickness = boardThickness(group);
  return {
    sheetId,
    material: group.material,
    ...(thickness !== null && { thickness }),
    stockWidth: sheet.width,
    stockHeight: sheet.height,
    kerf: group.result.kerf,
    trim: group.result.trim,
    utilization: twoDecimals(sheet.utilization),
    layoutStrategy: group.result.strategy,
  };
}

/**
 * With `||` a thickness of 0 counts as unknown too, and the material is asked instead.
 */
const boardThickness = ({ thickness, material }: MaterialGroup): number | null =>
  thickness || endingThickness(material);

function sawPiece(
  { material }: OptimizedGroup,
  placement: Placement,
  sheetId: string,
  position: number,
  cncEnabled: boolean,
): SawPiece {
  // Unique within the layout because it extends the sheet id: the third piece on S001-002 becomes
  // "S001-002-P0003".
  const pieceId = `${sheetId}-P${numbered(position, 4)}`;
  return {
    pieceId,
    barcode: cncEnabled ? pieceId : "",
    sheetId,
    material,
    name: placement.name,
    sourcePartId: placement.id,
    copy: placement.copy ?? 1,
    x: placement.x,
    y: placement.y,
    width: placement.w,
    height: placement.h,
    rotated: placement.rotated,
    grain: placement.grain,
    // Places for references that no piece has yet.
    cncReference: "",
    cncLinked: false,
    edgeReference: "",
  };
}
