import { isRecord } from "../../shell/isRecord";
import { newId } from "../../shell/newId";
import { desktop } from "../../shell/view/desktop";
import { pageStore, readStored, readStoredList } from "../../shell/view/pageStore";
import { createLogoPacker, createLogoUnpacker, swapLogo } from "../documentLogos";
import type { InvoiceRecord, OfferRecord } from "../salesRecords";
import {
  documentFileName,
  isIssuedOrPending,
  issueStage,
  mergeInvoices,
  mergeOffers,
  withDocument,
} from "../storedDocuments";

type SalesDocument = OfferRecord | InvoiceRecord;

/** The page's working copy of one of the host's document folders, which are the lasting record. */
interface DocumentStore<T> {
  /** The same array until the list changes. */
  list(): readonly T[];
  /** Writes the file first: when the host refuses it, the list stays as it is. */
  save(document: T): Promise<void>;
  /** Takes in a document whose file the host has written itself. */
  put(document: T): void;
  /**
   * Merges the files that are new or changed since the last call, also that of an earlier run. Numbered
   * invoices whose file is lost are written again.
   */
  mergeHostDocuments(): Promise<void>;
}

export const offerStore = createDocumentStore<OfferRecord>("offers", "loadOffers", mergeOffers);
export const invoiceStore = createDocumentStore<InvoiceRecord>(
  "invoices",
  "loadInvoices",
  mergeInvoices,
  returnLostInvoices,
);

function createDocumentStore<T extends SalesDocument>(
  category: "offers" | "invoices",
  loader: "loadOffers" | "loadInvoices",
  merge: (local: readonly T[], hostDocuments: readonly T[]) => T[],
  returnLost?: (documents: readonly T[]) => Promise<void>,
): DocumentStore<T> {
  const key = `ombrel-${category}`;
  const knownFilesKey = `vt-merged-files-${category}`;
  /** Valid while the store has this text; a second window may replace it. */
  let cache: { text: string | null; documents: readonly T[] } = { text: null, documents: [] };

  function list() {
    if (cache.text !== pageStore.get(key)) {
      const documents = readStoredList<T>(key).map((document) => swapLogo(document, logoOfKey));
      cache = { text: pageStore.get(key), documents };
    }
    return cache.documents;
  }

  function store(documents: readonly T[]) {
    const packed = documents.map((document) => swapLogo(document, keyOfLogo));
    const text = JSON.stringify(packed);
    if (text === pageStore.get(key)) return;
    pageStore.set(key, text);
    // Resolved anew, so that memory too holds each logo once.
    cache = { text, documents: packed.map((document) => swapLogo(document, logoOfKey)) };
  }

  const put = (document: T) => store(withDocument(list(), document));

  return {
    list,
    put,
    async save(document) {
      const earlier = list().find(({ id }) => id === document.id);
      await desktop.saveFile?.({
        category,
        fileName: documentFileName(document),
        data: JSON.stringify(document, null, 2),
        replaces: earlier && documentFileName(earlier),
      });
      put(document);
    },
    async mergeHostDocuments() {
      const load = desktop[loader];
      if (!load) return;
      // A list that was lost or set aside needs every file again.
      const stored =
        list().length > 0 && readStored<Record<string, string>>(knownFilesKey, isRecord);
      const knownFiles = stored || {};
      const changed = await load(knownFiles);
      if (changed.length === 0) return returnLost?.(list());
      const unpackLogo = createLogoUnpacker();
      const documents = changed.map(({ sourceFile, ...document }) => {
        knownFiles[sourceFile!.name] = sourceFile!.version;
        return swapLogo(document, unpackLogo) as unknown as T;
      });
      store(merge(list(), documents));
      pageStore.set(knownFilesKey, JSON.stringify(knownFiles));
      await returnLost?.(list());
    },
  };
}

/** After an older copy of the host's folders was restored, only this list may have the latest invoices. */
async function returnLostInvoices(invoices: readonly InvoiceRecord[]): Promise<void> {
  const held = invoices.filter(isIssuedOrPending);
  const lost = await desktop.findLostInvoices?.(
    held.map((invoice) => ({ id: invoice.id, stage: issueStage(invoice) })),
  );
  if (!lost?.length) return;
  const packLogo = createLogoPacker();
  const ids = new Set(lost);
  await desktop.returnLostInvoices?.(
    held.filter(({ id }) => ids.has(id)).map((invoice) => swapLogo(invoice, packLogo)),
  );
}

/** Each logo is stored once, and documents hold its key in its place. */
const logoKeyStart = "vt-document-logo-";
const logoKeys = new Map<string, string>();

function keyOfLogo(logo: string): string {
  let key = logoKeys.get(logo);
  if (key === undefined) {
    key =
      pageStore.keys().find((key) => key.startsWith(logoKeyStart) && pageStore.get(key) === logo) ??
      logoKeyStart + newId();
    pageStore.set(key, logo);
    logoKeys.set(logo, key);
  }
  return key;
}

const logoOfKey = (text: string) =>
  text.startsWith(logoKeyStart) ? (pageStore.get(text) ?? "") : text;
