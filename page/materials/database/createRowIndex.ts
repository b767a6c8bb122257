import { parsePrice } from "../sizeNumber";
import { rowThickness, type SupplierRow } from "./supplierRow";
import { articleKey } from "./supplierSeed";

type Row = Readonly<SupplierRow>;
type Rows = readonly Row[];

const noRows: Rows = [];

/**
 * Computes a value once for each table: the database hands out the same frozen list until its text
 * changes, and a report asks it for hundreds of articles. A list that may still change is read anew
 * every time.
 */
function onceForTable<Value>(
  compute: (group: string, rows: Rows) => Value,
): (group: string, rows: Rows) => Value {
  const known = new WeakMap<Rows, Value>();
  return (group, rows) => {
    const value = known.get(rows) ?? compute(group, rows);
    if (Object.isFrozen(rows)) known.set(rows, value);
    return value;
  };
}

/**
 * Older tables may have a code twice: the later row counts, unless only the earlier one has a price.
 * Boards of several thicknesses are several articles.
 */
export const countingRows = onceForTable((group, rows) => {
  const codeKey = articleKey(group);
  const hasPrice = (row: Row) => parsePrice(row["Cijena EUR"]) !== null;
  const counting = new Map<string, Row>();
  const replaced = new Set<Row>();
  for (const row of rows) {
    const key = `${codeKey(row.Šifra)}|${rowThickness(row)}`;
    const earlier = counting.get(key);
    const isReplaced = earlier !== undefined && hasPrice(earlier) && !hasPrice(row);
    if (earlier) replaced.add(isReplaced ? row : earlier);
    if (!isReplaced) counting.set(key, row);
  }
  return replaced.size === 0 ? rows : rows.filter((row) => !replaced.has(row));
});

/** Finds rows of a table by a key of theirs. */
export function createRowIndex(
  group: string,
  keyOf: (row: Row) => string,
): (rows: Rows, key: string) => Rows {
  const indexOf = onceForTable((_, rows) => {
    const index = new Map<string, Row[]>();
    for (const row of countingRows(group, rows)) {
      const key = keyOf(row);
      const same = index.get(key);
      if (same) same.push(row);
      else index.set(key, [row]);
    }
    return index;
  });
  return (rows, key) => indexOf(group, rows).get(key) ?? noRows;
}

/** Finds the row of a fitting by its code. */
export function createCodeIndex(group: string): (rows: Rows, code: string) => Row | undefined {
  const keyOf = articleKey(group);
  const rowsOfKey = createRowIndex(group, ({ Šifra }) => keyOf(Šifra));
  return (rows, code) => rowsOfKey(rows, keyOf(code))[0];
}
