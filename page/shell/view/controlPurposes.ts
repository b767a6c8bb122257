/**
 * Controls whose operation is still to come, with the tooltip that says what they will do. Keys as in
 * `Operations`. Whoever brings the operation deletes the line.
 */
export const controlPurposes: Record<string, string> = {
  // header and menus
  offers: "Napiši ponudu",
  invoices: "Napiši račun",
  '[data-home="offer"]': "Napiši ponudu",
  '[data-home="invoice"]': "Napiši račun",
  // toolbar
  // dialogs
  saveOffer: "Spremi ponudu",
  saveInvoice: "Spremi račun",
  loadFiscalCertificate: "Učitaj certifikat za fiskalizaciju",
  addBusinessRegister: "Dodaj blagajnu u popis",
};
