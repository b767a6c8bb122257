/*
 * Validates an offer's lines and copies them onto an invoice. Prices stay texts within the lines
 * and are summed in cents. Each copied line carries its offer's id, number and buyer, and it is
 * this buyer that a later offer for the same invoice is compared with. Validation and copying both
 * recognise a repeated line by its invoiceLineKey.
 */
import { invoiceLineKey, lineIdentity } from "../invoiceRules/invoiceLineKey";
import { euroText, invoiceMoney, sumOfPrices } from "../invoiceRules/invoiceMoney";
import { validOib } from "../invoiceRules/validOib";
import type { InvoiceLine, OfferFields, OfferRecord, SourceCustomer } from "../salesRecords";

export interface NamedProject {
  id: string;
  name: string;
}

type ValidatedLines = Pick<
  OfferFields,
  "lines" | "projectIds" | "customerOib" | "totalCents" | "total"
>;

export function validateOfferLines(
  typedLines: readonly InvoiceLine[],
  customerOib = "",
): ValidatedLines {
  if (typedLines.length === 0) throw new Error("Dodaj barem jednu stavku u ponudu.");
  if (customerOib && !validOib(customerOib)) {
    throw new Error("Upiši ispravan OIB kupca ili ostavi polje prazno.");
  }
  const keys = new Set<string>();
  const lines = typedLines.map((line): InvoiceLine => {
    const key = invoiceLineKey(line);
    if (keys.has(key)) throw new Error("Ista stavka već postoji u ponudi.");
    keys.add(key);
    // Going through cents gives one notation: "1250" becomes "1250.00" and "23,45" becomes
    // "23.45".
    const unitPrice = euroText(invoiceMoney(line.unitPrice));
    const name = line.name.trim();
    if (!name) throw new Error("Upiši naziv svakog projekta u ponudi.");
    const kpd = line.kpd.trim();
    // The code may be empty in an offer, while an e-invoice demands it. Each point is optional.
    if (kpd && !/^\d\d\.?\d\d\.?\d\d$/.test(kpd)) throw new Error("Provjeri KPD oznaku projekta.");
    return { ...lineIdentity(line), name, quantity: 1, unit: "kom", unitPrice, kpd };
  });
  const totalCents = sumOfPrices(lines);
  // A line without a project yields an empty list, which flatMap drops.
  const projectIds = lines.flatMap(({ projectId }) => projectId ?? []);
  return { lines, projectIds, customerOib, totalCents, total: totalCents / 100 };
}

/** Lines come from files, where a text may be missing or be a number. */
export function editableLine(line: InvoiceLine): InvoiceLine {
  return {
    ...structuredClone(line),
    name: String(line.name ?? ""),
    unitPrice: String(line.unitPrice ?? ""),
    kpd: String(line.kpd ?? ""),
  };
}

const buyerOf = (offer: OfferRecord): SourceCustomer => ({
  name: offer.customerName ?? "",
  oib: (offer.customerOib ?? "").trim(),
});

/** Copies of an offer's lines that name their offer and its buyer. */
export function offerToInvoiceLines(
  offer: OfferRecord | undefined,
  projects: readonly NamedProject[] = [],
): InvoiceLine[] {
  if (!offer?.id) throw new Error("Odaberi spremljenu ponudu.");
  const lines = offer.lines?.length ? offer.lines : [onlyProjectLine(offer, projects)];
  return lines.map((line) => ({
    ...editableLine(line),
    offerId: offer.id,
    offerNumber: offer.number ?? "",
    sourceCustomer: buyerOf(offer),
  }));
}

/** An older offer has no lines, only its project. */
function onlyProjectLine(
  { projectId, name }: OfferRecord,
  projects: readonly NamedProject[],
): InvoiceLine {
  if (!projectId) throw new Error("Ponuda nema projekata.");
  // Ids are compared as texts, because one from a file may be a number.
  const project = projects.find(({ id }) => String(id) === String(projectId));
  return { projectId, name: project?.name || name || "Projekt", unitPrice: "", kpd: "" };
}

/** The invoice's lines followed by the offer's, as copies. Throws for another buyer or a repeated line. */
export function addOfferToInvoiceLines(
  lines: readonly InvoiceLine[],
  offer: OfferRecord | undefined,
  projects: readonly NamedProject[],
  invoiceBuyer: { oib: string },
): InvoiceLine[] {
  const incoming = offerToInvoiceLines(offer, projects);
  // There is always a first line, since an offer without lines gives its project's line or throws.
  // All incoming lines have the same buyer.
  const buyer = incoming[0].sourceCustomer!;
  const invoiceOib = invoiceBuyer.oib.trim();
  // Compared only when both numbers are known; a missing one is no reason to refuse.
  if (invoiceOib && buyer.oib && invoiceOib !== buyer.oib) {
    throw new Error("OIB kupca na ponudi razlikuje se od OIB-a na računu.");
  }
  // Lines added by hand name no buyer and are passed over.
  if (
    lines.some(({ sourceCustomer }) => sourceCustomer && !isSameCustomer(sourceCustomer, buyer))
  ) {
    throw new Error("Na isti račun dodaj ponude istog kupca.");
  }
  const keys = new Set(lines.map(invoiceLineKey));
  // One repeated line refuses the whole offer, so it is never added in part.
  if (incoming.some((line) => keys.has(invoiceLineKey(line)))) {
    throw new Error("Stavka s te ponude već je dodana na račun. Ponuda nije dodana.");
  }
  // The invoice's lines are cloned, so editing the result leaves the caller's lines as they were.
  return [...structuredClone(lines), ...incoming];
}

/** Two tax numbers decide; without them the names do. */
export function isSameCustomer(a: Partial<SourceCustomer>, b: Partial<SourceCustomer>): boolean {
  if (a.oib && b.oib) return a.oib === b.oib;
  const plain = (name = "") => name.trim().replace(/\s+/g, " ").toLocaleLowerCase("hr");
  // Two empty names don't match, so buyers without a name aren't taken for the same one.
  return plain(a.name) !== "" && plain(a.name) === plain(b.name);
}
