/*
 * Computes the bed's outer size and its frame boards from the item's fields. It is the base for
 * the legs, the drawer and the slat supports, which take the opening or the board builder from
 * here. The bed is centred on x = 0 and z = 0 and stands on y = 0, with the headboard at +z.
 * Boards of 36 mm are split into glued pieces of 18; other thicknesses stay single boards. Sizes
 * that can't make a bed give null, and callers supply the message.
 */
import { defaultDecor } from "../../../shell/project/projectRecord";
import { type Board, board, moveBack } from "../../boards";
import type { Axis } from "../../geometry";
import type { ListedBoard } from "../../listedBoards";
import type { LineName, PartLine } from "../../partListRecords";
import { sideName } from "../../sides";
import { boardThickness } from "../../units/baseUnit";
import type { BedItem } from "./bedItem";

export interface BedFrameLayout {
  width: number;
  height: number;
  depth: number;
  /** The free height under the sides, which is also the height of the legs. */
  opening: number;
  boards: ListedBoard[];
}

export const bedFrameRefusal =
  "Provjeri visine ploča. Uznožje mora pokriti stranicu, a uzglavlje uznožje. Za izvedbu od 36 mm uzglavlje mora biti više i šire od 200 mm.";

/**
 * Shared by the drawn legs, their name in the list and the room the drawer leaves for them.
 */
export const bedLegDiameter = 60;

const glued = 2 * boardThickness;
/** A glued headboard's second layer is only a rim of this width. */
const band = 100;

/** Null when no bed can be built from the sizes. */
export function bedFrameLayout(item: BedItem): BedFrameLayout | null {
  const { mattressLength: length, mattressWidth, bedSideHeight: side, bedThickness: t } = item;
  const { headboardHeight: height, bedLegs, bedLegHeight } = item;
  // The top edge of the foot end, level with the top of the sides. Sides of 200 on legs of 150 put
  // it at 350; without a stored leg height the footboard's height counts.
  const foot = bedLegs && bedLegHeight !== undefined ? side + bedLegHeight : item.footboardHeight;
  // The end boards are 3 mm wider than the sides' outer faces: 900 + 36 + 3 = 939.
  const width = mattressWidth + 2 * t + 3;
  const opening = foot - side;
  const hasSizes = [length, mattressWidth, side, t].every((size) => size > 0);
  // Above 200 each way, something is left between the bands, so the upright ones have a positive
  // height.
  const holdsBands = t !== glued || (width > 2 * band && height > 2 * band);
  // Two legs have to fit next to each other across the mattress width, and need a height above 0.
  const holdsLegs =
    !bedLegs || (opening > 0 && mattressWidth >= 2 * bedLegDiameter && length >= bedLegDiameter);
  // An opening of 0 is allowed without legs: the sides then rest on the floor.
  if (!(hasSizes && opening >= 0 && foot <= height && holdsBands && holdsLegs)) return null;

  // The inner faces lie exactly at the edges of the mattress, whatever the board thickness.
  const sideAt = (sign: number) =>
    board(t, side, length, (sign * (mattressWidth + t)) / 2, foot - side / 2, 0);
  // On legs the footboard ends at the lower edge of the sides instead of reaching the floor.
  const footboard = bedLegs ? side : foot;
  const endZ = (length + t) / 2;
  const boards = [
    ...[-1, 1].flatMap((sign) =>
      layers(item, (layer) => bedSideName(item, sign, layer), sideAt(sign), "x"),
    ),
    ...headboard(item, board(width, height, t, 0, height / 2, endZ)),
    ...layers(
      item,
      (layer) => ({ name: `Uznožje${layer}` }),
      board(width, footboard, t, 0, foot - footboard / 2, -endZ),
      "z",
    ),
  ];
  return { width, height, depth: length + 2 * t, opening, boards };
}

/** A board in the bed's decor, taped all round, with the grain along the first of its axes. */
export function bedBoard(
  item: BedItem,
  name: LineName,
  body: Board,
  axes: readonly [Axis, Axis],
  line: Partial<PartLine> = {},
): ListedBoard {
  const decor = item.corpusMaterial || defaultDecor;
  // The thickness is the size along the one axis that isn't listed, so the two axes must differ.
  const thickness = body.size[(["x", "y", "z"] as const).find((axis) => !axes.includes(axis))!];
  // `line` is spread last, so callers can replace the group, material, edges or grain.
  return {
    ...body,
    line: {
      group: "Krevet",
      ...name,
      material: `${decor} ${thickness} mm`,
      thickness,
      edges: `Sve četiri strane ABS ${item.bedEdgeThickness === 2 ? 2 : 1} mm`,
      grain: "Vodoravno",
      ...line,
    },
    axes,
    rank: 0,
    surface: { decor },
    marks: { technicalRole: "structural" },
  };
}

const bedSideName = (item: BedItem, sign: number, layer: string): LineName =>
  sideName(item, sign, `Lijeva stranica kreveta${layer}`, `Desna stranica kreveta${layer}`);

/** The upright board itself, or its two glued layers. `across` is the axis of its thickness. */
function layers(
  item: BedItem,
  nameOf: (layer: string) => LineName,
  body: Board,
  across: "x" | "z",
): ListedBoard[] {
  const axes = [across === "x" ? "z" : "x", "y"] as const;
  if (item.bedThickness !== glued) return [bedBoard(item, nameOf(""), body, axes)];
  // The layers move 9 mm each way from the middle of the 36. Layer 1 is the one at the lower
  // coordinate, so it is the outer layer on the left side and the inner one on the right.
  return [-1, 1].map((sign, index) => {
    const layer = {
      size: { ...body.size, [across]: boardThickness },
      centre: { ...body.centre, [across]: body.centre[across] + (sign * boardThickness) / 2 },
    };
    const note = "Zalijepiti dvije ploče od 18 mm";
    return bedBoard(item, nameOf(` · sloj ${index + 1}`), layer, axes, { note });
  });
}

function headboard(item: BedItem, body: Board): ListedBoard[] {
  if (item.bedThickness !== glued) return [bedBoard(item, { name: "Uzglavlje" }, body, ["x", "y"])];
  const { x: width, y: height } = body.size;
  const t = boardThickness;
  const full = moveBack({ ...body, size: { ...body.size, z: t } }, -t / 2);
  // The rim fills the outer half of the thickness, away from the mattress.
  const z = body.centre.z + t / 2;
  const rim = (name: LineName, piece: Board, grain: PartLine["grain"]) =>
    bedBoard(item, name, piece, ["x", "y"], {
      grain,
      note: "Zalijepiti na stražnji rub uzglavlja",
    });
  // Stands between the bottom and top bands, which run the full width: 800 - 200 = 600 high.
  const upright = (sign: number) =>
    rim(
      sideName(item, sign, "Uzglavlje · lijeva traka", "Uzglavlje · desna traka"),
      board(band, height - 2 * band, t, (sign * (width - band)) / 2, height / 2, z),
      "Okomito",
    );
  return [
    bedBoard(item, { name: "Uzglavlje · puna ploča" }, full, ["x", "y"]),
    rim({ name: "Uzglavlje · donja traka" }, board(width, band, t, 0, band / 2, z), "Vodoravno"),
    rim(
      { name: "Uzglavlje · gornja traka" },
      board(width, band, t, 0, height - band / 2, z),
      "Vodoravno",
    ),
    upright(-1),
    upright(1),
  ];
}
