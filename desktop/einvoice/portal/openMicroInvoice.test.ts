/*
 * Runs openMicroInvoice against a fake shell and checks what comes before any invoice is typed in:
 * which drafts are refused, and what a closed login leaves in the ledger. Each test starts with a
 * fresh shell, and transfers, ledger lookups and direct prepareTransfer calls share its folders,
 * so a number reserved by one call is seen by the next within the same test.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { sampleEInvoice } from "../../../tests/einvoice/sampleEInvoice";
import { sampleBusiness } from "../../../tests/samples/sampleDocuments";
import { storageRoot } from "../../documentFolders";
import type { SourceInvoice } from "../../fiscal/invoiceAmounts";
import { draftFolders, ledgerDirectory, readEntry } from "../../fiscal/ledger/ledgerFiles";
import { createFakeShell, type FakeShell } from "../../platform/fakeShell";
import { defaultSettings } from "../eInvoiceSettings";
import { openMicroInvoice } from "./openMicroInvoice";
import { prepareTransfer } from "./prepareTransfer";

// The steps inside the portal is tested in a real browser: tests/portalTransfer.test.ts.

let shell: FakeShell;
beforeEach(() => {
  shell = createFakeShell();
});
afterEach(() => shell.close());

const transfer = (change: SourceInvoice) =>
  openMicroInvoice(
    {
      parent: null,
      draft: sampleEInvoice({ business: sampleBusiness, ...change }),
      storageRoot: storageRoot(shell.folders),
    },
    { shell, pageUrl: "http://127.0.0.1/", configuration: () => ({ eInvoice: defaultSettings }) },
  );

/**
 * A draft folder without a readable entry counts as undefined here, so it would still break a
 * comparison with an empty list.
 */
const reservedNumbers = () =>
  draftFolders(ledgerDirectory(shell.folders)).map((folder) => readEntry(folder)?.number);

test.each<[SourceInvoice, string]>([
  [{ business: { inVatSystem: true } }, "u sustavu PDV-a još nije dostupno"],
  [{ fiscalDraftId: "" }, "trajni identifikator"],
  [{ iban: "" }, "upiši IBAN"],
  [{ paymentMethod: "K", cardSuffix: "42" }, "zadnje četiri znamenke"],
  [{ paymentStatus: "paid", paidCents: 100 }, "Označeni plaćeni iznos"],
  [{ serviceDate: "2026-02-30" }, "datum usluge"],
  [{ number: "7/POS1/1", serviceDate: "0026-03-05" }, "datum usluge"],
  [{ number: "7/POS1/2" }, "broj mora imati format"],
])("%j opens no window and takes no number", async (change, message) => {
  // The checks run before the window is opened and before the reservation, so a refusal must leave
  // both lists empty.
  await expect(transfer(change)).rejects.toThrow(message);
  expect([shell.windows, reservedNumbers()]).toEqual([[], []]);
});

async function closeLogin(change: SourceInvoice) {
  // Taken before the transfer starts, so that a second call within a test waits for its own
  // window.
  const place = shell.windows.length;
  const result = transfer(change);
  await vi.waitUntil(() => shell.windows[place]?.url() === defaultSettings.taxPortal, 15_000);
  await shell.windows[place].close();
  return result;
}

test("closing the login cancels, and the next attempt has the same number", async () => {
  expect(await closeLogin({ fiscalDraftId: "a" })).toEqual({ canceled: true, pending: false });
  // The draft's reservation wins over whatever number it carries now, be it provisional or typed.
  for (const number of ["R-2026-0001", "1/POS1/1", "5/POS1/1"]) {
    const draft = sampleEInvoice({ business: sampleBusiness, fiscalDraftId: "a", number });
    const { invoice } = await prepareTransfer(draft, storageRoot(shell.folders));
    expect(invoice.number).toBe("1/POS1/1");
  }
  expect(reservedNumbers()).toEqual(["1/POS1/1"]);
});

test("a typed number can't repeat one that the ledger has given out", async () => {
  await closeLogin({});
  await expect(transfer({ number: "1/POS1/1" })).rejects.toThrow("već postoji");
  // Well-formed for device 2, but the sequence is what gets compared, and 1 is already taken.
  await expect(transfer({ number: "1/POS1/2", device: "2" })).rejects.toThrow("već postoji");
  expect(await closeLogin({ number: "2/POS1/1" })).toMatchObject({ canceled: true });
});
