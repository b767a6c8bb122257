/*
 * Answers a request for the invoicing settings from the host's configuration: a receipt check page
 * that reads as empty falls back to the default, an empty test buyer OIB stays empty.
 */
import {
  defaultInvoicingSettings,
  type InvoicingSettings,
} from "../../page/sales/invoice/invoicingSettings";
import { channel, nothing } from "../channel";
import { readText } from "../readRequest";

export const loadInvoicingSettings = channel({
  name: "veltrano:get-invoicing-settings",
  read: nothing,
  handle(_request, host): InvoicingSettings {
    const { receiptCheckPage, testBuyerOib } = host.configuration();
    return {
      receiptCheckPage: readText(receiptCheckPage) || defaultInvoicingSettings.receiptCheckPage,
      testBuyerOib: readText(testBuyerOib).trim(),
    };
  },
});
