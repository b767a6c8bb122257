/*
 * Runs `issueInvoice` against fake services that note their names, so that a test sees which way
 * an invoice takes and which question comes before it. The `issue` helper supplies the sample
 * invoice, the reservation and default answers, and a case overrides only what it is about. Two
 * tables cover the choice of way and the refusals. The last two tests cover what a repeat keeps
 * and what an unfinished transfer returns.
 */
import { expect, test, vi } from "vitest";
import { oibs, sampleBusiness, sampleInvoice } from "../../../tests/samples/sampleDocuments";
import type { EInvoiceDetails, InvoiceFields } from "../salesRecords";
import { type IssuingServices, issueInvoice } from "./issueInvoice";

const document = { id: "a", number: "1/POS1/1" };
const reservation = { number: "1/POS1/1", issuedAt: "", premise: "POS1", device: "1" };
const inVat = { ...sampleBusiness, inVatSystem: true };
/**
 * Passed as the settings' profile: for an invoice that isn't pending, the provider comes from the
 * current issuer and not from the draft.
 */
const withIntermediary = { ...inVat, eInvoiceProvider: "eposlovanje" } as const;
const company = { customerOib: oibs.buyer, business: inVat };
/**
 * A pending invoice returns to the provider written on it, whatever the settings say, so the
 * repeat at the intermediary adds `eInvoiceProvider`.
 */
const pending = { ...company, status: "e-invoice-pending" } as const;

interface Case {
  invoice?: Partial<InvoiceFields>;
  services?: Partial<IssuingServices>;
  isReserved?: boolean;
}

/** Also returns the questions and host requests in the order in which they were made. */
async function issue({ invoice, services, isReserved }: Case) {
  const calls: string[] = [];
  // The name is noted when the fake is called, not when it is made. A plain function passed in
  // `services` replaces the fake and leaves no trace, which is why "cancelled details" expects an
  // empty list: no host request followed.
  const answering =
    <Answer>(name: string, answer: Answer) =>
    async () => {
      calls.push(name);
      return answer;
    };
  // The settings' profile follows the invoice's by default, so the two agree on the VAT status
  // unless a case sets `services.business`. The overrides are spread last in order to win.
  const outcome = await issueInvoice(sampleInvoice(invoice), isReserved ? reservation : undefined, {
    business: invoice?.business ?? sampleBusiness,
    testBuyerOib: "",
    showProgress: vi.fn(),
    askEposlovanjeDetails: answering("details", {} as EInvoiceDetails),
    askEposlovanjeDemo: answering("key", { key: "k", dueDate: "2025-03-07" }),
    fiscalProduction: answering("fiscal", null),
    fiscalDemo: answering("fiscalDemo", null),
    issueEposlovanjeDemo: answering("demo", { id: 7, pending: true } as const),
    issueEposlovanje: answering("intermediary", { issued: true, document } as const),
    transfer: answering("portal", { canceled: true, pending: false } as const),
    ...services,
  });
  return { ...outcome, calls };
}

// A reservation decides before the buyer's OIB is looked at. The unsent invoice has `inVatSystem`
// false against true in the settings, so the intermediary is dropped and the portal is used.
test.each<[string, Case, string[]]>([
  ["a private buyer, while no test buyer is set", { invoice: { business: inVat } }, ["fiscal"]],
  ["a company", { invoice: company }, ["portal"]],
  [
    "a company, with an intermediary",
    { invoice: company, services: { business: withIntermediary } },
    ["details", "intermediary"],
  ],
  ["a reserved invoice, even with an OIB", { invoice: company, isReserved: true }, ["fiscal"]],
  [
    "an unsent invoice from before the business entered the VAT system",
    {
      invoice: { customerOib: oibs.buyer, isUnsent: true },
      services: { business: withIntermediary },
    },
    ["portal"],
  ],
  [
    "a repeat at the intermediary",
    { invoice: { ...pending, eInvoiceProvider: "eposlovanje" } },
    ["intermediary"],
  ],
  [
    "a repeat at the portal",
    { invoice: pending, services: { business: withIntermediary } },
    ["portal"],
  ],
  [
    "the test buyer, even without a register",
    { invoice: { ...company, premise: "" }, services: { testBuyerOib: oibs.buyer } },
    ["key", "demo"],
  ],
  [
    "the test buyer outside the VAT system",
    { invoice: { customerOib: oibs.buyer }, services: { testBuyerOib: oibs.buyer } },
    ["portal"],
  ],
  [
    "cancelled details",
    {
      invoice: company,
      services: { business: withIntermediary, askEposlovanjeDetails: async () => null },
    },
    [],
  ],
])("the way of %s", async (_name, setUp, calls) => {
  expect((await issue(setUp)).calls).toEqual(calls);
});

