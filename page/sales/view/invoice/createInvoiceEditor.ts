/*
 * Runs the invoice dialog around one open invoice, held in `invoice`. Typed text flows from the
 * fields into it, while added or removed lines and a chosen customer change it first and then
 * reach the form through `render`. Saving, issuing, the demo and the transfer go through
 * `whileBusy`, which locks the form under the invoice's `fiscalDraftId` until the work ends.
 * Another invoice may be opened during a wait, so asynchronous steps remember the invoice or its
 * draft id and compare it before they touch the form.
 */
import { errorText } from "../../../shell/errorText";
import { newId } from "../../../shell/newId";
import { type DocumentPrice, earlierPriceNote } from "../../../shell/project/offerPrice";
import type { BusinessProfile, ContactEntry } from "../../../shell/settingsRecords";
import { showMessage } from "../../../shell/view/messageDialog";
import { showHint } from "../../../shell/view/messageLine";
import { renderQrCode } from "../../barcodes";
import { currentIssuer } from "../../currentIssuer";
import { todayDate } from "../../documentTexts";
import { checkPrintable, receiptCheckUrl, receiptProof } from "../../invoice/invoiceTexts";
import type { InvoicingSettings } from "../../invoice/invoicingSettings";
import {
  fiscaliseDemo,
  type IssueOutcome,
  type IssuingHost,
  type IssuingServices,
  issueInvoice,
  transferToMicroInvoice,
} from "../../invoice/issueInvoice";
import {
  invoiceFields,
  type OpenInvoice,
  openInvoice,
  type TypedInvoice,
  withOffer,
} from "../../invoice/openInvoice";
import { takenNumberNote } from "../../invoice/takenNumberNote";
import { processRefusal } from "../../invoiceRules/prepareMicroInvoice";
import type { NamedProject } from "../../offer/offerLines";
import type { EInvoiceDetails, InvoiceDraft, InvoiceRecord, OfferRecord } from "../../salesRecords";
import { lineKindLabels, serviceLine } from "../../serviceLine";
import { issueStage, nextInvoiceNumber } from "../../storedDocuments";
import { showPicture } from "../formControls";
import { svgAddress } from "../paper/paperParts";
import { askEposlovanjeDemo, askEposlovanjeDetails } from "./askEposlovanje";
import { buildInvoiceForm } from "./buildInvoiceForm";
import { createInvoiceList } from "./createInvoiceList";
import { showFields, showLines, showLock, showPayment } from "./showInvoice";
import { listCustomers, listOffers, listProjects } from "./sourceLists";

/**
 * The getters are called again at each use and their results aren't kept, so invoices, contacts or
 * settings changed elsewhere count from the next call.
 */
interface InvoiceEditorCallbacks {
  getInvoices(): readonly InvoiceRecord[];
  getOffers(): readonly OfferRecord[];
  getProjects(): readonly NamedProject[];
  getOpenProjectId(): string | undefined;
  getCustomers(): readonly ContactEntry[];
  getBusiness(): BusinessProfile;
  getProjectPrice(projectId: string): Promise<DocumentPrice>;
  getInvoicingSettings(): Promise<InvoicingSettings>;
  /** Throws to refuse the invoice. */
  saveInvoice(fields: Partial<InvoiceDraft> & { id: string; number: string }): Promise<void>;
  host: IssuingHost;
  /** False in a plain browser, where the host's functions only refuse. */
  canIssue: boolean;
}

/**
 * The common shape lets `runIssueAction` run any of the three actions; `issueInvoice` needs the
 * earlier reservation as well, so its button wraps it.
 */
type IssueAction = (draft: InvoiceDraft, services: IssuingServices) => Promise<IssueOutcome>;

