import shopAddresses from "../../../data/hardware/shopAddresses.json";

/** Suppliers whose web shops the catalogues point into. */
type Shop = keyof typeof shopAddresses;

/**
 * Records keep only the path of a page in the supplier's shop. Empty while the shop's address, or the
 * page, is not known: then no link is shown.
 */
export function shopLink(shop: Shop, path: string | undefined): string {
  const address: string = shopAddresses[shop];
  return address && path ? address.replace(/\/$/, "") + path : "";
}
