/*
 * Turns an element's parts and fittings, and a mirror's area, into cost shares with a quantity, a
 * unit and a price where one is known. Parts not cut from sheets get an area and a null price.
 * Hardware lines are first split into left and right hangers, then priced one by one, and those
 * counted in millimetres end up in metres. The split has to come before pricing, because each half
 * is priced under its own code.
 */
import { mirrorAreaM2 } from "../../elements/families/mirror/mirrors";
import type { ElementPartList, HardwareLine } from "../../elements/partListRecords";
import { extraPriceByCode } from "../../hardware/prices/extraPrices";
import { priceHardware } from "../../hardware/prices/priceHardware";
import { blumPurchaseQuantity } from "../../hardware/prices/purchaseQuantity";
import type { ProjectItem } from "../../shell/project/projectRecord";
import { wholeCutSizes } from "../wholeCutSizes";
import type { CostShare } from "./costEntries";

/** Glass and fir are not cut from sheets but still cost money: the user types their price. */
export function otherMaterialCosts(list: ElementPartList | null): CostShare[] {
  const lines = list?.parts.filter(({ notFromSheet }) => notFromSheet) ?? [];
  return lines.map((line) => {
    // The area is taken from whole millimetres, as cut: two pieces of 500 × 400 give 0.4 m².
    const { w, h } = wholeCutSizes(line);
    return {
      kind: `material:${line.material}`,
      label: line.material,
      qty: (line.qty * w * h) / 1_000_000,
      unit: "m²",
      unitPrice: null,
      supplier: "",
      supplierCode: "",
    };
  });
}

export const hardwareCosts = (ordered: readonly HardwareLine[]): CostShare[] =>
  ordered.flatMap(splitUpperHangers).map(hardwareShare);

function hardwareShare(line: HardwareLine): CostShare {
  const priced = priceHardware(line);
  const { name, keyName, priceKind, supplier, code, unitPrice, hasOwnPrice } = priced;
  const bought = blumPurchaseQuantity(priced);
  const unit = bought?.salesUnit ?? (priced.unit || "kom");
  // A price for a hundred pieces is brought down to one, so 250 becomes 2.5. Lines with a purchase
  // quantity skip this and keep their source price as it is.
  const isPerHundred = priced.priceUnit === "c" && unit === "kom";
  const price = bought ? priced.sourceUnitPrice : unitPrice;
  const share = {
    kind: priceKind ?? `hardware:${supplier}:${code || (keyName ?? name)}:${unit}`,
    label: name,
    keyLabel: keyName,
    // Without a code, another fitting of this name may cost something else.
    hasOwnPrice: hasOwnPrice && !line.code,
    qty: bought?.purchaseQty ?? priced.qty,
    unit,
    unitPrice: typeof price === "number" ? price * (isPerHundred && !bought ? 0.01 : 1) : null,
    supplier: supplier ?? "",
    supplierCode: priced.supplierCode || code || "",
  };
  return unit === "mm" ? inMetres(share) : share;
}

/** Profiles are cut to the millimetre, but suppliers' prices are for a metre. */
function inMetres({ unitPrice, ...share }: CostShare): CostShare {
  // The kind has to change with the unit, since it ends in the unit. 2500 mm at 0.002 become 2.5 m
  // at 2, the same total. A null price must stay null, because multiplying it would give 0, a
  // known price of nothing.
  return {
    ...share,
    kind: share.kind.replace(/:mm$/, ":m"),
    qty: share.qty / 1000,
    unit: "m",
    unitPrice: unitPrice && unitPrice * 1000,
  };
}

/** Wall units hang on a left and a right hanger, which are two articles. */
function splitUpperHangers(line: HardwareLine): HardwareLine[] {
  if (!/^(Camar nosač gornjeg elementa|Nosač gornjih elemenata Camar)$/i.test(line.name)) {
    return [line];
  }
  // An odd number gives the extra piece to the left: 5 become 3 left and 2 right. A single hanger
  // has no right line, and zero gives no lines at all.
  const qty = line.qty || 0;
  return [
    { ...line, name: "Ovjesnik lijevi bijeli 806", code: "10009600285", qty: Math.ceil(qty / 2) },
    { ...line, name: "Ovjesnik desni bijeli 806", code: "10009600280", qty: Math.floor(qty / 2) },
  ].filter((hanger) => hanger.qty > 0);
}

export const mirrorCosts = (item: ProjectItem): CostShare => ({
  kind: "mirror",
  label: "Ogledalo",
  qty: mirrorAreaM2(item),
  unit: "m²",
  unitPrice: extraPriceByCode("VT-OGLEDALO"),
  supplier: "",
  supplierCode: "VT-OGLEDALO",
});
