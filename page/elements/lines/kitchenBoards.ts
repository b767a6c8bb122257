import type { Grain } from "../../shell/project/projectRecord";
import type { PartLine } from "../partListRecords";

/**
 * Materials as the generators of cabinets write them. "W960 ST7" and "U702 PM" are placeholders for
 * the element's own carcass and front decor, which the finished list gets in their place.
 */
export const boards = {
  carcass: "W960 ST7 18 mm",
  drawerBox: "W960 ST7 16 mm",
  front: "U702 PM 18 mm",
  hardboard: "Bijeli lesonit 3 mm",
} as const;

export const noEdges = "—";

/** Width as the element's code shows it: 605 mm is "61". */
export const widthInCode = (width: number) => Math.round(width / 10);

export function frontGrain(item: { frontGrain?: Grain }): PartLine["grain"] {
  return item.frontGrain === "horizontal" ? "Vodoravno" : "Okomito";
}
