import { desktop } from "../../../shell/view/desktop";
import { projectPriceForDocuments } from "../../../shell/view/offerCosts";
import { storedProjects } from "../../../shell/view/projectStore";
import { contactLists, programSettings, settingsWritten } from "../../../shell/view/settingsStore";
import { workspace } from "../../../shell/view/workspaceState";
import { defaultInvoicingSettings } from "../../invoice/invoicingSettings";
import type { IssuingHost } from "../../invoice/issueInvoice";
import type { InvoiceRecord } from "../../salesRecords";
import { invoiceToSave } from "../../storedDocuments";
import { invoiceStore, offerStore } from "../documentStore";
import { prepareDocuments } from "../prepareDocuments";
import type { SalesServices } from "../startSales";
import { createInvoiceEditor } from "./createInvoiceEditor";

/** Connects the invoice editor to the stores and the host. */
export function createInvoiceDialog({ renderCostReport }: SalesServices): {
  open(): Promise<void>;
} {
  const editor = createInvoiceEditor({
    getInvoices: invoiceStore.list,
    getOffers: offerStore.list,
    getProjects: storedProjects,
    getOpenProjectId: () => workspace.currentProject.id,
    getCustomers: () => contactLists().customers,
    getBusiness: () => programSettings().business,
    getProjectPrice: (projectId) => projectPriceForDocuments(projectId, renderCostReport),
    getInvoicingSettings: async () =>
      (await desktop.loadInvoicingSettings?.()) ?? defaultInvoicingSettings,
    async saveInvoice({ id, ...fields }) {
      const createdAt = new Date().toISOString();
      await invoiceStore.save(invoiceToSave(fields, invoiceStore.list(), { id, createdAt }));
    },
    host: issuingHost,
    canIssue: desktop.openFiscalProduction !== undefined,
  });
  return {
    async open() {
      if (await prepareDocuments(["invoices", "offers"])) editor.open();
    },
  };
}

const issuingHost: IssuingHost = {
  fiscalProduction: hostRequest(desktop.openFiscalProduction, "Izdavanje je dostupno"),
  fiscalDemo: hostRequest(desktop.openFiscalDemo, "DEMO slanje je dostupno"),
  issueEposlovanjeDemo: hostRequest(desktop.issueEposlovanjeDemo, "DEMO slanje je dostupno"),
  issueEposlovanje: hostRequest(desktop.issueEposlovanje, "Izdavanje je dostupno"),
  transfer: hostRequest(desktop.openMicroInvoice, "Prijenos je dostupan"),
};

/** The host reads the issuer from its copy of the settings, and may answer with an invoice that it stored. */
function hostRequest<Args extends unknown[], Reply extends object | null>(
  request: ((...args: Args) => Promise<Reply>) | undefined,
  availability: string,
): (...args: Args) => Promise<Reply> {
  return async (...args) => {
    if (!request) throw new Error(`${availability} u Windows aplikaciji Veltrano.`);
    await settingsWritten();
    // The host numbers by its files, which may have been replaced by an older copy meanwhile.
    await invoiceStore.mergeHostDocuments();
    let stored: InvoiceRecord | undefined;
    try {
      const reply = await request(...args);
      stored = (reply as { document?: InvoiceRecord } | null)?.document;
      return reply;
    } finally {
      if (stored) invoiceStore.put(stored);
      // A failed or cancelled attempt may have taken a number, and the list has to show it.
      else await invoiceStore.mergeHostDocuments().catch(console.error);
    }
  };
}
