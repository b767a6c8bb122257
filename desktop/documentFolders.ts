import { existsSync, mkdirSync } from "node:fs";
import { homedir } from "node:os";
import { join } from "node:path";
import { copyEarlierDocuments } from "./earlierDocuments";
import type { SystemFolders } from "./platform/shell";

export const documentFolders = {
  projects: "Projekti",
  offers: "Ponude",
  invoices: "Računi",
  orders: "Narudžbenice",
  cuttingLists: "Krojne liste",
  hardwareLists: "Popisi okova",
  workOrders: "Radni nalozi",
  technicalDrawings: "Tehnički nacrti",
  images: "2D slike",
} as const;

export type DocumentCategory = keyof typeof documentFolders;

export const storageRoot = (folders: SystemFolders): string => join(folders.documents, "Veltrano");

/** Creates the missing folders of the user's document tree and returns its root. */
export function ensureDocumentFolders(folders: SystemFolders): string {
  const root = storageRoot(folders);
  try {
    copyEarlierDocuments(root);
  } catch (error) {
    // One file must not block all work; the numbering of invoices refuses until it is copied.
    console.error(error);
  }
  for (const name of Object.values(documentFolders)) {
    mkdirSync(join(root, name), { recursive: true });
  }
  return root;
}

/** Where a file dialog starts: the category's folder, or the nearest other one when that can't be made. */
export function dialogFolder(folders: SystemFolders, category: DocumentCategory): string {
  try {
    ensureDocumentFolders(folders);
  } catch (error) {
    console.error("Mape dokumenata nisu dostupne:", error);
  }
  const own = join(storageRoot(folders), documentFolders[category]);
  return [own, folders.documents].find((folder) => existsSync(folder)) ?? homedir();
}
