/*
 * Moves a demo invoice one step forward in the test environment, and is meant to be called again
 * while the answer is pending. The draft and the supplier's rights are checked on every call; only
 * then does the journal `status.json` decide whether to send or to go on with the stored id. The
 * id leads to the status, and a confirmed status leads to the official copies, which are stored
 * beside the journal. Number, folder and journal all derive from one digest, so a repeat for the
 * same draft finds its earlier attempt.
 */
import { join } from "node:path";
import type { DemoEInvoiceResult } from "../../../page/sales/salesRecords";
import { isIssuedOrPending } from "../../../page/sales/storedDocuments";
import { atomic } from "../../fiscal/durableFiles";
import type { SourceInvoice } from "../../fiscal/invoiceAmounts";
import { localDate } from "../../fiscal/localDate";
import { sha256 } from "../../fiscal/sha256";
import { readRecord, readText } from "../../readRequest";
import { buildVatInvoiceXml, type InvoiceParty } from "../buildVatInvoiceXml";
import { createJournal, readJournal } from "../eInvoiceFiles";
import { defaultSettings, type EInvoiceSettings } from "../eInvoiceSettings";
import { readCompanyProfile, readProgress } from "./answers";
import {
  readTestInvoiceCopies,
  readTestInvoiceStatus,
  requireValid,
  sandboxRequest,
  submitTestInvoice,
  type Transport,
  transportTo,
} from "./client";
import { storeCopies } from "./storeCopies";

interface DemoRequest {
  /** The program's per-user data folder. */
  root: string;
  draft: SourceInvoice;
  key: string;
  dueDate: string;
  issuerOib: string;
  settings?: EInvoiceSettings;
}

interface DemoEInvoiceJournal {
  number: string;
  /**
   * Absent from the moment the journal is created until the submission has returned an id.
   */
  id?: number;
  confirmed?: true;
  reference?: string;
}

/** One step in the test environment: sends the invoice unless it was sent, and asks for its state. */
export async function issueDemoFromDraft(
  demo: DemoRequest,
  request: Transport = fetch,
): Promise<DemoEInvoiceResult> {
  const { root, draft, key, issuerOib, settings = defaultSettings } = demo;
  checkDraft(demo, settings);
  const transport = transportTo(settings.testBase, request);
  const supplier = await readSupplier(demo, transport);

  // The JSON array keeps the two values apart: "1" with "23" and "12" with "3" would be equal if
  // simply joined.
  const digest = sha256(JSON.stringify([issuerOib, draft.fiscalDraftId]));
  const directory = join(root, "eRačuni", "DEMO-ePoslovanje", digest);
  const journalFile = join(directory, "status.json");

  async function send(): Promise<DemoEInvoiceJournal> {
    // 14 hexadecimal digits are more than a `number` holds exactly.
    const number = `${BigInt(`0x${digest.slice(0, 14)}`)}/TEST/1`;
    const xml = demoXml(demo, number, supplier);
    await requireValid(xml, key, transport);
    // Written after validation, so that refused XML leaves no journal, and before the submission,
    // so that a crash or a lost answer can't lead to a second send.
    createJournal(journalFile, { number });
    const journal = { number, id: await submitTestInvoice(xml, key, transport) };
    atomic(journalFile, journal);
    return journal;
  }

  const { number, id } = readJournal<DemoEInvoiceJournal>(journalFile) ?? (await send());
  // An earlier submission ended without a recorded id. The test portal may have the invoice, so
  // later calls for this draft stop here too.
  if (id === undefined) {
    throw new Error(
      `Slanje za broj ${number} je već pokušano. Provjeri izlazne dokumente testnog portala.`,
    );
  }
  const status = readRecord(await readTestInvoiceStatus(id, key, transport));
  if (status.documentId !== number) throw new Error("Posrednik je vratio status drugog računa.");
  const progress = readProgress(status);
  // A failure that isn't final falls through to the next line and is returned as pending.
  if (progress.type === "failed" && progress.isFinal) return { id, error: progress.reason };
  if (progress.type !== "confirmed") return { id, pending: true };

  const copies = await readTestInvoiceCopies(id, key, transport);
  const expected = { number, supplierOib: issuerOib, buyerOib: settings.testBuyerOib };
  // On a mismatch the journal keeps its id without a confirmation, so the next call downloads the
  // copies again.
  if (!storeCopies(directory, copies, expected)) {
    throw new Error("Preuzeti XML ne pripada testnom računu.");
  }
  const confirmed = { number, id, confirmed: true, reference: progress.reference } as const;
  atomic(journalFile, confirmed);
  return { ...confirmed, directory };
}

function checkDraft({ draft, issuerOib }: DemoRequest, { testBuyerOib }: EInvoiceSettings): void {
  // Must come first: a blank test OIB would equal a draft's blank customer OIB in the comparison
  // below.
  if (!testBuyerOib) {
    throw new Error(
      "Za DEMO eRačun upiši OIB testnog primatelja ePoslovanja u datoteku veltrano.config.json („testBuyerOib”).",
    );
  }
  const isNew = !isIssuedOrPending(draft) && !draft.demoFiscalization && draft.status !== "issued";
  const isForTestBuyer =
    readText(draft.issuerOib).trim() === issuerOib &&
    readText(draft.customerOib).trim() === testBuyerOib;
  if (!draft.fiscalDraftId || !isNew || !isForTestBuyer) {
    throw new Error("Za DEMO eRačun otvori novi nacrt za testnog kupca ePoslovanja.");
  }
}

/**
 * Both rights are required before anything is sent, so a missing one leaves no journal behind.
 */
async function readSupplier({ key, issuerOib }: DemoRequest, transport: Transport) {
  const answer = await sandboxRequest("company/info", key, undefined, transport);
  const { supplier, canSend, canFiscalize } = readCompanyProfile(answer, issuerOib);
  if (!canSend) throw new Error("Testni ključ nema pravo slanja za ovog izdavatelja.");
  if (!canFiscalize) {
    throw new Error(
      "Na testnom profilu uključi izlaznu fiskalizaciju i provjeri potpisni certifikat.",
    );
  }
  return supplier;
}

function demoXml(
  { draft, dueDate, issuerOib }: DemoRequest,
  number: string,
  supplier: InvoiceParty,
): string {
  // The test buyer is fixed, and the generated number replaces the draft's own because it is
  // spread last.
  return buildVatInvoiceXml(
    { ...draft, number },
    {
      supplier,
      buyer: { name: "Test d.o.o.", street: "Testna 1", city: "Zagreb", zip: "10000", vatId: "" },
      operator: { name: "DEMO", oib: issuerOib },
      dueDate,
      issueTime: localDate(new Date()).split("T")[1],
      processMark: "DEMO",
    },
  );
}
