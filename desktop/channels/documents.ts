import { existsSync, readFileSync, statSync } from "node:fs";
import { join } from "node:path";
import { createLogoPacker, createLogoUnpacker, swapLogo } from "../../page/sales/documentLogos";
import type { InvoiceRecord } from "../../page/sales/salesRecords";
import { isIssuedOrPending } from "../../page/sales/storedDocuments";
import { isRecord } from "../../page/shell/isRecord";
import { channel, nothing } from "../channel";
import {
  type DocumentCategory,
  documentFolders,
  ensureDocumentFolders,
  storageRoot,
} from "../documentFolders";
import { documentNames, keepBackup, lastComponent, retireFile, writeWhole } from "../files";
import { findLost, type HeldInvoice, returnLost } from "../fiscal/ledger/lostInvoices";
import { invoicesFolder } from "../fiscal/ledger/savedInvoices";
import { storeCorrection } from "../fiscal/ledger/storeCorrection";
import { recoverInvoices } from "../fiscal/production/recoverInvoices";
import type { SystemFolders } from "../platform/shell";
import { readList, readRecord, readText } from "../readRequest";

export const storageInfo = channel({
  name: "ombrel:get-storage-info",
  read: nothing,
  handle: (_request, { shell }) => ({
    root: storageRoot(shell.folders),
    folders: documentFolders,
  }),
});

interface DocumentFile {
  category: DocumentCategory;
  fileName: string;
  data: string;
  encoding?: BufferEncoding;
  /** Copies a file that is about to be replaced. */
  backup?: boolean;
  /** The name under which this invoice was saved before its number changed. */
  replaces?: string;
}

export const saveFile = channel({
  name: "ombrel:save-file",
  read: readDocumentFile,
  handle({ category, fileName, data, encoding = "utf8", backup = false, replaces }, { shell }) {
    const root = ensureDocumentFolders(shell.folders);
    const folder = join(root, documentFolders[category]);
    const path = join(folder, fileName);
    if (category === "invoices") {
      const invoice = readRecord(JSON.parse(data));
      if (invoice.isUnsent) return storeCorrection(root, invoice as unknown as InvoiceRecord);
    }
    if (existsSync(path)) {
      if (category === "offers") checkSameOffer(path, data);
      if (category === "invoices") checkInvoiceIsOpen(path, data);
      if (backup) keepBackup(path, new Date());
    }
    writeWhole(path, Buffer.from(data, encoding));
    if (replaces) retireEarlierFile(join(folder, replaces), data);
    return path;
  },
});

function readDocumentFile(request: unknown): DocumentFile {
  const { category, fileName, data, encoding, backup, replaces } = readRecord(request);
  if (typeof category !== "string" || !Object.hasOwn(documentFolders, category)) {
    throw new Error("Nepoznata mapa dokumenta.");
  }
  const name = lastComponent(readText(fileName) || "dokument");
  if (["", ".", ".."].includes(name) || name.includes("\0")) {
    throw new Error("Neispravan naziv dokumenta.");
  }
  if (typeof data !== "string") throw new Error("Dokument nema sadržaja.");
  return {
    category: category as DocumentCategory,
    fileName: name,
    data,
    encoding: Buffer.isEncoding(readText(encoding)) ? (encoding as BufferEncoding) : "utf8",
    backup: backup === true,
    replaces: lastComponent(readText(replaces)),
  };
}

/** Offer files are named by the offer's number: a second offer must not overwrite the first. */
function checkSameOffer(path: string, data: string): void {
  if (tryReadDocument(path)?.id !== readRecord(JSON.parse(data)).id) {
    throw new Error(
      "Datoteka za ovaj broj ponude već postoji. Otvori novu ponudu da VT predloži sljedeći broj.",
    );
  }
}

/** An invoice that the tax authority knows, or may know, is never written over by the page. */
function checkInvoiceIsOpen(path: string, data: string): void {
  const stored = tryReadDocument(path);
  if (!stored || isIssuedOrPending(stored) || stored.id !== readRecord(JSON.parse(data)).id) {
    throw new Error(
      "Datoteka za ovaj broj računa već postoji. Otvori novi račun da VT predloži sljedeći broj.",
    );
  }
}

/** The file under a document's old number would compete with the new one when both are loaded. */
function retireEarlierFile(path: string, data: string): void {
  const earlier = tryReadDocument(path);
  const { id, number } = readRecord(JSON.parse(data));
  // Two numbers can give one file name: then this is the file that was just written.
  if (!earlier || earlier.id !== id || earlier.number === number) return;
  if (!isIssuedOrPending(earlier)) retireFile(path);
}

/** The version of each file that the page has merged already, by file name. */
type KnownFiles = Record<string, unknown>;

interface LoadedDocument extends Record<string, unknown> {
  sourceFile?: { name: string; version: string };
}

const readKnownFiles = (value: unknown): [knownFiles?: KnownFiles] =>
  isRecord(value) ? [value] : [];

export const loadOffers = channel({
  name: "ombrel:load-offers",
  refusal: "Nedopušten izvor dokumenata.",
  read: readKnownFiles,
  handle: ([knownFiles], { shell }) => storedDocuments(shell.folders, "offers", knownFiles),
});

export const loadInvoices = channel({
  name: "ombrel:load-invoices",
  refusal: "Nedopušten izvor računa.",
  read: readKnownFiles,
  handle([knownFiles], { shell }) {
    recoverInvoices(shell.folders);
    return storedDocuments(shell.folders, "invoices", knownFiles);
  },
});

export const findLostInvoices = channel({
  name: "veltrano:find-lost-invoices",
  refusal: "Nedopušten izvor računa.",
  read: (held): [held: HeldInvoice[]] => [
    readList(held).map((invoice) => {
      const { id, stage } = readRecord(invoice);
      return { id: readText(id), stage: Number(stage) };
    }),
  ],
  handle: ([held], { shell }) => findLost(invoicesFolder(shell.folders), held),
});

export const returnLostInvoices = channel({
  name: "veltrano:return-lost-invoices",
  refusal: "Nedopušten izvor računa.",
  /** Repeated logos are packed, as in `loadInvoices`. */
  read(documents): [documents: object[]] {
    const unpackLogo = createLogoUnpacker();
    return [readList(documents).map((document) => swapLogo(readRecord(document), unpackLogo))];
  },
  handle: ([documents], { shell }) => returnLost(invoicesFolder(shell.folders), documents),
});

/**
 * All documents of a folder, whole. Given the known files, only the others: each with its `sourceFile`,
 * and with repeated logos packed.
 */
function storedDocuments(
  folders: SystemFolders,
  category: DocumentCategory,
  knownFiles: KnownFiles | undefined,
): LoadedDocument[] {
  const folder = join(ensureDocumentFolders(folders), documentFolders[category]);
  const documents: LoadedDocument[] = [];
  const packLogo = createLogoPacker();
  for (const name of documentNames(folder)) {
    const file = statSync(join(folder, name), { throwIfNoEntry: false });
    const version = `${file?.mtimeMs}/${file?.size}`;
    if (knownFiles?.[name] === version) continue;
    const document = tryReadDocument(join(folder, name));
    if (!document?.id || !document.number) continue;
    const sourceFile = { name, version };
    documents.push(knownFiles ? { ...swapLogo(document, packLogo), sourceFile } : document);
  }
  return documents;
}

/** Null for a missing or damaged file, which must not hide the others. */
function tryReadDocument(path: string): Record<string, unknown> | null {
  try {
    return readRecord(JSON.parse(readFileSync(path, "utf8")));
  } catch {
    return null;
  }
}
