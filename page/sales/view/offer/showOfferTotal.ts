import type { BusinessProfile } from "../../../shell/settingsRecords";
import { renderHub3Barcode } from "../../barcodes";
import { buildHub3Payment, type Hub3Payment } from "../../offer/hub3Payment";
import { offerTotal } from "../../offer/offerTotal";
import type { InvoiceLine } from "../../salesRecords";
import { showPicture } from "../formControls";
import { svgAddress } from "../paper/paperParts";
import type { OfferPaper } from "./buildOfferForm";

interface PricedOffer {
  business: BusinessProfile;
  lines: InvoiceLine[];
}

/** Writes the offer's total on its paper, with the barcode and the details for paying it. */
export function showOfferTotal(paper: OfferPaper, offer: PricedOffer): void {
  const { lines, business } = offer;
  let line = { total: "UKUPNO: —" };
  let payment: Hub3Payment | undefined;
  try {
    line = offerTotal(lines, business).line;
    payment = offerPayment(paper, offer);
  } catch {
    // Both fail while the user is typing; saving and printing name the reason.
  }
  paper.lines.showTotal(line, { hasVat: business.inVatSystem === true });
  paper.payment.hidden = !payment;
  showPicture(paper.barcode, payment && svgAddress(renderHub3Barcode(payment)));
  if (!payment) return;
  paper.paymentDetails.textContent = [
    `Primatelj: ${business.name}`,
    `IBAN: ${payment.iban}`,
    `Model: ${payment.model}`,
    `Opis plaćanja: ${payment.description}`,
  ].join("\n");
}

/** Undefined for a business without an IBAN. */
export function offerPayment(
  { fields }: OfferPaper,
  { lines, business }: PricedOffer,
): Hub3Payment | undefined {
  if (!business.iban?.trim()) return undefined;
  return buildHub3Payment({
    business,
    customerName: fields.customerName.value,
    number: fields.number.value,
    totalCents: offerTotal(lines, business).payableCents,
  });
}
