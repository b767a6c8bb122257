/*
 * Opens a small window that shows one invoice and issues it on request, and gives the caller the
 * outcome as a promise. A missing reservation is restored and the draft normalised before the
 * window opens, so input that fails there rejects without showing one. The page then works through
 * three requests that share the variables of one session: each reads the current `source`, and a
 * send compares its number with the one last shown. The send flag belongs to the module instead,
 * so it also blocks a send from a later window.
 */
import { isPremiseMark } from "../../../page/sales/invoiceRules/fiscalRegisters";
import type { FiscalProductionResult } from "../../../page/sales/salesRecords";
import { errorText } from "../../../page/shell/errorText";
import type { Host } from "../../channel";
import { storageRoot } from "../../documentFolders";
import { readText } from "../../readRequest";
import type { SourceInvoice } from "../invoiceAmounts";
import { folderOf, ledgerDirectory } from "../ledger/ledgerFiles";
import { mayBeSent } from "../ledger/mayBeSent";
import { nextNumber } from "../ledger/nextNumber";
import { type FiscalDraft, normalizeDraft } from "../ledger/normalizeDraft";
import { asReserved, findReservation, invoiceNumber } from "../ledger/reserve";
import {
  invoicesFolder,
  readNumberedInvoice,
  readOpenText,
  savedInvoices,
} from "../ledger/savedInvoices";
import {
  type BridgeOf,
  openSmallWindow,
  refused,
  type SmallWindowKind,
  sendFailure,
} from "../smallWindow";
import { readCertificate } from "./certificateStore";
import { type IssuedInvoice, issueInvoice } from "./issueInvoice";
import { restoreReservation } from "./restoreReservation";

const productionWindow: SmallWindowKind = {
  page: "production",
  title: "Veltrano — Fiskalizacija računa",
  width: 740,
  height: 750,
  partitionPrefix: "vt-fiscal-production-",
  bridgeName: "fiscalProduction",
  channelPrefix: "veltrano:fiscal-production-",
  refusal: "Nedopušten izvor fiskalizacije.",
  alreadyOpenMessage: "Prozor za fiskalizaciju već je otvoren.",
};

export type ProductionBridge = BridgeOf<ReturnType<typeof createSession>["requests"]>;

/** One for the whole program: a send outlives its window when the browser is killed. */
let activeSend = false;

/** Resolves when the invoice is fiscalised, or when the window is closed before that. */
export async function openFiscalProduction(
  host: Host,
  invoice: SourceInvoice,
): Promise<FiscalProductionResult> {
  const { folders } = host.shell;
  // Must finish before the session starts: an entry written back here makes `reservation()` find
  // something, and the session then begins as already started.
  await restoreReservation(storageRoot(folders), readText(invoice.fiscalDraftId));
  // The deep copy keeps the session apart from the caller's object, and `||` replaces an empty
  // premise as well as an absent one.
  const source = asReserved(ledgerDirectory(folders), {
    ...structuredClone(invoice),
    premise: invoice.premise || "POS1",
  });
  const draft = await normalizeDraft(source);
  return openSmallWindow<FiscalProductionResult>(host, productionWindow, (deliver) =>
    createSession(host, source, draft, deliver),
  );
}

