import { cpSync, existsSync, mkdirSync, renameSync, rmSync } from "node:fs";
import { homedir } from "node:os";
import { join } from "node:path";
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

/** The root of earlier versions. It is only read. */
const legacyStorageRoot = (folders: SystemFolders) => join(folders.documents, "Ombrel namještaj");

/** Creates the missing folders of the user's document tree and returns its root. */
export function ensureDocumentFolders(folders: SystemFolders): string {
  const root = storageRoot(folders);
  const legacy = legacyStorageRoot(folders);
  if (!existsSync(root) && existsSync(legacy)) {
    // An interrupted copy must not count as done, so it is renamed only when it is complete.
    const unfinished = `${root}.tmp`;
    rmSync(unfinished, { recursive: true, force: true });
    cpSync(legacy, unfinished, { recursive: true, preserveTimestamps: true });
    renameSync(unfinished, root);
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
