/*
 * Gives `returnLost` one invoice from the page and compares everything in a temporary folder
 * afterwards. Each row lays its changes over the same base invoice, once for the stored file, if
 * there is one, and once for the returned one. `findLost` must then agree with what the folder
 * holds.
 */
import { mkdtempSync, readdirSync, readFileSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { expect, onTestFinished, test } from "vitest";
import { isIssuedOrPending, issueStages } from "../../../page/sales/storedDocuments";
import { issuerOib } from "../../../tests/fiscal/sampleInvoice";
import { atomic } from "../durableFiles";
import { findLost, returnLost } from "./lostInvoices";

const invoice = { id: "a", number: "2/POS1/1", issueDate: "2026-03-05", issuerOib };
const fiscalization = { number: invoice.number };

// A draft may be replaced by an invoice with another date, but a pending one may not: from then on
// its number, date and issuer must match.
test.each<[string, object | null, object, boolean]>([
  ["an issued invoice without a file", null, { fiscalization }, true],
  ["a draft whose file was deleted", null, {}, false],
  ["a confirmation of a pending invoice", { status: "pending" }, { fiscalization }, true],
  ["an invoice over its draft", { issueDate: "2026-03-01" }, { fiscalization }, true],
  [
    "another day's invoice over a pending one",
    { status: "pending", issueDate: "2026-03-01" },
    { fiscalization },
    false,
  ],
  ["a pending invoice over an issued one", { fiscalization }, { status: "pending" }, false],
  ["a second invoice of one number", { id: "b", fiscalization }, { fiscalization }, false],
  ["another number of an issued invoice", { fiscalization }, { number: "3/POS1/1" }, false],
  ["another number of a draft", {}, { number: "3/POS1/1" }, false],
  [
    "a second number of a pending invoice",
    { status: "pending", number: "3/POS1/1" },
    { fiscalization },
    false,
  ],
  ["a receipt of another number", null, { fiscalization: { number: "9/POS1/1" } }, false],
  ["a name that leads elsewhere", null, { number: "../../2" }, false],
  ["no issuer", null, { issuerOib: "" }, false],
])("the page returns %s: %j %j %s", (_name, stored, change, isTaken) => {
  const folder = mkdtempSync(join(tmpdir(), "veltrano-lost-"));
  onTestFinished(() => rmSync(folder, { recursive: true }));
  const before = { ...invoice, ...stored };
  // This gives the plain name that `invoiceFile` looks for first: 2/POS1/1 becomes 2-POS1-1.json.
  if (stored) atomic(join(folder, `${before.number.replaceAll("/", "-")}.json`), before);
  const returned = { ...invoice, ...change };
  // The null must be passed over without an error.
  returnLost(folder, [returned, null]);
  const files = readdirSync(folder).map((name) =>
    JSON.parse(readFileSync(join(folder, name), "utf8")),
  );
  expect(files).toEqual(isTaken ? [returned] : stored ? [before] : []);
  const isStored = files[0]?.id === "a" && isIssuedOrPending(files[0]);
  // A stored draft, or an invoice "b" under the same number, still leaves "a" lost.
  expect(findLost(folder, [{ id: "a", stage: issueStages.unsent }])).toEqual(isStored ? [] : ["a"]);
});