function createSession(
  host: Host,
  openedInvoice: SourceInvoice,
  { fiscalDraftId }: FiscalDraft,
  deliver: (issued: IssuedInvoice) => void,
) {
  const { folders } = host.shell;
  const directory = ledgerDirectory(folders);
  const reservation = () => findReservation(directory, fiscalDraftId);
  let source = openedInvoice;
  // A reservation left by an earlier attempt counts as a start, so the premise is locked from the
  // beginning.
  let started = reservation() !== null;
  let shownNumber = "";
  const savedText = () => readOpenText(invoicesFolder(folders), fiscalDraftId);
  // The baseline for `send`: text that appears or changes in the saved file after this moment
  // counts as a correction.
  const openedText = savedText();

  /** A preview: it reserves nothing. */
  function numberOf(draft: FiscalDraft): string {
    const reserved = reservation();
    if (!reserved) {
      const saved = savedInvoices(invoicesFolder(folders));
      return invoiceNumber(nextNumber(directory, draft, new Date(), saved), draft);
    }
    const isSent = mayBeSent(folderOf(directory, fiscalDraftId), reserved);
    // Changed data is refused only if the reserved invoice may already have gone out. Until then
    // the reservation keeps its number even though the fingerprint differs.
    if (isSent && reserved.fingerprint !== draft.fingerprint) {
      throw new Error(
        "Podaci se razlikuju od već pokrenutog računa. Učitaj spremljeni račun za ponovni pokušaj.",
      );
    }
    return reserved.number;
  }

  async function state() {
    const draft = await normalizeDraft(source);
    const { premise, issuerOib, customerName: customer, totalCents, lines, vat, payment } = draft;
    const shown = { premise, issuerOib, customer, totalCents, lines, vat, payment, started };
    // Remembered for the comparison in `send`. If `numberOf` throws, the previously shown number
    // stays.
    shownNumber = numberOf(draft);
    return { number: shownNumber, ...shown, ...(await certificateState(issuerOib, host)) };
  }

  async function changePremise(value: unknown) {
    if (started || activeSend) {
      throw new Error("Poslovni prostor nije moguće mijenjati nakon pokrenutog slanja.");
    }
    if (!isPremiseMark(readText(value))) throw new Error("Provjeri oznaku prostora.");
    // Replaces the object instead of changing it; `state` and `send` normalise it anew, so the
    // number and fingerprint follow the new premise.
    source = { ...source, premise: readText(value) };
    return state();
  }

  async function send() {
    if (activeSend) return refused("Slanje računa već traje.");
    // Set before the first `await`, so a second request that arrives during the wait is refused.
    // That refusal returns outside the `try`, so its exit can't clear the flag of the running
    // send.
    activeSend = true;
    try {
      const draft = await normalizeDraft(source);
      const credentials = await readCertificate(draft.issuerOib, host);
      // An older copy of the documents, restored meanwhile, lacks the latest numbers. The page returns
      // them when it asks for this window.
      const isRestored = Number.parseInt(numberOf(draft), 10) < Number.parseInt(shownNumber, 10);
      // A main page that was started anew while this window stayed open can save a correction.
      const isCorrected = !["", openedText].includes(savedText());
      // If the page showed a number starting with 12 and the ledger now yields 9, then 9 < 12
      // stops the send; a higher number passes. A saved text that is empty or equal to
      // `openedText` passes too.
      if (isRestored || isCorrected) {
        throw new Error(
          "Računi su u međuvremenu promijenjeni. Zatvori ovaj prozor i ponovno odaberi „Izdaj račun”.",
        );
      }
      // Set only after the checks, so a failure before this point leaves the premise editable. It
      // is never reset, because a failed issue may already have reserved the number.
      started = true;
      const receipt = await issueInvoice(draft, source, credentials, host);
      // Settles the opener's promise; the result delivered later, on closing, then has no effect.
      deliver(receipt);
      return { ok: true as const, receipt };
    } catch (error) {
      return sendFailure(error);
    } finally {
      activeSend = false;
    }
  }

  function resultOnClose(): FiscalProductionResult {
    try {
      const document = readNumberedInvoice(invoicesFolder(folders), fiscalDraftId);
      // An invoice still marked unsent gives null, like one without a document; otherwise the
      // caller learns that it is pending.
      return document && !document.isUnsent ? { pending: true, document } : null;
    } catch {
      return null; // the next attempt reports the unreadable ledger
    }
  }

  const requests = { state, premise: changePremise, send };
  return { requests, isBusy: () => activeSend, resultOnClose };
}

/**
 * A certificate that can't be read becomes a text in the answer, so the page still gets the number
 * and the amounts.
 */
async function certificateState(oib: string, host: Host) {
  try {
    const { subject, validTo } = (await readCertificate(oib, host)).metadata;
    const expiry = new Date(validTo).toLocaleDateString("hr-HR");
    return { certificate: `${subject} · ${expiry}`, certificateError: "" };
  } catch (error) {
    return { certificate: "", certificateError: errorText(error) };
  }
}
