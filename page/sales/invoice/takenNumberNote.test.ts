/*
 * Checks the sentence that saving an invoice adds about its typed number, always with 3/POS1/1
 * already stored. The table varies number, year, issuer, sequence mode and carried numbers, which
 * decide what counts as the highest earlier number.
 */
import { expect, test } from "vitest";
import { oibs, sampleBusiness, sampleInvoice } from "../../../tests/samples/sampleDocuments";
import type { BusinessProfile } from "../../shell/settingsRecords";
import { takenNumberNote } from "./takenNumberNote";

const invoice = (number: string, change = {}) => ({
  ...sampleInvoice({ number }),
  id: number,
  ...change,
});
const [register] = sampleBusiness.fiscalRegisters;
/**
 * A carried number counts only in its own year, here that of the sample invoice. Its 40 outranks
 * the stored 3, so 43 skips 41 and 42.
 */
const carried = [{ ...register, carryYear: "2025", lastIssuedNumber: "40" }];

test.each<[string, string, object[], BusinessProfile]>([
  ["R-2025-0007", "", [], {}],
  ["4/POS1/1", " Broj 4/POS1/1 sada je zauzet.", [], {}],
  ["2/POS1/1", " Broj 2/POS1/1 sada je zauzet.", [], {}],
  ["5/POS1/1", "preskočit će broj 4.", [], {}],
  ["99999999/POS1/1", "preskočit će brojeve od 4 do 99999998.", [], {}],
  ["5/POS1/2", "preskočit će broj 4.", [], {}],
  ["5/POS1/2", "preskočit će brojeve od 1 do 4.", [], { fiscalSequence: "N" }],
  ["5/WEB1/1", "preskočit će brojeve od 1 do 4.", [], {}],
  ["5/POS1/1", "preskočit će brojeve od 1 do 4.", [{ issueDate: "2026-01-02" }], {}],
  ["5/POS1/1", "preskočit će brojeve od 1 do 4.", [{ issuerOib: oibs.other }], {}],
  ["43/POS1/1", "preskočit će brojeve od 41 do 42.", [], { fiscalRegisters: carried }],
])("after 3/POS1/1, saving %s adds: %s", (number, note, [change], business) => {
  const stored = [invoice("3/POS1/1"), invoice(number, change)];
  const text = takenNumberNote(stored[1], stored, { ...sampleBusiness, ...business });
  // An empty note needs its own pattern, since a bare `$` would match whatever text came back.
  expect(text).toMatch(note === "" ? /^$/ : new RegExp(`${note}$`));
});
