import type { ElementContext } from "../elements/elementFamily";
import type { ElementPartList } from "../elements/partListRecords";
import type { PricedHardwareLine } from "../hardware/prices/pricedHardwareLine";
import { aggregateHardwareLines } from "../hardware/prices/priceHardware";
import { hardwarePurchaseQuantity } from "../hardware/prices/purchaseQuantity";
import { shopLink } from "../hardware/prices/shopLink";
import { sixDecimals, threeDecimals } from "../shell/arithmetic";
import { decimalComma } from "../shell/numbers";
import { elementPartList } from "./elementPartList";
import { orderedHardware } from "./orderedHardware";

/** The hardware to buy for one element. */
type ElementHardware = Pick<ElementPartList, "code" | "hardware">;

/** The fittings of every element that has some, or the reason why it has none. */
export function collectProjectHardware(context: ElementContext): ElementHardware[] {
  return context.project.items
    .map((item) => {
      const list = elementPartList(item, context);
      return {
        code: list?.code ?? (item.name || "Metalno postolje"),
        hardware: orderedHardware(item, context, list),
      };
    })
    .filter(({ hardware }) => hardware.some(({ qty, impossible }) => qty > 0 || impossible));
}

const columns: readonly [
  string,
  (line: PricedHardwareLine) => string | number | null | undefined,
][] = [
  ["Dobavljač", ({ supplier }) => supplier],
  ["Šifra dobavljača", ({ code }) => code],
  ["Naziv artikla", ({ name }) => name],
  ["Količina", ({ qty }) => qty],
  ["JM", ({ unit }) => unit],
  ["JM cijene", ({ priceUnit, unit }) => priceUnit || unit],
  ["Jedinična MPC (€)", ({ unitPrice }) => unitPrice && sixDecimals(unitPrice)],
  ["Iznos utroška (€)", amountOf],
  ["Status šifre", ({ status }) => status],
  ["Blum šifra", ({ blumCode }) => blumCode],
  ["Iverpan poveznica", ({ iverpanUrl }) => shopLink("Iverpan", iverpanUrl)],
  [
    "Cijena potvrđena",
    ({ priceConfirmed }) => (priceConfirmed === undefined ? "" : priceConfirmed ? "DA" : "NE"),
  ],
  ["Za narudžbu", (line) => orderOf(line).purchaseQty],
  ["Prodajna JM", (line) => orderOf(line).salesUnit],
];

/** Articles of the web shop are ordered in its packages. */
function orderOf(line: PricedHardwareLine): { purchaseQty: number; salesUnit: string } {
  const { qty, unit, priceUnit = unit } = line;
  const order = line.iverpanUrl
    ? hardwarePurchaseQuantity(line)
    : { purchaseQty: qty, salesUnit: priceUnit };
  // The unit "c" is a hundred pieces, so an order of "64 c" would bring 6400 screws.
  return order.salesUnit === "c" ? { purchaseQty: qty, salesUnit: unit } : order;
}

function amountOf(line: PricedHardwareLine): number | null {
  const { unitPrice, qty, priceUnit } = line;
  if (typeof unitPrice !== "number") return null;
  if (line.iverpanUrl) return hardwarePurchaseQuantity(line).totalPrice;
  return Math.round(qty * unitPrice * (priceUnit === "c" ? 1 : 100) + 1e-7) / 100;
}

/** The order list as text for any spreadsheet program: semicolons, every value in quotes. */
export function writeHardwareList(lists: readonly ElementHardware[]): string {
  const lines = aggregateHardwareLines(lists).map((line) => ({
    ...line,
    // Summed lengths carry the noise of binary fractions.
    qty: threeDecimals(line.qty),
  }));
  const rows = [
    columns.map(([name]) => name),
    ...lines.map((line) => columns.map(([, value]) => value(line))),
  ];
  // A Croatian spreadsheet program takes "1.2" for a date.
  const textOf = (value: unknown) =>
    typeof value === "number" ? decimalComma(value) : String(value ?? "");
  const quote = (value: unknown) => `"${textOf(value).replaceAll('"', '""')}"`;
  return `\uFEFF${rows.map((row) => row.map(quote).join(";")).join("\r\n")}`;
}