export function createInvoiceEditor(callbacks: InvoiceEditorCallbacks): { open(): void } {
  const form = buildInvoiceForm();
  const { frame, buttons, fields, sources, paper } = form;
  const showList = createInvoiceList(form.list, (record) =>
    frame.attempt(async () => {
      if (!(await frame.mayDiscardTypedText())) return;
      show(record);
      frame.open(); // scrolls back to the top
    }),
  );
  // Gives the handlers below an invoice to work on until `open` replaces it through `show({})`.
  let invoice = toOpenInvoice({});
  /** The `fiscalDraftId` of each invoice that is being saved or issued. */
  const busyDrafts = new Set<string>();
  /** By invoice and buyer. */
  const typedDetails = new Map<string, EInvoiceDetails>();

  // The form's field names are also the keys of `typed`, so one listener serves them all. A field
  // added under another name would write to a key that nothing reads.
  for (const [name, field] of Object.entries(fields)) {
    field.addEventListener("input", () => {
      invoice.typed[name as keyof TypedInvoice] = field.value;
      showPayment(form, invoice);
    });
  }
  paper.paid.onchange = () => {
    invoice.isPaid = paper.paid.checked;
    showPayment(form, invoice);
  };
  sources.customer.onchange = applyChosenCustomer;
  sources.addOffer.onclick = () => frame.attempt(addOffer);
  sources.addProject.onclick = () => frame.attempt(addProject);
  sources.addDelivery.onclick = () => frame.attempt(() => addService("delivery"));
  sources.addInstallation.onclick = () => frame.attempt(() => addService("installation"));
  buttons.save.onclick = () => whileBusy(save);
  buttons.print.onclick = () => frame.attempt(print);
  buttons.issue.onclick = () => {
    const { fiscalReservation, isUnsent } = invoice.issue;
    // The reservation of an unsent invoice is held back, so `issueInvoice` gets undefined for it,
    // as for an invoice that has no reservation.
    const sent = isUnsent ? undefined : fiscalReservation;
    return runIssueAction((draft, services) => issueInvoice(draft, sent, services));
  };
  buttons.demo.onclick = () => runIssueAction(fiscaliseDemo);
  buttons.transfer.onclick = () => runIssueAction(transferToMicroInvoice);
  // Exactly one of the two buttons is visible: issuing where the host can do it, the transfer
  // elsewhere.
  buttons.issue.hidden = !callbacks.canIssue;
  buttons.transfer.hidden = callbacks.canIssue;

  function open() {
    listOffers(sources.offer, callbacks.getOffers());
    listProjects(sources.project, callbacks.getProjects(), callbacks.getOpenProjectId());
    showList(callbacks.getInvoices());
    show({});
    frame.open();
    // Comes after `frame.open`, since an element that isn't displayed can't take the focus.
    sources.offer.focus();
  }

  // The number, the date and the draft id are worked out at each call, so a new invoice gets a
  // number that counts everything stored by then.
  function toOpenInvoice(record: Partial<InvoiceRecord>): OpenInvoice {
    return openInvoice(record, {
      business: callbacks.getBusiness(),
      number: nextNumber(),
      today: todayDate(new Date()),
      fiscalDraftId: newId(),
    });
  }

  function nextNumber() {
    return nextInvoiceNumber(callbacks.getInvoices(), new Date().getFullYear());
  }

  // Puts a new object into `invoice`, by which a `showQrCode` call still waiting for the settings
  // notices that its invoice is no longer shown.
  function show(record: Partial<InvoiceRecord>) {
    invoice = toOpenInvoice(record);
    // Must precede `render`: `listCustomers` keeps the list's current value, so the customer
    // picked for the previous invoice would stay selected.
    sources.customer.value = "";
    render();
    // A DEMO invoice is never stored.
    if (!record.demoFiscalization) frame.forgetTypedText();
    void frame.attempt(showQrCode);
  }

  // Clears the status line first, so a message for the user has to be set after this call, as
  // `addProject` and `showOutcome` do.
  function render() {
    frame.status("");
    showFields(form, invoice, currentIssuer(invoice.business, callbacks.getBusiness()));
    showLines(form, invoice, (index) => {
      invoice.lines.splice(index, 1);
      render();
    });
    listCustomers(sources.customer, callbacks.getCustomers(), invoice);
    // Comes last, because the lock has to reach the buttons and inputs that `showLines` has just
    // created.
    refreshLock();
  }

  function refreshLock() {
    // Asks by draft id, so an invoice opened while another is being issued stays editable.
    showLock(form, invoice, { isBusy: busyDrafts.has(invoice.fiscalDraftId) });
  }

  function applyChosenCustomer() {
    // The value is an index as text: "2" picks the third customer. The empty choice parses to NaN,
    // finds nobody and so empties the three buyer fields.
    const customer = callbacks.getCustomers()[Number.parseInt(sources.customer.value, 10)];
    invoice.typed.customerName = customer?.name ?? "";
    invoice.typed.customerAddress = customer?.address ?? "";
    invoice.typed.customerOib = customer?.oib ?? "";
    render();
  }

  const chosenOffer = () => callbacks.getOffers().find(({ id }) => id === sources.offer.value);

  function addOffer() {
    invoice = withOffer(invoice, chosenOffer(), callbacks.getProjects(), callbacks.getBusiness());
    render();
  }

  async function addProject() {
    const project = callbacks.getProjects().find(({ id }) => id === sources.project.value);
    if (!project) throw new Error("Odaberi ponudu s projektom ili projekt.");
    const { fiscalDraftId } = invoice;
    const { unitPrice, isEarlier } = await callbacks.getProjectPrice(project.id);
    // The price may arrive after another invoice was opened; the line must not land on that one.
    if (invoice.fiscalDraftId !== fiscalDraftId) return;
    // Checked after the wait, with no further wait before the push, so two quick clicks can't add
    // the project twice.
    if (invoice.lines.some(({ projectId }) => projectId === project.id)) {
      throw new Error("Projekt je već dodan na račun.");
    }
    const name = project.name || "Projekt";
    invoice.lines.push({ projectId: project.id, offerId: "", name, unitPrice, kpd: "" });
    render();
    // After `render`, which would wipe the note.
    if (isEarlier) frame.status(earlierPriceNote);
  }

  function addService(kind: "delivery" | "installation") {
    if (invoice.lines.some((line) => line.kind === kind)) {
      throw new Error(`Stavka ${lineKindLabels[kind].toLowerCase()} već postoji na računu.`);
    }
    invoice.lines.push(serviceLine(kind, newId()));
    render();
  }

  async function showQrCode() {
    const shown = invoice;
    const proof = receiptProof(shown);
    // Removes the previous invoice's code at once, so an invoice without proof shows none.
    showPicture(paper.qrCode, undefined);
    if (!proof) return;
    const { receiptCheckPage } = await callbacks.getInvoicingSettings();
    if (shown !== invoice) return;
    showPicture(paper.qrCode, svgAddress(renderQrCode(receiptCheckUrl(receiptCheckPage, proof))));
  }

  async function print() {
    checkPrintable(invoice);
    // The call in `show` isn't awaited, so the code might still be missing from the paper; this
    // one is finished before printing starts.
    await showQrCode();
    await frame.print(invoice.typed.number);
    const proof = receiptProof(invoice);
    if (proof && !proof.jir) {
      frame.status(
        "Ispisan je račun bez JIR-a. Pošalji ga u roku od dva radna dana gumbom „Izdaj račun”.",
      );
    }
  }

  /** Freezes the form meanwhile, so that what the host gets is what the user sees. */
  async function whileBusy(work: () => Promise<void>) {
    // `work` may replace the open invoice, so the id is kept to release the same one that was
    // locked.
    const { fiscalDraftId } = invoice;
    // Read before the lock, since disabling the clicked button can take the focus from it.
    const focused = document.activeElement;
    busyDrafts.add(fiscalDraftId);
    refreshLock();
    await frame.attempt(work);
    busyDrafts.delete(fiscalDraftId);
    refreshLock();
    showList(callbacks.getInvoices());
    if (focused instanceof HTMLElement) focused.focus({ preventScroll: true });
  }

  async function save() {
    // Keeps hold of this invoice, so that the id set below lands on it even if another is shown by
    // then.
    const saved = invoice;
    if (saved.id || saved.lines.length > 0) {
      // The host stores an unsaved invoice under its draft id; with another, it could exist twice.
      const id = saved.id ?? saved.fiscalDraftId;
      const fields = { id, ...invoiceFields(saved, callbacks.getOffers()) };
      await callbacks.saveInvoice(fields);
      // Set only once the store has accepted the invoice; after a refusal it still counts as
      // unsaved.
      saved.id = id;
      const issuer = currentIssuer(saved.business, callbacks.getBusiness());
      frame.status(
        `Račun je spremljen.${takenNumberNote(fields, callbacks.getInvoices(), issuer)}`,
      );
    } else {
      await saveHeader();
      frame.status("Račun je spremljen.");
    }
    // Not reached when saving throws, so the typed text still counts as unsaved then.
    frame.forgetTypedText();
  }

  /** A new invoice without lines is stored as a bare header, which can't be opened again. */
  async function saveHeader() {
    const { typed } = invoice;
    const offer = chosenOffer();
    // The header takes the next free number, whatever number was typed.
    const number = nextNumber();
    await callbacks.saveInvoice({
      id: newId(),
      number,
      name: offer?.number ?? "Račun",
      offerId: offer?.id ?? "",
      projectId: offer?.projectId ?? "",
      customerName: typed.customerName.trim(),
    });
    // A number of the user's own stays. Otherwise the form still shows the one that the header has
    // just taken, and moves on to the next.
    if (typed.number !== number) return;
    typed.number = nextNumber();
    render();
  }

  function runIssueAction(action: IssueAction) {
    return whileBusy(async () => {
      // The fields are read once, before any wait; the action works on this draft and not on the
      // live form.
      const draft = { id: invoice.id, ...invoiceFields(invoice, callbacks.getOffers()) };
      // The settings are awaited before the action starts, so a failure there ends the attempt
      // with nothing sent. An error of the action itself is rethrown after `showTakenNumber`,
      // which skips `showOutcome`.
      const outcome = await action(draft, {
        ...callbacks.host,
        business: callbacks.getBusiness(),
        testBuyerOib: (await callbacks.getInvoicingSettings()).testBuyerOib,
        askEposlovanjeDetails: askDetails,
        askEposlovanjeDemo,
        showProgress: frame.showProgress,
      })
        .catch(revealMissingProcess)
        .finally(showTakenNumber);
      // The host's window may have been open for long; the list shows the result in any case.
      if (invoice.fiscalDraftId === draft.fiscalDraftId) showOutcome(outcome);
    });
  }

  /** The field lies below the paper, usually out of sight. */
  function revealMissingProcess(error: unknown): never {
    if (errorText(error) === processRefusal) {
      fields.processCode.scrollIntoView({ block: "center" });
    }
    throw error;
  }

  /** A cancelled or failed attempt may have taken a number, or sent the invoice. */
  function showTakenNumber() {
    const stored = callbacks
      .getInvoices()
      .find(({ fiscalDraftId }) => fiscalDraftId === invoice.fiscalDraftId);
    // Only a stored record that got further than the open one replaces it; an attempt that changed
    // nothing leaves the typed text alone.
    if (stored && issueStage(stored) > issueStage(invoice.issue)) show(stored);
  }

  async function askDetails(draft: InvoiceDraft) {
    // With the buyer in the key, details typed for one buyer aren't offered for another after the
    // tax number changes.
    const key = `${draft.fiscalDraftId}/${draft.customerOib}`;
    const details = await askEposlovanjeDetails(draft, typedDetails.get(key));
    // A cancelled question returns nothing and leaves the earlier answers for the next attempt.
    if (details) typedDetails.set(key, details);
    return details;
  }

  function showOutcome({ invoice: record, message, closesDialog }: IssueOutcome) {
    // Goes first, because showing a record clears the status line.
    if (record) show(record);
    if (message) frame.status(message);
    if (!closesDialog) return;
    // A DEMO e-invoice stores nothing, so the invoice it was made from may still have to be saved.
    if (!frame.hasTypedText()) frame.close();
    if (message) showMessage(message);
    else showHint(`eRačun ${invoice.typed.number} je izdan, fiskaliziran i spremljen.`);
  }

  return { open };
}
