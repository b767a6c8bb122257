/*
 * Creates the elements of the offer dialog in two blocks, the step that asks for a buyer and the
 * paper itself, and hands both to a document frame that puts them in the dialog. No event handler
 * or stored value is set here. The returned controls go to `createOfferEditor`, which fills them,
 * listens to them and shows one block at a time. `connectBuyerStep` and `showOfferTotal` receive
 * just the block they work on, typed from what its builder returns.
 */
import { button, el, labelled } from "../../../shell/view/dom";
import { dateInput, digitsInput, input, select } from "../formControls";
import { createDocumentFrame } from "../paper/createDocumentFrame";
import { createLetterhead, createLineTable, paperField } from "../paper/paperParts";

export type OfferPaper = ReturnType<typeof buildPaper>;
export type BuyerStep = ReturnType<typeof buildBuyerStep>;

/** Builds the offer dialog's markup and returns its controls. */
export function buildOfferForm() {
  const save = button("Spremi", { id: "saveOffer", className: "primary" });
  const print = button("Print", { id: "printOffer" });
  const buyerStep = buildBuyerStep();
  const paper = buildPaper();
  // `createOfferEditor` clicks this hidden input when the host has no open dialog of its own.
  const projectFile = input("offerProjectFile", {
    type: "file",
    accept: ".vt,.ombrel,.json",
    hidden: true,
  });
  // The paper is passed twice: `content` places it in the dialog, while `paper` tells the frame
  // which element to brand and print. The frame looks up the dialog by the id `offerOverlay`, so
  // that element must already be in the page.
  const frame = createDocumentFrame({
    kind: "offer",
    statusId: "offerProjectStatus",
    buttons: [save, print],
    content: [buyerStep.element, paper.element, projectFile],
    paper: paper.element,
  });
  return { frame, save, print, buyerStep, paper, projectFile };
}

function buildBuyerStep() {
  // The input refers to this list by id, so the list has to be in the page too; it is placed at
  // the end of the section.
  const suggestions = el("datalist", { id: "offerBuyerNames" });
  const name = input("offerBuyerName", {
    placeholder: "Ime kupca",
    attributes: { list: suggestions.id },
  });
  const start = button("Otvori ponudu", { id: "offerStart", className: "primary" });
  const saved = select("offerSaved");
  const element = el(
    "section",
    { id: "offerBuyerStep", className: "document-panel" },
    el("h2", {}, "Ponuda"),
    labelled("Kupac", name),
    start,
    labelled("Spremljena ponuda", saved),
    suggestions,
  );
  return { element, name, suggestions, start, saved };
}

function buildPaper() {
  const letterhead = createLetterhead("PONUDA", { logo: "offerBusinessLogo", brand: "offerBrand" });
  // The keys must be property names of `OfferRecord`: `showPaper` loops over them and fills each
  // field from the record's property of the same name.
  const fields = {
    number: input("offerNumber", { className: "strong" }),
    issueDate: dateInput("offerDate"),
    validUntil: dateInput("offerValidUntil"),
    customerName: input("offerCustomerName", { className: "strong" }),
    customerAddress: input("offerCustomerAddress"),
    customerOib: digitsInput("offerCustomerOib", 11),
    note: el("textarea", { id: "offerNote", rows: 3 }),
  };
  const lines = createLineTable("Opis", { lines: "offerProjectLines", total: "offerProjectTotal" });
  const barcode = el("img", { id: "offerPaymentCode", alt: "2D barkod za plaćanje ponude" });
  const paymentDetails = el("p", { id: "offerPaymentDetails" });
  // `showOfferTotal` hides this block as a whole when there is nothing to pay with, for example
  // without an IBAN.
  const payment = el(
    "div",
    { id: "offerPayment", className: "paper-code" },
    barcode,
    paymentDetails,
  );
  const businessDetails = el("p", { id: "offerBusinessDetails" });
  const taxNote = el("p", { id: "offerTaxNote" });
  const element = el(
    "article",
    { id: "offerPaper", className: "paper" },
    letterhead.element,
    el(
      "div",
      { className: "paper-fields" },
      paperField("Broj ponude", fields.number),
      paperField("Datum", fields.issueDate),
      paperField("Vrijedi do", fields.validUntil),
      paperField("Kupac", fields.customerName),
      paperField("Adresa", fields.customerAddress),
      paperField("OIB", fields.customerOib),
    ),
    lines.table,
    el(
      "div",
      { className: "paper-end" },
      lines.total,
      el("div", { className: "paper-fields paper-note" }, paperField("Napomena", fields.note)),
      payment,
      el("footer", {}, businessDetails, taxNote, el("b", {}, "OVO NIJE FISKALIZIRANI RAČUN")),
    ),
  );
  return {
    element,
    letterhead,
    fields,
    lines,
    payment,
    barcode,
    paymentDetails,
    businessDetails,
    taxNote,
  };
}
