/*
 * Writes the lines for a carcass's legs, biscuits and screws. `legAndFixingLines` picks the leg
 * line by height and adds the fixings, while `screwLine` and `unlinkedLine` are the builders that
 * other lists can use as well.
 */
import type { HardwareLine } from "../partListRecords";

/**
 * Keyed by leg height in millimetres. A height without an entry still gets a leg line, but no code
 * and no leg screws.
 */
const legArticles: Record<number, { series: string; code: string }> = {
  65: { series: "Noga 423", code: "10014101040" },
  80: { series: "Noga 423", code: "10014101050" },
  100: { series: "Noga 02A NR", code: "10114100200" },
  120: { series: "Noga 02A NR", code: "10114100204" },
  150: { series: "Noga 02A NR", code: "10114100202" },
};

const unlinked = { supplier: "Nije odabran", code: "", unit: "kom" } as const;
const noSupplier = "dobavljač nije povezan";

/** Screws have their price for 100 pieces. */
export function screwLine(name: string, qty: number, status = noSupplier): HardwareLine {
  return { ...unlinked, name, qty, priceUnit: "c", status };
}

/** An article that the workshop buys wherever it likes. */
export function unlinkedLine(name: string, qty: number): HardwareLine {
  return { ...unlinked, name, qty, status: noSupplier };
}

/** Legs with their screws, and what holds the carcass together. */
export function legAndFixingLines(
  legHeight: number,
  { screws = 10, biscuits = 8, legs = 4 } = {},
): HardwareLine[] {
  // A height of 0 means no legs; 20 mm has an article of its own outside the table.
  const lines =
    legHeight > 0 ? [legHeight === 20 ? shortLegLine(legs) : legLine(legHeight, legs)] : [];
  return [...lines, ...fixingLines(legHeight, legs, screws, biscuits)];
}

const shortLegLine = (legs: number): HardwareLine => ({
  ...unlinked,
  code: "10010402500",
  name: "Noga 50x17 · nazivna visina 20 mm",
  qty: legs,
  status: "tip 43107.003 · dobavljač povezati",
});

function legLine(legHeight: number, legs: number): HardwareLine {
  const article = legArticles[legHeight];
  // A height of 90 gives "Noga elementa 90 mm" with an empty code.
  const name = `${article?.series ?? "Noga elementa"} ${legHeight} mm`;
  return { ...unlinkedLine(name, legs), code: article?.code ?? "" };
}

function fixingLines(
  legHeight: number,
  legs: number,
  screws: number,
  biscuits: number,
): HardwareLine[] {
  // Four screws for each leg, so 16 for four legs. The 20 mm legs get none, as their height isn't
  // in the table.
  const legScrews = legArticles[legHeight]
    ? [screwLine("SPAX 4 × 20 za noge", 4 * legs, "4 kom po nogici")]
    : [];
  return [...legScrews, unlinkedLine("Lamelo keks", biscuits), screwLine("SPAX 3,5 × 50", screws)];
}
