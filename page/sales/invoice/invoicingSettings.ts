/** The members of the program's configuration file that the invoice dialog needs. */
export interface InvoicingSettings {
  /** The tax authority's page on which a buyer checks a fiscalised invoice. */
  receiptCheckPage: string;
  /** The intermediary's test recipient; empty until the workshop sets it. */
  testBuyerOib: string;
}

export const defaultInvoicingSettings: InvoicingSettings = {
  receiptCheckPage: "https://porezna.gov.hr/rn",
  testBuyerOib: "",
};
