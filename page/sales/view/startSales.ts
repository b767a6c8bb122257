import type { ProjectSummary } from "../../shell/project/projectSummary";
import type { RenderCostReport } from "../../shell/view/offerCosts";
import type { Operations } from "../../shell/view/operations";
import { showBusyWhile } from "../../shell/view/showBusyWhile";

export interface SalesServices {
  /** Brings the open project's stored price up to date. */
  renderCostReport: RenderCostReport;
  currentOfferPresentation(): ProjectSummary;
}

/** Each dialog is loaded, with the barcode generator, when it is opened for the first time. */
export function startSales(services: SalesServices): Operations {
  const openOffers = openOnDemand(async () =>
    (await import("./offer/createOfferDialog")).createOfferDialog(services),
  );
  const openInvoices = openOnDemand(async () =>
    (await import("./invoice/createInvoiceDialog")).createInvoiceDialog(services),
  );
  return {
    offers: openOffers,
    '[data-home="offer"]': openOffers,
    invoices: openInvoices,
    '[data-home="invoice"]': openInvoices,
    invoiceOffice: openOnDemand(async () =>
      (await import("./office/createOfficeDialog")).createOfficeDialog(),
    ),
    annualAccounting: openOnDemand(async () =>
      (await import("./accounting/createAccountingDialog")).createAccountingDialog(),
    ),
  };
}

function openOnDemand(create: () => Promise<{ open(): Promise<void> }>): () => Promise<void> {
  let dialog: Awaited<ReturnType<typeof create>> | undefined;
  let isOpening = false;
  return async () => {
    // Reading a large folder takes a while; a second click must not reset the form afterwards.
    if (isOpening) return;
    isOpening = true;
    try {
      await showBusyWhile("Učitavam spremljene dokumente…", async () => {
        dialog ??= await create();
        await dialog.open();
      });
    } finally {
      isOpening = false;
    }
  };
}
