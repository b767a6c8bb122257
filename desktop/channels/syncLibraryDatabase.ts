/*
 * Stores the supplier database that a request brings and reports the version of the stored one.
 * `cleanSupplierDatabase` runs as the reader, so the handler writes only what that function
 * returned.
 */
import { channel, nothing } from "../channel";
import {
  cleanSupplierDatabase,
  supplierDatabaseVersion,
  writeSupplierDatabase,
} from "../supplierDatabase";

export const syncLibraryDatabase = channel({
  name: "veltrano:sync-library-database",
  refusal: "Nedopušten izvor baze.",
  read: cleanSupplierDatabase,
  handle(database, { shell }) {
    writeSupplierDatabase(shell.folders, database);
    return true;
  },
});

export const libraryDatabaseVersion = channel({
  name: "veltrano:library-database-version",
  refusal: "Nedopušten izvor baze.",
  read: nothing,
  handle: (_request, { shell }) => supplierDatabaseVersion(shell.folders),
});
