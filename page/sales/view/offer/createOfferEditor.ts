/*
 * Runs the offer dialog from the choice of a buyer to saving and printing. The state is one
 * `offer` object plus the text in the form's fields: `showPaper` replaces the object and fills the
 * fields, `showLines` redraws the table from `offer.lines`, and `showTotal` recalculates the total
 * and payment code. Changes to the lines are made in the array first and then redrawn. Saving and
 * printing both go through `read`, which throws the message for the user, and `frame.attempt`
 * displays it. Work that waits for something keeps its own reference to the offer it began with.
 */
import { errorText } from "../../../shell/errorText";
import { newId } from "../../../shell/newId";
import type { BusinessProfile, ContactEntry } from "../../../shell/settingsRecords";
import { el, onFileChosen } from "../../../shell/view/dom";
import { currentIssuer, reopenedBusiness } from "../../currentIssuer";
import { businessLine, dotted, todayDate } from "../../documentTexts";
import { nextOfferNumber } from "../../offer/nextOfferNumber";
import { offerToInvoiceLines, validateOfferLines } from "../../offer/offerLines";
import { offerTotal } from "../../offer/offerTotal";
import { importAdvice, type OfferedProject } from "../../offer/projectForOffer";
import type { InvoiceLine, OfferFields, OfferRecord } from "../../salesRecords";
import { lineKindLabels, type ServiceKind, serviceLine } from "../../serviceLine";
import { documentFileName } from "../../storedDocuments";
import { type Choice, optionsOf } from "../formControls";
import { lineRow, numberCell } from "../paper/paperParts";
import { buildOfferForm } from "./buildOfferForm";
import { connectBuyerStep } from "./connectBuyerStep";
import { offerPayment, showOfferTotal } from "./showOfferTotal";

type Buyer = Pick<ContactEntry, "name" | "oib" | "address">;

interface OfferEditorCallbacks {
  getOffers(): readonly OfferRecord[];
  getCustomers(): readonly ContactEntry[];
  getBusiness(): BusinessProfile;
  readProjectFile(text: string): Promise<OfferedProject>;
  /** The host's open dialog; without the host the browser's own is used. */
  pickProjectFile?(): Promise<{ data: string } | null>;
  /** Stores the offer and returns its id. Throws to refuse it. */
  saveOffer(fields: OfferFields, editingId: string | undefined): Promise<string>;
  rememberCustomer(buyer: Buyer): void;
}

/** Replaced whenever another offer is opened, so that unfinished work on the last one can't touch it. */
interface OpenOffer {
  /**
   * Missing until the first save; from then on it makes further saves update the same offer.
   */
  id?: string;
  business: BusinessProfile;
  lines: InvoiceLine[];
  /**
   * The last number put in the field by the program. While the field still equals it, the user
   * hasn't typed another.
   */
  proposedNumber: string;
  isImporting?: boolean;
}

const additions: readonly Choice[] = [
  ["", "Odaberi ▾"],
  ["project", "Uvezi projekt"],
  ["delivery", lineKindLabels.delivery],
  ["installation", lineKindLabels.installation],
  ["custom", "Dodaj stavku"],
];

