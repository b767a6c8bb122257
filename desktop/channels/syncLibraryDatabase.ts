import { channel } from "../channel";
import { cleanSupplierDatabase, writeSupplierDatabase } from "../supplierDatabase";

export const syncLibraryDatabase = channel({
  name: "veltrano:sync-library-database",
  refusal: "Nedopušten izvor baze.",
  read: cleanSupplierDatabase,
  handle(database, { shell }) {
    writeSupplierDatabase(shell.folders, database);
    return true;
  },
});
