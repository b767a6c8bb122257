/** Bank transfer, cash or card, in the tax authority's letters. */
export type PaymentMethod = "T" | "G" | "K";

/** A business premise with one payment device. */
export interface FiscalRegister {
  name: string;
  premise: string;
  device: string;
  /** Both set or both empty: numbers up to this one were issued in this year before the program was used. */
  carryYear?: string;
  lastIssuedNumber?: string;
}

/** The business that offers, invoices and printed documents carry. */
export interface BusinessProfile {
  name?: string;
  oib?: string;
  address?: string;
  iban?: string;
  email?: string;
  phone?: string;
  /** PNG data URL; the empty text once it was removed. */
  logo?: string;
  /** Width divided by height. */
  logoAspect?: number | null;
  fiscalRegisters?: FiscalRegister[];
  /** Those of the first register, for readers of older data. */
  fiscalPremise?: string;
  fiscalDevice?: string;
  /** The default of new invoices. */
  paymentMethod?: PaymentMethod;
  /** One sequence of invoice numbers for each premise (P) or for each payment device (N). */
  fiscalSequence?: "P" | "N";
  /** Absent until the user has chosen. */
  inVatSystem?: boolean;
  /** A key of `businessFormLabels`, or empty. */
  accountingModel?: string;
  /** Per cent. */
  defaultVatRate?: number;
  /** Empty: e-invoices go through the tax authority's web application. */
  eInvoiceProvider?: "eposlovanje" | "";
  /** The settings dialog has no controls for these three, but documents print them. */
  brandName?: string;
  owner?: string;
  offerTaxNote?: string;
}

const renderQualities = ["performance", "balanced", "quality"] as const;

export interface ProgramSettings {
  business: BusinessProfile;
  renderQuality: (typeof renderQualities)[number];
  currency: string;
  autosave: boolean;
  /** Milliseconds since 1970 of the last change in the page; decides which of two copies is newer. */
  savedAt?: number;
}

export interface ContactEntry {
  name: string;
  url?: string;
  oib?: string;
  address?: string;
  brands?: string[];
  priceSource?: string;
}

export interface ContactLists {
  customers: ContactEntry[];
  suppliers: ContactEntry[];
}

export const defaultSettings = (): ProgramSettings => ({
  business: {},
  renderQuality: "quality",
  currency: "EUR",
  autosave: true,
});

/** Gives stored settings the defaults of the members that they lack or that the program doesn't know. */
export function completeSettings(settings: ProgramSettings): void {
  const { business, renderQuality } = defaultSettings();
  settings.business ??= business;
  if (!renderQualities.includes(settings.renderQuality)) settings.renderQuality = renderQuality;
}

export const defaultContacts = (): ContactLists => ({
  customers: [],
  suppliers: [
    { name: "Elgrad", url: "" },
    { name: "Iverpan", url: "" },
  ],
});

/**
 * These two come back at every start: the price look-ups name them. Returns whether one was missing.
 */
export function addMissingSuppliers({ suppliers }: ContactLists): boolean {
  const needed: ContactEntry[] = [
    { name: "Stoliv", url: "", brands: ["EGGER"], priceSource: "Elgrad MPC" },
    { name: "Eurolam", url: "" },
  ];
  const missing = needed.filter(({ name }) => !suppliers.some((entry) => entry.name === name));
  suppliers.push(...missing);
  return missing.length > 0;
}

/** A business that was never entered has only the defaults of the dialog's lists. */
export function hasBusiness(business: unknown): boolean {
  const { name, oib } = (business ?? {}) as BusinessProfile;
  return Boolean(name || oib);
}

/**
 * The one that was saved later; a missing stamp is the oldest, and of two equal ones the first counts. A
 * start without the earlier settings has no business yet, which is no reason to forget the other's.
 */
export function laterSettings<Copy extends { business?: unknown; savedAt?: unknown }>(
  first: Copy,
  second: Copy,
): Copy {
  const stampOf = ({ savedAt }: Copy) => Number(savedAt) || 0;
  const isSecond = stampOf(second) > stampOf(first);
  const [later, earlier] = isSecond ? [second, first] : [first, second];
  const forgetsBusiness = !hasBusiness(later.business) && hasBusiness(earlier.business);
  return forgetsBusiness ? { ...later, business: earlier.business } : later;
}

/**
 * The page and the host each keep a copy. The later one is laid over the other, member by member; without
 * a later stamp of the page the host's wins, as it travels with the documents.
 */
export const mergeSettings = (
  page: ProgramSettings,
  host: Partial<ProgramSettings>,
): ProgramSettings => ({ ...page, ...host, ...laterSettings(host, page) });

const lower = (name: string) => name.toLocaleLowerCase("hr");

/**
 * Of several customers with one name, the one that was saved last: its OIB may be the corrected one. The
 * settings also add a bare name, which would hide the data of an earlier customer.
 */
export function customerNamed(
  customers: readonly ContactEntry[],
  name: string,
): ContactEntry | undefined {
  const namesakes = customers.filter((customer) => lower(customer.name) === lower(name));
  return namesakes.findLast(({ oib, address }) => oib || address) ?? namesakes.at(-1);
}

/**
 * Keeps the buyer of a saved offer, as the last of the list. What the offer leaves empty erases nothing,
 * and two tax numbers are two customers even under one name.
 */
export function rememberCustomer(
  customers: ContactEntry[],
  buyer: Pick<ContactEntry, "name" | "oib" | "address">,
): void {
  const namesakes = customers.filter(({ name }) => lower(name) === lower(buyer.name));
  const known =
    namesakes.find(({ oib }) => (oib ?? "") === (buyer.oib ?? "")) ??
    namesakes.findLast(({ oib }) => !oib || !buyer.oib);
  const typed = Object.fromEntries(Object.entries(buyer).filter(([, value]) => value));
  if (known) customers.splice(customers.indexOf(known), 1);
  customers.push({ ...buyer, ...known, ...typed });
}
