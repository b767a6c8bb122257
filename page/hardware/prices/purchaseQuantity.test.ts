import { expect, test } from "vitest";
import type { PricedHardwareLine } from "./pricedHardwareLine";
import { blumPurchaseQuantity, hardwarePurchaseQuantity } from "./purchaseQuantity";

const line = { supplier: "Iverpan", code: "", name: "", qty: 3, unit: "kom" };
const sold = (sourceUnit: string, sourceQtyPerItem: number, sourceUnitPrice: number) => ({
  blumCatalogMatched: true,
  sourceUnit,
  sourceQtyPerItem,
  sourceUnitPrice,
});

for (const [change, [purchaseQty, salesUnit, totalPrice]] of [
  // sold in pairs: half a pair is a whole one
  [sold("par", 0.5, 11.06), [2, "par", 22.12]],
  [{ ...sold("par", 0.5, 11.06), qty: 4 }, [2, "par", 22.12]],
  [{ ...sold("kom", 2, 0.6), unit: "par" }, [6, "kom", 3.6]],
  [{ ...sold("set", 1, 59.73), qty: 2.0000000004 }, [2, "set", 119.46]],
  // lift fittings hold both sides of a flap
  [{ code: "20K2B00.06", unitPrice: 27.43, priceUnit: "par" }, [2, "par", 54.86]],
  [{ code: "20K2B00.06", unit: "Par" }, [3, "par", null]],
  [{ code: "22K2510", unit: "set", unitPrice: 65.7 }, [3, "set", 197.1]],
  // an own price for a piece counts twice in a pair
  [{ code: "20K2B00.06", unitPrice: 15, pricingState: "provided_price" }, [2, "par", 60]],
  // the rod is charged by what is used of it
  [{ code: "10009705030", unit: "m", qty: 1.164, unitPrice: 1.9 }, [1.164, "m", 2.21]],
  [{ qty: Number.NaN, unitPrice: 2 }, [0, "kom", 0]],
  [{ unitPrice: Number.NaN }, [3, "kom", null]],
] as [Partial<PricedHardwareLine>, [number, string, number | null]][]) {
  test(`to order for ${JSON.stringify(change)}`, () => {
    const order = hardwarePurchaseQuantity({ ...line, ...change });
    expect(order).toMatchObject({ purchaseQty, salesUnit, totalPrice });
  });
}

test("only lines of Blum's price list are billed in its units", () => {
  expect(blumPurchaseQuantity({ ...line, sourceUnitPrice: 5, sourceUnit: "par" })).toBeNull();
});
