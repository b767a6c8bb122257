import type { ImportedCutListRow } from "../importCutListSheet";
import { defaultImportSheet, type ImportSheet } from "../importedGroups";

/** While `rows` is set, the optimiser cuts them from `sheet` instead of the project's parts. */
export const cutListImport: { rows: ImportedCutListRow[] | null; sheet: ImportSheet } = {
  rows: null,
  sheet: { ...defaultImportSheet },
};