export function createOfferEditor(callbacks: OfferEditorCallbacks): { open(): void } {
  const { frame, buyerStep, paper, projectFile, ...buttons } = buildOfferForm();
  const { fields } = paper;
  let offer: OpenOffer = { business: {}, lines: [], proposedNumber: "" };

  // `startOffer` passes a buyer without an id, so the first save creates an offer. The first
  // select on a paper without lines is the menu that adds one.
  const resetBuyerStep = connectBuyerStep(buyerStep, {
    getOffers: callbacks.getOffers,
    getCustomers: callbacks.getCustomers,
    startOffer(buyer) {
      showPaper(buyer, []);
      paper.lines.rows.querySelector("select")?.focus();
    },
    openOffer: (stored) =>
      frame.attempt(() => {
        showPaper(stored, offerToInvoiceLines(stored));
        frame.forgetTypedText();
      }),
  });
  fields.issueDate.onchange = proposeNumber;
  // The buyer's name is part of the payment data, so the barcode has to follow it.
  fields.customerName.oninput = showTotal;
  onFileChosen(projectFile, (file) => importProject(() => file.text()));
  buttons.save.onclick = () => frame.attempt(save);
  buttons.print.onclick = () => frame.attempt(print);

  function open() {
    // The new object also cuts off an import that is still running: it finds that its target is no
    // longer `offer` and leaves the form alone.
    offer = { business: {}, lines: [], proposedNumber: "" };
    showStep("buyer");
    resetBuyerStep();
    frame.open();
    buyerStep.name.focus();
  }

  function showStep(step: "buyer" | "paper") {
    buyerStep.element.hidden = step !== "buyer";
    for (const part of [paper.element, buttons.save, buttons.print]) part.hidden = step !== "paper";
    buttons.save.disabled = step !== "paper"; // Enter presses it even when it is hidden
    frame.status("");
  }

  function showPaper(record: Partial<OfferRecord>, lines: InvoiceLine[]) {
    const business = reopenedBusiness(record.business ?? {}, callbacks.getBusiness());
    // `||` also passes over an empty date. The first ten characters of the creation time are its
    // day.
    const issueDate = record.issueDate || record.createdAt?.slice(0, 10) || todayDate(new Date());
    const proposedNumber = nextOfferNumber(issueDate, callbacks.getOffers());
    offer = { id: record.id, business, lines, proposedNumber };
    // Assigned anew for each paper, because it compares with this `record` and starts from this
    // `business`. Typing the stored number again brings the stored issuer back.
    fields.number.oninput = () => {
      // Under another number, a stored offer is the template of a new one, with today's VAT status.
      const fileName = documentFileName({ number: fields.number.value });
      // File names are compared instead of the typed text, so spellings that lead to the same file
      // count as the same offer. A new offer has no `record.number` and is never a template.
      const isTemplate = record.number && fileName !== documentFileName({ number: record.number });
      offer.business = isTemplate ? currentIssuer(business, callbacks.getBusiness()) : business;
      showTotal();
    };
    const values = { ...record, issueDate, number: record.number || proposedNumber };
    for (const [name, field] of Object.entries(fields)) {
      field.value = values[name as keyof typeof fields] ?? "";
    }
    paper.letterhead.show(business);
    const details = dotted([businessLine(business), business.email]);
    const phone = el("span", { className: "phone" }, business.phone);
    // The separator appears only when there is text on both sides of it.
    paper.businessDetails.replaceChildren(details, details && business.phone ? " · " : "", phone);
    paper.taxNote.textContent = business.offerTaxNote ?? "";
    showStep("paper");
    // Comes last because it ends in `showTotal`, which reads the fields and `offer` set above.
    showLines();
  }

  /** A number that the user typed, or that of a stored offer, stays when the date changes. */
  function proposeNumber() {
    if (offer.id || !fields.issueDate.value || fields.number.value !== offer.proposedNumber) return;
    offer.proposedNumber = nextOfferNumber(fields.issueDate.value, callbacks.getOffers());
    fields.number.value = offer.proposedNumber;
    showTotal();
  }

  function showLines() {
    // All rows are rebuilt, since each menu and row number holds its line's position. With two
    // lines, the rows are 1 and 2 and the row for adding is 3.
    const rows = offer.lines.map((line, index) =>
      lineRow(line, { number: index + 1, menu: lineMenu(line, index), onInput: showTotal }),
    );
    const add = el(
      "select",
      {
        className: "add-line",
        ariaLabel: "Nova stavka",
        disabled: Boolean(offer.isImporting),
        onchange() {
          const kind = add.value as ServiceKind | "project";
          // Back to the heading, so that the same choice can be made twice in a row; a select
          // reports no change when its value stays the same.
          add.value = "";
          if (kind === "project") chooseProject();
          else addService(kind);
        },
      },
      ...optionsOf(additions),
    );
    const addRow = el("tr", { className: "screen-only" }, numberCell(rows.length + 1, add));
    addRow.append(el("td", { colSpan: 2 }));
    paper.lines.rows.replaceChildren(...rows, addRow);
    showTotal();
  }

  // Imported projects are stored without a kind, hence the default. The menu's heading is the
  // kind's label, and the one other choice removes the line, so any change means removal.
  function lineMenu({ kind = "project" }: InvoiceLine, index: number) {
    const onchange = () => {
      offer.lines.splice(index, 1);
      showLines();
    };
    const choices: Choice[] = [
      ["", lineKindLabels[kind]],
      ["remove", "Ukloni stavku"],
    ];
    return el("select", { ariaLabel: `Stavka ${index + 1}`, onchange }, ...optionsOf(choices));
  }

  function addService(kind: ServiceKind) {
    // Delivery and installation may each occur once; custom lines may repeat.
    if (kind !== "custom" && offer.lines.some((line) => line.kind === kind)) {
      return frame.status("Ta stavka je već u ponudi.");
    }
    offer.lines.push(serviceLine(kind, newId()));
    frame.status("");
    showLines();
    // The new line's row is just before the row for adding: with three lines it is `children[2]`.
    // It exists only after `showLines`.
    const row = paper.lines.rows.children[offer.lines.length - 1];
    row.querySelector<HTMLElement>(kind === "custom" ? ".line-description" : "input")?.focus();
  }

  function chooseProject() {
    const { pickProjectFile } = callbacks;
    // The picker is called inside `importProject`, so its failure reaches the status line too.
    // Cancelling gives undefined, which ends the import without a message.
    if (pickProjectFile) void importProject(async () => (await pickProjectFile())?.data);
    else projectFile.click();
  }

  async function importProject(readText: () => Promise<string | undefined>) {
    const target = offer;
    let message = "";
    // Set before the redraw, which disables the menu for adding lines. Until it is cleared, `read`
    // refuses to save or print.
    target.isImporting = true;
    frame.showProgress("Učitavam projekt…");
    showLines();
    try {
      const text = await readText();
      if (text !== undefined) message = addProject(target, await callbacks.readProjectFile(text));
    } catch (error) {
      message = errorText(error) || "Projekt nije učitan.";
    }
    target.isImporting = false;
    // Another offer is on screen now, so its status and rows stay as they are. The project went
    // into the lines of the offer it was chosen for.
    if (target !== offer) return;
    frame.status(message);
    showLines();
  }

  function showTotal() {
    showOfferTotal(paper, offer);
  }

  function read(): OfferFields {
    if (offer.isImporting) throw new Error("Pričekaj učitavanje projekta.");
    const customerName = fields.customerName.value.trim();
    if (!customerName) throw new Error("Upiši ime kupca.");
    const number = fields.number.value.trim();
    if (!number) throw new Error("Upiši broj ponude.");
    // The lines are checked before anything is returned. The issuer is copied, so the record to
    // save shares no object with the open offer.
    return {
      ...validateOfferLines(offer.lines, fields.customerOib.value.trim()),
      number,
      issueDate: fields.issueDate.value,
      validUntil: fields.validUntil.value,
      customerName,
      customerAddress: fields.customerAddress.value.trim(),
      note: fields.note.value,
      business: structuredClone(offer.business),
    };
  }

  async function save() {
    const target = offer;
    // Reads before the button is disabled, so a refused value leaves it usable.
    const saved = read();
    // A second press before the file is written would save a second offer.
    buttons.save.disabled = true;
    try {
      // The id goes to the offer that was being saved, even if another has been opened meanwhile.
      target.id = await callbacks.saveOffer(saved, target.id);
    } finally {
      // If the dialog has returned to the buyer step, the button is hidden and must stay disabled,
      // or Enter would press it.
      buttons.save.disabled = buttons.save.hidden === true;
    }
    const { customerName: name, customerOib: oib, customerAddress: address } = saved;
    callbacks.rememberCustomer({ name, oib, address });
    frame.forgetTypedText();
    frame.status("Ponuda je spremljena.");
  }

  async function print() {
    // Each of these throws for a value that would make the paper wrong.
    read();
    // Called for their errors alone; `showOfferTotal` swallows the same ones while the user types.
    offerTotal(offer.lines, offer.business);
    offerPayment(paper, offer);
    await frame.print(fields.number.value);
  }

  return { open };
}

/** Returns the message for the status line. */
function addProject({ lines }: OpenOffer, project: OfferedProject): string {
  const { id: projectId, description: name, unitPrice } = project;
  if (lines.some((line) => line.projectId === projectId)) return "Projekt je već dodan u ponudu.";
  // Without a `kind`, which `lineMenu` reads as a project. The `projectId` is what the check above
  // finds when the same project is added again.
  lines.push({ projectId, name, unitPrice, kpd: "" });
  return importAdvice(project);
}
