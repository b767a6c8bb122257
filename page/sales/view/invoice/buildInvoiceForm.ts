/*
 * Creates the controls of the invoice dialog and arranges them into a source panel, the paper, an
 * e-invoice panel and the list of saved invoices. The typed fields are made first, because the
 * paper and the e-invoice panel both place some of them. The finished sections then go to the
 * document frame together with the buttons. No listeners are attached here and no invoice is read:
 * the caller fills and wires the controls through the returned object.
 */
import { button, el, labelled } from "../../../shell/view/dom";
import type { TypedInvoice } from "../../invoice/openInvoice";
import {
  offeredProcessCodes,
  paymentMethodLabels,
  processCodes,
} from "../../invoiceRules/salesLabels";
import { type Choice, dateInput, digitsInput, input, select } from "../formControls";
import { createDocumentFrame } from "../paper/createDocumentFrame";
import { createLetterhead, createLineTable, paperField } from "../paper/paperParts";

/**
 * Derived from the builder, so a control added to a returned object is typed for callers without a
 * second declaration.
 */
export type InvoiceForm = ReturnType<typeof buildInvoiceForm>;
type InvoiceControls = ReturnType<typeof buildFields>;

/** Builds the invoice dialog's markup and returns its controls. */
export function buildInvoiceForm() {
  // The order of these properties is the order in which the frame receives the buttons, through
  // `Object.values`.
  const buttons = {
    save: button("Spremi", { id: "saveInvoice", className: "primary" }),
    print: button("Print", { id: "printInvoice" }),
    issue: button("Izdaj račun", { id: "microFiscalProduction" }),
    transfer: button("Pošalji u MIKROeRAČUN", { id: "microInvoiceTransfer" }),
    demo: button("Fiskaliziraj (DEMO)", { id: "microFiscalDemo" }),
  };
  const fields = buildFields();
  const sources = buildSources();
  // The paper takes every field except `issuerOib` and `processCode`, which go to the panel below.
  // An element has just one place in the page, so putting a field in a second section would move
  // it out of the first.
  const paper = buildPaper(fields);
  const eInvoicePanel = el(
    "section",
    { className: "document-panel invoice-issuer" },
    labelled("OIB izdavatelja", fields.issuerOib),
    labelled("Proces", fields.processCode),
  );
  // Holds no heading of its own, so its content can be replaced while "Spremljeni računi" stays.
  const list = el("div", { id: "invoiceList" });
  // `paper` is the same element that already sits inside the editor section, not a copy.
  const frame = createDocumentFrame({
    kind: "invoice",
    statusId: "microInvoiceStatus",
    buttons: Object.values(buttons),
    content: [
      el("section", { id: "microInvoiceEditor" }, sources.element, paper.element, eInvoicePanel),
      el("section", { className: "document-panel" }, el("h2", {}, "Spremljeni računi"), list),
    ],
    paper: paper.element,
  });
  return { frame, buttons, fields, sources, paper, list };
}

function buildFields() {
  // The `Choice` return type keeps each pair a tuple; without it the callback would give plain
  // string arrays, which `select` doesn't accept.
  const processes = offeredProcessCodes.map(
    (code): Choice => [code, `${code} — ${processCodes[code]}`],
  );
  // `satisfies` demands one control for each key of `TypedInvoice` and refuses extra keys, yet
  // keeps the exact type of each, input or select. A new typed property therefore doesn't compile
  // until it has a control here.
  return {
    number: input("microInvoiceNumber", { className: "strong" }),
    issueDate: dateInput("microInvoiceDate"),
    serviceDate: dateInput("microServiceDate"),
    customerName: input("microBuyerName", { className: "strong" }),
    customerAddress: input("microBuyerAddress"),
    customerOib: digitsInput("microCustomerOib", 11),
    issuerOib: digitsInput("microIssuerOib", 11),
    processCode: select("microProcess", [["", "Odaberi proces"], ...processes]),
    paymentMethod: select("microPaymentMethod", Object.entries(paymentMethodLabels)),
    register: select("microRegister"),
    cardSuffix: digitsInput("microCardSuffix", 4),
    paymentDate: dateInput("microPaymentDate"),
    paidAmount: input("microPaidAmount", { inputMode: "decimal" }),
  } satisfies Record<keyof TypedInvoice, HTMLElement>;
}

