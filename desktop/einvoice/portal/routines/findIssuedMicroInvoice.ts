import type { PageTools } from "./createPageTools";

interface OutgoingSearch {
  number: string;
  issuerOib: string;
  /** Numbers begin anew each year. */
  issueDate: string;
  /** Only check whether the number is listed. */
  checkOnly?: boolean;
}

/**
 * Searches the list of outgoing e-invoices, and opens the details of a confirmed one. Undefined while
 * the list gives no answer.
 */
export async function findIssuedMicroInvoice(
  { number, issuerOib, issueDate, checkOnly }: OutgoingSearch,
  tools: PageTools,
): Promise<boolean | "confirmed" | "rejected" | undefined> {
  const { shown, enabled, textOf, rowText, findButton } = tools;
  if (!tools.isOnPortal() || location.pathname !== "/izlazni-dokumenti") return undefined;
  await tools.wait(
    () => shown(tools.buttons).some((button) => textOf(button) === "Kreiraj novi eRačun"),
    "Popis izlaznih eRačuna nije učitan.",
    { everyMs: 150, limitMs: 12_000 },
  );
  if (!showsIssuer()) throw new Error("Portal ne prikazuje očekivanog poreznog obveznika.");
  await search();

  const rows = shown("tr, [role=row]").filter((row) => hasNumber(row) && isOfIssueYear(row));
  if (checkOnly) return rows.length > 0;
  if (rows.length !== 1) return undefined;
  const [row] = rows;
  const errors = "Greška isporuke|Greška fiskalizacije|Primatelj nije pronađen|Odbijen";
  if (says(row, errors)) return "rejected";
  const saysWord = (words: string) => says(row, `(?<!\\p{L})(${words})(?!\\p{L})`);
  if (!saysWord("Isporučen|Zaprimljen|Naplaćen") || !saysWord("Fiskaliziran")) return undefined;
  (tools.findControl("Otvori detalje", row) ?? row).click();
  return "confirmed";

  /** A user can act for several taxpayers. The page header names the chosen one in parentheses. */
  function showsIssuer(): boolean {
    const [header, rest = ""] = tools.pageText().split(/Osnovni podaci(.*)/s);
    const shownOib = /^\s*OIB\s+(\d{11})(?!\S)/m.exec(rest.split("Pretraga")[0])?.[1];
    return shownOib ? shownOib === issuerOib : header.includes(`(${issuerOib})`);
  }

  async function search(): Promise<void> {
    const fields = enabled<HTMLInputElement>("input:not([readonly])").filter((field) =>
      /broj dokumenta/i.test([field.placeholder, field.ariaLabel, tools.labelsOf(field)].join(" ")),
    );
    if (fields.length !== 1) {
      throw new Error("Polje za pretragu po broju dokumenta nije jednoznačno.");
    }
    const [field] = fields;
    if (field.value !== number) tools.set(field, number);
    await tools.pause(0); // lets the portal react to the new value
    const button = findButton("Pretraži");
    if (!button || field.value !== number) {
      throw new Error("Portal nije prihvatio pretragu po točnom broju računa.");
    }
    button.click();
    await tools.pause(1800); // the list gives no sign that a search has ended
  }

  function hasNumber(row: HTMLElement): boolean {
    const cells = [...row.querySelectorAll("td, [role=cell], [role=gridcell]")];
    return cells.some((cell) => textOf(cell) === number);
  }

  /** A row can show further dates, such as a due date in the next year. */
  function isOfIssueYear(row: HTMLElement): boolean {
    const days = [...rowText(row).matchAll(/\b(\d\d?)\. ?(\d\d?)\. ?(\d{4})\b/g)]
      .map(([, day, month, year]) => `${year}-${month.padStart(2, "0")}-${day.padStart(2, "0")}`)
      .sort();
    if (days.length === 0 || days.includes(issueDate)) return true;
    return days[0].slice(0, 4) === issueDate.slice(0, 4);
  }

  /** "Nije fiskaliziran" must not match "fiskaliziran". */
  function says(row: HTMLElement, pattern: string): boolean {
    return new RegExp(`(?<!nije )(${pattern})`, "iu").test(rowText(row));
  }
}
