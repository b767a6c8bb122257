import { familyOf } from "../../elements/families";
import { mirrorAreaM2 } from "../../elements/families/mirror/mirrors";
import type { ElementPartList, HardwareLine } from "../../elements/partListRecords";
import { type HandleFields, handleHardwareLine, handleModelId } from "../../elements/units/handles";
import { blazicTableLegSets, metalBaseCostEntries } from "../../hardware/catalogs/metalTableBases";
import { extraPriceByCode } from "../../hardware/prices/extraPrices";
import { priceHardware } from "../../hardware/prices/priceHardware";
import { blumPurchaseQuantity } from "../../hardware/prices/purchaseQuantity";
import { supplierRows } from "../../materials/database/supplierDatabase";
import type { ProjectItem } from "../../shell/project/projectRecord";
import { wholeCutSizes } from "../wholeCutSizes";
import type { CostShare } from "./costEntries";

/** Glass and fir are not cut from sheets but still cost money: the user types their price. */
export function otherMaterialCosts(list: ElementPartList | null): CostShare[] {
  const lines = list?.parts.filter(({ notFromSheet }) => notFromSheet) ?? [];
  return lines.map((line) => {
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

export function hardwareCosts(item: ProjectItem, list: ElementPartList | null): CostShare[] {
  if (!list || !familyOf(item)?.hasCostedHardware) return [];
  return list.hardware.flatMap(splitUpperHangers).map(hardwareShare);
}

function hardwareShare(line: HardwareLine): CostShare {
  const priced = priceHardware(line);
  const { name, keyName, supplier, code, unitPrice } = priced;
  const bought = blumPurchaseQuantity(priced);
  const unit = bought?.salesUnit ?? (priced.unit || "kom");
  const isPerHundred = priced.priceUnit === "c" && unit === "kom";
  const price = bought ? priced.sourceUnitPrice : unitPrice;
  const share = {
    kind: `hardware:${supplier}:${code || (keyName ?? name)}:${unit}`,
    label: name,
    keyLabel: keyName,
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
  const qty = line.qty || 0;
  return [
    { ...line, name: "Ovjesnik lijevi bijeli 806", code: "10009600285", qty: Math.ceil(qty / 2) },
    { ...line, name: "Ovjesnik desni bijeli 806", code: "10009600280", qty: Math.floor(qty / 2) },
  ].filter((hanger) => hanger.qty > 0);
}

/** An element's costs besides its part list: table base, handles, mirror. */
export function accessoryCosts(item: ProjectItem, list: ElementPartList | null): CostShare[] {
  const bases = metalBaseCostEntries(item, blazicTableLegSets, supplierRows("okovi::Ostali"));
  return [
    ...bases.map(({ key, ...base }) => ({ kind: key, ...base })),
    ...handleShares(item, list),
    {
      kind: "mirror",
      label: "Ogledalo",
      qty: mirrorAreaM2(item),
      unit: "m²",
      unitPrice: extraPriceByCode("VT-OGLEDALO"),
      supplier: "",
      supplierCode: "VT-OGLEDALO",
    },
  ];
}

function handleShares(item: ProjectItem, list: ElementPartList | null): CostShare[] {
  const fields = item as HandleFields;
  const line = handleHardwareLine(fields, list?.parts);
  if (!line) return [];
  return [
    {
      kind: `handle:${line.code || handleModelId(fields)}`,
      label: line.name,
      qty: line.qty,
      unit: "kom",
      unitPrice: priceHardware(line).unitPrice ?? null,
      supplier: line.supplier,
      supplierCode: line.code,
    },
  ];
}