/** Where the lines and the buyer come from. */
function buildSources() {
  // The three selects start without options, and so does `register` among the fields; the caller
  // has to supply their choices.
  const controls = {
    offer: select("invoiceOffer"),
    addOffer: button("Dodaj iz ponude", { id: "microAddOffer" }),
    customer: select("invoiceCustomer"),
    project: select("microProject"),
    addProject: button("Dodaj projekt", { id: "microAddProject" }),
    addDelivery: button("Dodaj dostavu", { id: "microAddDelivery" }),
    addInstallation: button("Dodaj montažu", { id: "microAddInstallation" }),
  };
  const element = el(
    "section",
    { className: "document-panel invoice-sources" },
    labelled("Ponuda", controls.offer),
    controls.addOffer,
    labelled("Kupac", controls.customer),
    labelled("Projekt", controls.project),
    controls.addProject,
    controls.addDelivery,
    controls.addInstallation,
  );
  // The controls are spread beside `element`, so a control of that name would replace the section.
  return { element, ...controls };
}

function buildPaper(fields: InvoiceControls) {
  const letterhead = createLetterhead("RAČUN", { logo: "microBusinessLogo", brand: "microBrand" });
  const lines = createLineTable("Opis · 1 kom", {
    lines: "microInvoiceLines",
    total: "microInvoiceTotal",
  });
  // Starts empty inside the same label as the payment select, and nothing here links the two, so
  // the caller has to set its text.
  const paymentPrint = el("span", { id: "microPaymentPrint", className: "print-only" });
  const cardDetails = el(
    "label",
    { id: "microCardDetails", className: "screen-only" },
    "Zadnje 4 znamenke kartice za eRačun",
    fields.cardSuffix,
  );
  // Made here because `buildFields` admits only the keys of `TypedInvoice`; callers reach it as
  // `paper.paid`.
  const paid = input("microPaid", { type: "checkbox" });
  // One wrapper around both receipt fields lets the caller show or hide them together.
  const receiptFields = el(
    "div",
    { id: "microReceiptFields" },
    labelled("Datum uplate", fields.paymentDate),
    labelled("Uplaćeni iznos (€)", fields.paidAmount),
  );
  const paidLine = el("p", { id: "microPaymentStatus" });
  const draftNote = el(
    "p",
    { id: "microDraftNote", className: "print-only" },
    "OVO NIJE FISKALIZIRANI RAČUN",
  );
  const details = el("p", { id: "microDemoDetails" });
  const qrCode = el("img", { id: "microFiscalQr", alt: "Provjera fiskaliziranog računa" });
  const businessDetails = el("p", { id: "microBusinessDetails" });
  // `Object.assign` below sets an id on the wrapper of the buyer's OIB, while the input inside
  // keeps its own, `microCustomerOib`.
  const element = el(
    "article",
    { className: "paper vt-invoice-paper" },
    letterhead.element,
    el(
      "div",
      { className: "paper-fields" },
      paperField("Broj računa", fields.number),
      paperField("Datum izdavanja", fields.issueDate),
      paperField("Datum usluge", fields.serviceDate),
      paperField("Kupac", fields.customerName),
      paperField("Adresa", fields.customerAddress),
      Object.assign(paperField("OIB primatelja", fields.customerOib), { id: "microBuyerOib" }),
      el("label", {}, "Način plaćanja", fields.paymentMethod, paymentPrint),
      el("label", { className: "screen-only" }, "Blagajna", fields.register),
      cardDetails,
    ),
    lines.table,
    el(
      "div",
      { className: "paper-end" },
      draftNote,
      lines.total,
      el(
        "div",
        { className: "paper-fields screen-only" },
        el("label", { className: "check" }, paid, "Plaćeno"),
        receiptFields,
      ),
      paidLine,
      el("div", { className: "paper-code" }, qrCode, details),
      el("footer", {}, businessDetails),
    ),
  );
  return {
    element,
    letterhead,
    lines,
    paymentPrint,
    cardDetails,
    paid,
    receiptFields,
    paidLine,
    draftNote,
    details,
    qrCode,
    businessDetails,
  };
}
