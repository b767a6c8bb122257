import { isRecord } from "../shell/isRecord";

/**
 * Every offer and invoice carries the business's logo, and the documents of some years would be hundreds
 * of megabytes. Files stay whole; the page's store and the bridge hold each logo once.
 */

/** A copy whose logo is what `swap` returns for it; a document without a logo is returned as it is. */
export function swapLogo<T extends object>(document: T, swap: (logo: string) => string): T {
  const { business } = document as { business?: unknown };
  if (!isRecord(business) || typeof business.logo !== "string" || !business.logo) return document;
  return { ...document, business: { ...business, logo: swap(business.logo) } };
}

const repeatMark = "same-logo:";

/** For a series of documents: replaces each logo but its first occurrence by a reference. */
export function createLogoPacker(): (logo: string) => string {
  const logos: string[] = [];
  return (logo) => {
    const place = logos.indexOf(logo);
    if (place >= 0) return repeatMark + place;
    logos.push(logo);
    return logo;
  };
}

/** The reverse, for the same series in the same order. */
export function createLogoUnpacker(): (packed: string) => string {
  const logos: string[] = [];
  return (packed) => {
    if (packed.startsWith(repeatMark)) return logos[Number(packed.slice(repeatMark.length))];
    logos.push(packed);
    return packed;
  };
}
