import { expect, test } from "vitest";
import {
  invoiceDefaults,
  oibs,
  sampleBusiness,
  sampleInvoice,
  sampleLine,
  sampleOffer,
} from "../../../tests/samples/sampleDocuments";
import type { FiscalReceipt, InvoiceRecord, IssuedEInvoice } from "../salesRecords";
import {
  checkPrintable,
  invoiceTotal,
  issueDetails,
  paidLine,
  receiptCheckUrl,
} from "./invoiceTexts";
import { currentIssuer, invoiceFields, openInvoice, withOffer } from "./openInvoice";

const open = (record: Partial<InvoiceRecord>) => openInvoice(record, invoiceDefaults);
const inVat = { ...sampleBusiness, inVatSystem: true };
const receipt: FiscalReceipt = {
  environment: "PRODUCTION",
  number: "1/POS1/1",
  issuedAt: "07.03.2025T14:05:09",
  amountCents: 15_431,
  jir: "a-1",
  zki: "b2",
};

test("an invoice is read back as it was stored, which a repeated issue depends on", () => {
  const stored = sampleInvoice({
    customerOib: oibs.buyer,
    paymentMethod: "K",
    cardSuffix: "1234",
    paymentStatus: "paid",
    paymentDate: "2025-03-08",
    paidCents: 10_005,
    status: "e-invoice-pending",
    eInvoiceProvider: "eposlovanje",
  });
  expect(invoiceFields(open(stored), [])).toEqual(stored);
});

test("the first offer replaces a customer chosen before, its empty values too", () => {
  const chosen = {
    customerName: "Drvo d.o.o.",
    customerOib: oibs.other,
    customerAddress: "Ilica 1",
  };
  for (const lines of [[], [sampleLine({ projectId: "wardrobe" })]]) {
    const { typed } = withOffer(open({ ...chosen, lines }), sampleOffer(), [], sampleBusiness);
    expect(typed).toMatchObject({
      customerName: "Ana Horvat",
      customerOib: "",
      customerAddress: "",
    });
  }
});

test("an offer brings its letterhead, but today's VAT status; another issuer's can't follow", () => {
  const offer = sampleOffer({ business: { ...sampleBusiness, name: "Stari naziv" } });
  const invoice = withOffer(open({}), offer, [], { ...inVat, defaultVatRate: 13 });
  expect(invoiceFields(invoice, [])).toMatchObject({
    business: { name: "Stari naziv", inVatSystem: true, defaultVatRate: 13 },
    name: "P-2025-0703/0",
    offerIds: ["offer"],
  });
  const foreign = sampleOffer({ business: { oib: oibs.other } });
  expect(() => withOffer(invoice, foreign, [], inVat)).toThrow("različitih izdavatelja");
});

test("an offer from before the settings were filled in is invoiced with today's business", () => {
  const invoice = withOffer(open({ business: inVat }), sampleOffer({ business: {} }), [], inVat);
  expect(invoiceFields(invoice, [])).toMatchObject({ business: inVat, issuerOib: oibs.issuer });
  expect(currentIssuer({}, inVat)).toBe(inVat);
});

const hostVat = { netCents: 200, vatCents: 50, totalCents: 250 };

test.each<[string, Partial<InvoiceRecord>, string]>([
  ["a draft", {}, "125,00"],
  ["a pending e-invoice", { status: "e-invoice-pending" }, "125,00"],
  ["an issued e-invoice", { eInvoice: {} as IssuedEInvoice, ...hostVat }, "2,50"],
  ["a receipt with VAT", { fiscalization: { ...receipt, vat: { ...hostVat, rate: 25 } } }, "2,50"],
  ["a receipt without VAT", { fiscalization: receipt }, "100,00"],
])("in the VAT system, the total of %s", (_state, change, total) => {
  const invoice = open({ ...sampleInvoice({ business: inVat }), ...change });
  expect(invoiceTotal(invoice).total).toBe(`Ukupno: ${total}\u00a0€`);
});

test("a price that issuing would refuse gives no total", () => {
  for (const unitPrice of ["-5", "1e3"]) {
    expect(() => invoiceTotal(open({ lines: [sampleLine({ unitPrice })] }))).toThrow("decimale");
  }
});

test("the paid amount is written like the total, however it was typed", () => {
  const invoice = open(sampleInvoice({ paymentStatus: "paid", paymentDate: "2025-03-07" }));
  invoice.typed.paidAmount = "1250.5";
  expect(paidLine(invoice)).toBe("PLAĆENO · 07.03.2025. · 1.250,50\u00a0€");
});

test("a receipt has its check address, and the note on VAT only without VAT", () => {
  expect(receiptCheckUrl("/rn", receipt)).toBe("/rn?jir=a-1&datv=20250307_1405&izn=15431");
  expect(issueDetails({ fiscalization: receipt }).join()).toMatch("članka 90.");
  const taxed = { ...receipt, vat: { ...hostVat, rate: 25 } };
  expect(issueDetails({ fiscalization: taxed }).join()).not.toMatch("članka 90.");
});

test("an invoice that waits for its fiscalisation is not printed", () => {
  const fiscalReservation = { number: "1/POS1/1", issuedAt: "", premise: "POS1", device: "1" };
  const pending = open({ ...sampleInvoice(), status: "pending", fiscalReservation });
  expect(() => checkPrintable(pending)).toThrow("čeka potvrdu fiskalizacije");
});
