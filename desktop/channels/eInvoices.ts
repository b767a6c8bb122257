/*
 * Hands the page's e-invoice requests to the intermediary and portal modules, which are loaded
 * only when a channel needs them. In each channel `read` first turns the raw arguments into typed
 * values, then `handle` awaits the import and calls the matching function with those values and
 * the host. Input that `read` refuses therefore never gets as far as loading a module.
 */
import type { EInvoiceDetails } from "../../page/sales/salesRecords";
import { channel } from "../channel";
import { storageRoot } from "../documentFolders";
import type { ProviderCredentials } from "../einvoice/intermediary/checkProvider";
import type { SourceInvoice } from "../fiscal/invoiceAmounts";
import { readInvoice, readRecord, readText } from "../readRequest";

// Imported at first use: the XML library would slow the start.
const intermediary = () => import("../einvoice/intermediary/handlers");

const providerRefusal = "Izdavanje preko posrednika nije dostupno.";

/**
 * Keeps just the named fields: `readTexts(operator, "oib", "name")` gives an object with `oib` and
 * `name`, whatever else the page sent.
 */
function readTexts<Name extends string>(value: unknown, ...names: Name[]): Record<Name, string> {
  const entries = names.map((name) => [name, readText(readRecord(value)[name])]);
  return Object.fromEntries(entries);
}

function readDetails(value: unknown): EInvoiceDetails {
  const { buyer, operator, dueDate, processMark } = readRecord(value);
  return {
    dueDate: readText(dueDate),
    buyer: readTexts(buyer, "street", "city", "zip", "vatId"),
    operator: readTexts(operator, "oib", "name"),
    processMark: readText(processMark),
  };
}

export const checkEracunProvider = channel({
  name: "veltrano:check-eracun-provider",
  refusal: "Provjera posrednika nije dostupna.",
  read: (provider, credentials): [provider: string, credentials: ProviderCredentials] => [
    readText(provider),
    readTexts(credentials, "key", "username", "softwareId"),
  ],
  // The tuple from `read` is spread into the call, so its order must stay that of the handler's
  // parameters: provider, credentials, then the host.
  handle: async (request, host) =>
    (await intermediary()).handleCheckEracunProvider(...request, host),
});

export const saveEposlovanjeKey = channel({
  name: "veltrano:save-eposlovanje-key",
  refusal: providerRefusal,
  read: readText,
  handle: async (key, host) => (await intermediary()).handleSaveEposlovanjeKey(key, host),
});

export const issueEposlovanjeDemo = channel({
  name: "veltrano:issue-eposlovanje-demo",
  refusal: "DEMO izdavanje nije dostupno.",
  read: (draft, key, dueDate): [draft: SourceInvoice, key: string, dueDate: string] => [
    readInvoice(draft),
    readText(key),
    readText(dueDate),
  ],
  handle: async (request, host) =>
    (await intermediary()).handleIssueEposlovanjeDemo(...request, host),
});

export const issueEposlovanje = channel({
  name: "veltrano:issue-eposlovanje",
  refusal: providerRefusal,
  // Details that are left out stay undefined instead of passing through `readDetails`, so the
  // handler doesn't get a record that merely looks filled in.
  read: (draft, details): [draft: SourceInvoice, details?: EInvoiceDetails] => [
    readInvoice(draft),
    details ? readDetails(details) : undefined,
  ],
  handle: async ([draft, details], host) =>
    (await intermediary()).handleIssueEposlovanje(draft, details, host),
});

export const openMicroInvoice = channel({
  name: "veltrano:open-micro-invoice",
  refusal: "Nedopušten izvor prijenosa.",
  read: readInvoice,
  // Uses the portal's own module, not `intermediary()`, and works out the storage root here
  // because the portal takes it as an option.
  async handle(draft, host) {
    const portal = await import("../einvoice/portal/openMicroInvoice");
    const root = storageRoot(host.shell.folders);
    return portal.openMicroInvoice({ parent: host.mainWindow, draft, storageRoot: root }, host);
  },
});
