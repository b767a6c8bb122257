import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { sampleEInvoice } from "../../../tests/einvoice/sampleEInvoice";
import { sampleBusiness } from "../../../tests/sampleDocuments";
import { storageRoot } from "../../documentFolders";
import type { SourceInvoice } from "../../fiscal/invoiceAmounts";
import { draftFolders, ledgerDirectory, readEntry } from "../../fiscal/ledger/ledgerFiles";
import { createFakeShell, type FakeShell } from "../../platform/fakeShell";
import { defaultSettings } from "../eInvoiceSettings";
import { openMicroInvoice } from "./openMicroInvoice";

// What happens inside the portal is tested in a real browser: tests/portalTransfer.test.ts.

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

const reservedNumbers = () =>
  draftFolders(ledgerDirectory(shell.folders)).map((folder) => readEntry(folder)?.number);

test.each<[SourceInvoice, string]>([
  [{ business: { inVatSystem: true } }, "u sustavu PDV-a još nije dostupno"],
  [{ fiscalDraftId: "" }, "trajni identifikator"],
  [{ iban: "" }, "upiši IBAN"],
  [{ paymentMethod: "K", cardSuffix: "42" }, "zadnje četiri znamenke"],
  [{ paymentStatus: "paid", paidCents: 100 }, "Označeni plaćeni iznos"],
  [{ serviceDate: "2026-02-30" }, "datum usluge"],
  [{ number: "7/POS1/2" }, "broj mora imati format"],
])("%j opens no window and takes no number", async (change, message) => {
  await expect(transfer(change)).rejects.toThrow(message);
  expect([shell.windows, reservedNumbers()]).toEqual([[], []]);
});

test("closing the login cancels, and the next attempt has the same number", async () => {
  for (const attempt of [0, 1]) {
    const result = transfer({ fiscalDraftId: "a" });
    await vi.waitUntil(() => shell.windows[attempt]?.url() === defaultSettings.taxPortal);
    await shell.windows[attempt].close();
    expect(await result).toEqual({ canceled: true, pending: false });
  }
  expect(reservedNumbers()).toEqual(["1/POS1/1"]);
});
