/*
 * Turns a door plan into the list of articles to buy. Each part is first reduced to a code and a
 * quantity, which are summed by code in one map; only then is each code looked up in the catalog
 * for its name and unit. Rails and bars are counted from stock lengths, wheels and dampers by
 * leaf, brushes by the metre.
 */
import { forestCatalogByCode } from "../../../hardware/catalogs/forestHardwareCatalog";
import type { HardwareLine } from "../../partListRecords";
import { handleProfileLength, type SlidingDoorPlan } from "./planSlidingDoors";
import { composeRailPieces, countProfileStockPieces } from "./profileStock";
import { slidingColorOf } from "./slidingColors";
import type { SlidingDoorsItem } from "./slidingDoorsItem";

const wheelSet = "10014610170";
const dampers = { light: "10014611300", heavy: "10014611310" };
const railStopper = "10014610140";
const dustBrushes = { cosmo: "10014610120", fiona: "10014610131" };
/** Horizontal profiles and cover strips are sold in this length. */
const barLength = 3000;

/** Rails, profiles, wheels and brushes; one line for each article. */
export function slidingDoorHardware(item: SlidingDoorsItem, plan: SlidingDoorPlan): HardwareLine[] {
  const { run, profile, leafHeight, horizontalProfileLength } = plan;
  const count = plan.leaves.length;
  const color = slidingColorOf(item);
  const railOf = (codes: readonly string[]) => composeRailPieces(run.width, run.joints, codes);
  const quantities = new Map<string, number>();
  // Pieces with the same code add up here, so a rail joined from two bars of one article gives one
  // line with quantity 2.
  const add = (code: string, qty: number) =>
    quantities.set(code, (quantities.get(code) ?? 0) + qty);

  for (const { code } of [...railOf(color.upperRail), ...railOf(color.lowerRail)]) add(code, 1);
  const handles = Array<number>(2 * count).fill(leafHeight);
  add(color.handle[profile.id], countProfileStockPieces(handles, handleProfileLength));
  // Two profiles of 775 take 1550 of a 3000 bar, so two leaves need one bar.
  const horizontals = Array<number>(count).fill(horizontalProfileLength);
  add(color.horizontalProfile, countProfileStockPieces(horizontals, barLength));
  const covers = railOf([color.coverStrip]).map(({ length }) => length);
  add(color.coverStrip, countProfileStockPieces(covers, barLength));
  add(wheelSet, count);
  // Only 50 takes the heavy damper. Any other value except zero takes the light one, and zero or
  // no value gives a stopper instead.
  const damper = item.slidingSoftClose === 50 ? dampers.heavy : dampers.light;
  add(item.slidingSoftClose ? damper : railStopper, count);
  // Two brushes for each leaf, in metres: two leaves of 2370 need 9.48.
  add(dustBrushes[profile.id], (2 * count * leafHeight) / 1000);
  return [...quantities].map(([code, qty]) => catalogLine(code, qty));
}

function catalogLine(code: string, qty: number): HardwareLine {
  const article = forestCatalogByCode(code);
  if (!article) throw new Error(`Okov nije u Forest bazi: ${code}`);
  const { name, unit } = article;
  return { supplier: "Forest Agram", code, name, qty, unit, catalogConfirmed: true };
}
