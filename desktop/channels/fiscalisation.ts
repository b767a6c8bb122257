/*
 * Opens the certificate, production and demo windows of fiscalisation, each from a module loaded
 * on demand. Production and demo take an invoice through the same `readInvoice`, but only
 * production refuses some invoices by their state before it loads anything.
 */
import { channel } from "../channel";
import { readInvoice, readText } from "../readRequest";

// The windows are imported at first use: their XML and certificate libraries would slow the start.

const refusal = "Nedopušten izvor fiskalizacije.";

export const loadFiscalCertificate = channel({
  name: "veltrano:load-fiscal-certificate",
  refusal: "Nedopušten izvor certifikata.",
  // Spaces around a pasted OIB are cut off before it is used to open the certificate.
  read: (oib) => readText(oib).trim(),
  async handle(oib, host) {
    const { openCertificate } = await import("../fiscal/production/openCertificate");
    return openCertificate(host, oib);
  },
});

export const openFiscalProduction = channel({
  name: "veltrano:open-fiscal-production",
  refusal,
  read: readInvoice,
  async handle(invoice, host) {
    // Either sign is enough: stored `eInvoice` data or the pending status. Such an invoice must
    // not go through a second route while the first is done or still undecided.
    if (invoice.eInvoice || invoice.status === "e-invoice-pending") {
      throw new Error("Ovaj račun već je obrađen ili čeka potvrdu u MIKROeRAČUNU.");
    }
    const production = await import("../fiscal/production/openFiscalProduction");
    return production.openFiscalProduction(host, invoice);
  },
});

export const openFiscalDemo = channel({
  name: "veltrano:open-fiscal-demo",
  refusal,
  read: readInvoice,
  async handle(invoice, host) {
    const demo = await import("../fiscal/demo/openFiscalDemo");
    return demo.openFiscalDemo(host, invoice);
  },
});
