import type { HardwareLine } from "../elements/partListRecords";
import { extraPriceByCode } from "./prices/extraPrices";
import { type PricedHardwareLine, withFoundPrice, withoutPrice } from "./prices/pricedHardwareLine";

export const rodCode = "10009705030";
export const rodHolderCode = "10015511605";

/** Metres of a rod as it is sold; what is used of it is charged. */
const rodLength = 3;

/** Drawers leave no room for a rod or a lift. */
export const hasRoomForAccessory = (model: string | undefined): boolean =>
  model !== "WARDROBE_PEDESTAL" && model !== "WARDROBE_DRAWER_DOOR";

/** A wardrobe's rod with its two holders; `length` in mm. Other accessories bring nothing. */
export function wardrobeRodHardware(
  accessory: string | undefined,
  length: number,
  model: string | undefined,
): HardwareLine[] {
  if (accessory !== "rod" || !hasRoomForAccessory(model) || !(length > 0)) return [];
  const supplier = "Forest Agram";
  return [
    { supplier, code: rodCode, name: "Garderobni štap", qty: length / 1000, unit: "m" },
    { supplier, code: rodHolderCode, name: "Nosač garderobne cijevi RT03", qty: 2, unit: "kom" },
  ];
}

/** The workshop's own price for rod and holders; other lines stay as they are. */
export function applyWardrobeRodPrice(
  priced: PricedHardwareLine,
  line: HardwareLine = priced,
): PricedHardwareLine {
  const isRod = priced.code === rodCode && priced.unit === "m";
  const isHolder = priced.code === rodHolderCode && priced.unit === "kom";
  const isOurs = ["", "Forest Agram", "FA"].includes(priced.supplier ?? "");
  if (!isOurs || !(isRod || isHolder)) return priced;
  const unitsPerPurchase = isRod ? rodLength : 1;
  const bought = {
    supplier: "Forest Agram",
    supplierCode: priced.code,
    priceUnit: priced.unit,
    purchaseUnit: "kom",
    unitsPerPurchase,
  };
  const price = extraPriceByCode(priced.code);
  if (price === null) return withoutPrice({ ...priced, ...bought });
  return withFoundPrice(priced, line, {
    ...bought,
    unitPrice: price / unitsPerPurchase,
    priceSource: "Korisnički potvrđena MPC s PDV-om",
  });
}
