import type { SupplierRow } from "./supplierRow";

type Rows = readonly Readonly<SupplierRow>[];

const noRows: Rows = [];

/**
 * Finds rows by a key of theirs. The index is made once for each list: the database hands out the same
 * frozen list until its text changes, and a report asks it for hundreds of articles.
 */
export function createRowIndex(
  key: (row: Readonly<SupplierRow>) => string,
): (rows: Rows, wanted: string) => Rows {
  const indexes = new WeakMap<Rows, Map<string, Readonly<SupplierRow>[]>>();
  return (rows, wanted) => {
    let index = indexes.get(rows);
    if (!index) {
      index = new Map();
      for (const row of rows) {
        const code = key(row);
        const same = index.get(code);
        if (same) same.push(row);
        else index.set(code, [row]);
      }
      // A list that may still change is read anew every time.
      if (Object.isFrozen(rows)) indexes.set(rows, index);
    }
    return index.get(wanted) ?? noRows;
  };
}