// The first column is only a part of the message. A paid amount of 0 counts as missing, and 10_001
// is one cent above the sample's total of 100,00 €.
test.each<[string, Case]>([
  ["Odaberi blagajnu", { invoice: { device: "" } }],
  ["iznos uplate", { invoice: { paymentStatus: "paid", paymentDate: "2025-03-07", paidCents: 0 } }],
  [
    "datum uplate",
    { invoice: { paymentStatus: "paid", paymentDate: "0025-03-07", paidCents: 10_000 } },
  ],
  ["datum usluge", { invoice: { ...company, serviceDate: "0025-03-07" } }],
  ["PDV status izdavatelja", { services: { business: inVat } }],
  ["odaberi PDV status", { invoice: { business: { oib: oibs.issuer } } }],
  [
    "veći je od ukupnog",
    { invoice: { paymentStatus: "paid", paymentDate: "2025-03-07", paidCents: 10_001 } },
  ],
  ["Odaberi proces", { invoice: { ...company, processCode: "" } }],
  [
    "Testni eRačun 7 · s013",
    {
      invoice: company,
      services: {
        testBuyerOib: oibs.buyer,
        issueEposlovanjeDemo: async () => ({ id: 7, error: "s013" }),
      },
    },
  ],
])("refused: %s", async (refusal, setUp) => {
  await expect(issue(setUp)).rejects.toThrow(refusal);
});

// The first issue is new and takes "N" from the settings. The second has a reservation, so its
// mode comes from the invoice's own profile, which has none, and falls back to "P". The changed
// VAT status isn't refused either, because a repeat skips the checks for new invoices.
test("a repeat keeps its reservation's numbering and VAT status, whatever the settings say now", async () => {
  const fiscalProduction = vi.fn<IssuingServices["fiscalProduction"]>(async () => null);
  const business = { ...sampleBusiness, fiscalSequence: "N" } as const;
  await issue({ services: { business, fiscalProduction } });
  const changed = { ...business, inVatSystem: true };
  await issue({ services: { business: changed, fiscalProduction }, isReserved: true });
  const modes = fiscalProduction.mock.calls.map(([draft]) => draft.business.fiscalSequence);
  expect(modes).toEqual(["N", "P"]);
});

// The answer has no `document`, and spreading undefined adds nothing, so the draft's own fields
// such as `fiscalDraftId` survive. The empty provider sends the next attempt to the portal again.
test("a portal that was closed halfway leaves the invoice pending, also without a document", async () => {
  const transfer = async () => ({ canceled: true, pending: true }) as const;
  expect(await issue({ invoice: company, services: { transfer } })).toMatchObject({
    invoice: { status: "e-invoice-pending", eInvoiceProvider: "", fiscalDraftId: "draft" },
    message: "Izdavanje još nije potvrđeno. Ponovni pokušaj provjerava isti račun.",
  });
  // The default answer is cancelled and not pending: nothing was begun, so the outcome has a
  // message but no invoice to store.
  expect(await issue({ invoice: company })).not.toHaveProperty("invoice");
});
