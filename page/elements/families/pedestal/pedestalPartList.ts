/*
 * Gathers the part list of a pedestal: boards from the layout, then hardware for the carcass, the
 * drawers, the lock and the casters. The layout and the drawer fittings are both derived from the
 * same item, so they follow the same fronts. The base decides which support hardware remains.
 */
import { casterPairFor65 } from "../../../hardware/catalogs/forestHardwareCatalog";
import type { ElementPartList, HardwareLine } from "../../partListRecords";
import { isSupportLine } from "../../units/supports";
import { carcassFittings } from "../wardrobe/carcassFittings";
import { drawerFittings } from "../wardrobe/drawerStack";
import { iverpanLine } from "../wardrobe/drawerSystems";
import { partListOf } from "./pedestalCarcass";
import type { PedestalItem } from "./pedestalItem";
import { type PedestalOptions, pedestalDrawers, pedestalLayout } from "./pedestalLayout";

/** The list before `finishCabinet`. */
export function pedestalPartList(item: PedestalItem, options?: PedestalOptions): ElementPartList {
  // A plinth replaces the legs, so its height must not reach the fittings as a leg height. A
  // missing height counts as 0, which also rules out casters.
  const legHeight = item.pedestalBase === "plinth" ? 0 : (item.legHeight ?? 0);
  const onCasters = item.pedestalBase === "casters" && legHeight > 0;
  return partListOf(item, pedestalLayout(item, options), [
    // Casters replace the legs and are fixed with their screws.
    ...carcassFittings(item, legHeight).filter((line) => !(onCasters && isSupportLine(line))),
    ...drawerFittings(pedestalDrawers(item)),
    ...lockLines(item),
    ...(onCasters ? casterLines(legHeight) : []),
  ]);
}

function lockLines({ pedestalLock }: PedestalItem): HardwareLine[] {
  if (pedestalLock === "top") {
    return [
      iverpanLine("", "Bravica samo gornje ladice", "Odabir brave i CNC pozicija nisu potvrđeni"),
    ];
  }
  // An unset lock and any unknown text end here with no lines, just like "none".
  if (pedestalLock !== "central") return [];
  return [
    iverpanLine(
      "",
      "Centralna bravica s ključem i spojna šipka za sve ladice",
      "Kompatibilnost i šifra mehanizma s METABOX-om nisu potvrđene — nije za proizvodnju",
      "set",
    ),
    iverpanLine(
      "295.5300",
      "BLUM METABOX zaštita od istodobnog otvaranja, opcionalni dodatak",
      "Ne predstavlja centralnu bravu; provjeriti kompatibilnost",
    ),
  ];
}

function casterLines(height: number): HardwareLine[] {
  const name = `Kotač namještaja ${height} mm`;
  const status = "Odabrati nosivost, dimenziju i cijenu";
  // The catalog's pair is used when there is one for this height; otherwise a single line asks for
  // four pieces and its status leaves the choice open.
  return casterPairFor65(height) ?? [{ supplier: "", code: "", name, qty: 4, unit: "kom", status }];
}
