import { existsSync, readdirSync, readFileSync } from "node:fs";
import { join } from "node:path";
import { channel, nothing } from "../channel";
import {
  type DocumentCategory,
  documentFolders,
  ensureDocumentFolders,
  storageRoot,
} from "../documentFolders";
import { backupMark, keepBackup, lastComponent, writeWhole } from "../files";
import { recoverPendingInvoices } from "../fiscal/production/recoverPendingInvoices";
import type { SystemFolders } from "../platform/shell";
import { readRecord, readText } from "../readRequest";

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
}

export const saveFile = channel({
  name: "ombrel:save-file",
  read: readDocumentFile,
  handle({ category, fileName, data, encoding = "utf8", backup = false }, { shell }) {
    const folder = join(ensureDocumentFolders(shell.folders), documentFolders[category]);
    const path = join(folder, fileName);
    if (existsSync(path)) {
      if (category === "offers") checkSameOffer(path, data);
      if (category === "invoices") checkInvoiceIsOpen(path, data);
      if (backup) keepBackup(path, new Date());
    }
    writeWhole(path, Buffer.from(data, encoding));
    return path;
  },
});

function readDocumentFile(request: unknown): DocumentFile {
  const { category, fileName, data, encoding, backup } = readRecord(request);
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
  };
}

/** Offer files bear the offer's number: a second offer must not take the place of the first. */
function checkSameOffer(path: string, data: string): void {
  if (readDocument(path).id !== readRecord(JSON.parse(data)).id) {
    throw new Error(
      "Datoteka za ovaj broj ponude već postoji. Otvori novu ponudu da VT predloži sljedeći broj.",
    );
  }
}

/** An invoice that the tax authority knows, or may know, is never written over by the page. */
function checkInvoiceIsOpen(path: string, data: string): void {
  const stored = readDocument(path);
  const issued =
    Boolean(stored.fiscalization || stored.eInvoice) ||
    stored.status === "pending" ||
    stored.status === "e-invoice-pending";
  if (issued || stored.id !== readRecord(JSON.parse(data)).id) {
    throw new Error(
      "Datoteka za ovaj broj računa već postoji. Otvori novi račun da VT predloži sljedeći broj.",
    );
  }
}

function readDocument(path: string): Record<string, unknown> {
  return readRecord(JSON.parse(readFileSync(path, "utf8")));
}

export const loadOffers = channel({
  name: "ombrel:load-offers",
  refusal: "Nedopušten izvor dokumenata.",
  read: nothing,
  handle: (_request, { shell }) => storedDocuments(shell.folders, "offers"),
});

export const loadInvoices = channel({
  name: "ombrel:load-invoices",
  refusal: "Nedopušten izvor računa.",
  read: nothing,
  handle(_request, { shell }) {
    recoverPendingInvoices(shell.folders);
    return storedDocuments(shell.folders, "invoices");
  },
});

function storedDocuments(
  folders: SystemFolders,
  category: DocumentCategory,
): Record<string, unknown>[] {
  const folder = join(ensureDocumentFolders(folders), documentFolders[category]);
  return readdirSync(folder, { withFileTypes: true })
    .filter((entry) => entry.isFile())
    .map((entry) => entry.name)
    .filter((name) => name.endsWith(".json") && !name.includes(backupMark))
    .flatMap((name) => {
      try {
        const document = readDocument(join(folder, name));
        return document.id && document.number ? [document] : [];
      } catch {
        return []; // one damaged file must not hide the others
      }
    });
}
