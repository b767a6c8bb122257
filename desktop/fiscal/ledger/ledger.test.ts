/*
 * Checks how a draft gets its legal number and keeps it, and how its files are named, with real
 * files under the folders of a fake shell. Most tests go through `reserved`, which normalizes a
 * sample invoice and then reserves its number in the ledger. Reservations made earlier in a test
 * stay in that ledger, so the expected numbers depend on the order of the calls. The last tests
 * leave out the reservation or prepare the files by hand, to check reading, damage, file names and
 * archive folders.
 */
import { spawnSync } from "node:child_process";
import { createHash } from "node:crypto";
import fs, { existsSync, mkdirSync, readdirSync, utimesSync, writeFileSync } from "node:fs";
import { syncBuiltinESMExports } from "node:module";
import { hostname } from "node:os";
import { basename, dirname, join } from "node:path";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { issuerOib, otherOib, sampleInvoice } from "../../../tests/fiscal/sampleInvoice";
import { intermediaryJournalIn, portalJournalIn } from "../../einvoice/eInvoiceFiles";
import { createFakeShell, type FakeShell } from "../../platform/fakeShell";
import { atomic } from "../durableFiles";
import type { SourceInvoice } from "../invoiceAmounts";
import { localDate, localDay } from "../localDate";
import { archiveTarget, claimArchive, invoiceFile } from "./invoiceFile";
import { entryFile, folderFor, ledgerDirectory, requestFile } from "./ledgerFiles";
import { nextNumber } from "./nextNumber";
import { normalizeDraft } from "./normalizeDraft";
import { reserve } from "./reserve";
import { invoicesFolder, type SavedInvoice, savedInvoices } from "./savedInvoices";

/**
 * This is 14:07:09 on 5 March in Zagreb, so `localDay` gives 2026-03-05.
 */
const march = new Date("2026-03-05T13:07:09Z");
let shell: FakeShell;
let ledger: string;
let invoices: string;

// Each test begins with a new shell, so numbers start again at 1.
beforeEach(() => {
  shell = createFakeShell();
  ledger = ledgerDirectory(shell.folders);
  invoices = invoicesFolder(shell.folders);
});
afterEach(() => shell.close());

/**
 * The issue date follows `now` unless `change` sets one. A call without a `fiscalDraftId` counts
 * as a new invoice and takes the next number. `saved` stands for the invoices already in the
 * documents folder.
 */
async function reserved(change: SourceInvoice = {}, now = march, saved: SavedInvoice[] = []) {
  const source = sampleInvoice({ issueDate: localDay(now), ...change });
  return reserve(ledger, await normalizeDraft(source), source, now, saved).invoice;
}
const numberOf = async (...args: Parameters<typeof reserved>) => (await reserved(...args)).number;

// Zagreb is one hour ahead of UTC in winter and two in summer. In the last row that hour also
// moves the moment into the next year.
test.each([
  ["2026-03-05T13:07:09Z", "05.03.2026T14:07:09"],
  ["2026-07-01T10:00:00Z", "01.07.2026T12:00:00"],
  ["2026-12-31T23:00:05Z", "01.01.2027T00:00:05"],
])("%s is %s in Zagreb", (moment, text) => {
  expect(localDate(new Date(moment))).toBe(text);
});

test("the fingerprint covers the stated keys in their order, without the registers", async () => {
  const fiscalRegisters = [{ name: "A", premise: "POS1", device: "1" }];
  const business = { inVatSystem: true, fiscalRegisters };
  const draft = await normalizeDraft(sampleInvoice({ fiscalDraftId: "a", business }));
  // The text is written out because the order of its keys is part of the hash. The total is the
  // line's 10000 cents plus 25%. The registers given in `business` are absent from it.
  const text = `{"fiscalDraftId":"a","issuerOib":"${issuerOib}","premise":"POS1","device":"1","customerName":"Ana Kovač","customerOib":"","lines":[{"name":"Kuhinja","amountCents":10000}],"totalCents":12500,"payment":"T","operatorOib":"${issuerOib}","inVatSystem":true,"vat":{"netCents":10000,"vatCents":2500,"totalCents":12500,"rate":25}}`;
  expect(draft.fingerprint).toBe(createHash("sha256").update(text).digest("hex"));
});

const line = (unitPrice: string, name = "Stol") => ({ name, unitPrice, kpd: "" });

// Each row spoils one thing in an otherwise valid draft. The line with a blank name also has the
// price "x", and the name is what gets reported. The paid 10000 cents are the amount without VAT,
// while the total is 12500.
test.each<[object, string]>([
  [{ demoFiscalization: {} }, "DEMO dokument ne šalje"],
  [{ issuerOib: "12345678901" }, "ispravan OIB izdavatelja"],
  [{ premise: "POS 1" }, "oznaku poslovnog prostora"],
  [{ device: "01" }, "oznaku poslovnog prostora"],
  [{ customerName: " " }, "Dodaj kupca"],
  [{ lines: [] }, "Dodaj kupca"],
  [{ lines: [line("x", " ")] }, "naziv svake stavke"],
  [{ paymentStatus: "paid", paidCents: 10000 }, "Uplaćeni iznos"],
  [{ lines: [line("0")] }, "ukupni iznos"],
  [{ paymentMethod: "C" }, "način plaćanja"],
  [{ business: { fiscalSequence: "X" } }, "postavku sljednosti"],
  [{ issueDate: "2026-03-04" }, "današnji datum"],
  [{ paymentDate: "0026-03-05" }, "datum uplate"],
])("%j takes no number", async (change, message) => {
  await expect(reserved(change)).rejects.toThrow(message);
  // A refusal must leave no gap: the next valid invoice still gets 1.
  expect(await numberOf()).toBe("1/POS1/1");
});

test("a premise has one sequence for its devices and ways of issuing, anew each Zagreb year", async () => {
  expect(await numberOf()).toBe("1/POS1/1");
  expect(await numberOf({ device: "2" })).toBe("2/POS1/2");
  // The prefix names the way of issuing. Without it this is the same draft as "a" in the next
  // line, so both calls give 3 and the sequence doesn't move.
  expect(await numberOf({ fiscalDraftId: "eposlovanje:a" })).toBe("3/POS1/1");
  expect(await numberOf({ fiscalDraftId: "a" })).toBe("3/POS1/1");
  expect(await numberOf({ premise: "WEB1" })).toBe("1/WEB1/1");
  expect(await numberOf({ issuerOib: otherOib })).toBe("1/POS1/1");
  // In Zagreb this is 23:59:59 on 31 December, still 2026, so the sequence goes on to 4. One
  // second later it is 2027, and the count begins again.
  expect(await numberOf({}, new Date("2026-12-31T22:59:59Z"))).toBe("4/POS1/1");
  expect(await numberOf({}, new Date("2026-12-31T23:00:00Z"))).toBe("1/POS1/1");
});

test("in mode N each device counts for itself, and the mode can't change within a year", async () => {
  const business = { fiscalSequence: "N" } as const;
  expect(await numberOf({ business })).toBe("1/POS1/1");
  expect(await numberOf({ business, device: "2" })).toBe("1/POS1/2");
  expect(await numberOf({ business })).toBe("2/POS1/1");
  // This draft lacks mode N and is refused even though device 3 has no number yet: the mode holds
  // for the premise, not for one device.
  await expect(reserved({ device: "3" })).rejects.toThrow("s drugom postavkom");
});

test("numbers go on after those carried over for this year", async () => {
  const carried = (carryYear: string, lastIssuedNumber: string) => ({
    business: {
      fiscalRegisters: [{ name: "A", premise: "POS1", device: "2", carryYear, lastIssuedNumber }],
    },
  });
  // The carried number belongs to 2025, so it doesn't count in 2026.
  expect(await numberOf(carried("2025", "40"))).toBe("1/POS1/1");
  // The ledger has given 1 and the carried number is 40. The higher one counts, so 41 comes next,
  // also for device 1 although the register is that of device 2.
  expect(await numberOf(carried("2026", "40"))).toBe("41/POS1/1");
  await expect(reserved(carried("2026", "040"))).rejects.toThrow("zadnji izdani broj");
});

// A stored invoice moves the sequence when its issuer, year and premise match and it is neither a
// DEMO document nor a draft. Where its own issuer is empty, the one in `business` counts.
test.each<[SavedInvoice, string]>([
  [{}, "13/POS1/1"],
  [{ issuerOib: "", business: { oib: issuerOib } }, "13/POS1/1"],
  [{ issueDate: "2025-12-31" }, "1/POS1/1"],
  [{ issuerOib: otherOib }, "1/POS1/1"],
  [{ demoFiscalization: {} }, "1/POS1/1"],
  [{ status: "draft" }, "1/POS1/1"],
  [{ number: "12/WEB1/1" }, "1/POS1/1"],
  [{ fiscalDraftId: "a" }, "12/POS1/1"], // the draft itself, saved under that number
])("after a stored 12/POS1/1 with %j comes %s", async (change, number) => {
  const saved = { number: "12/POS1/1", issueDate: "2026-01-09", issuerOib, ...change };
  expect(await numberOf({ fiscalDraftId: "eposlovanje:a" }, march, [saved])).toBe(number);
});

test("a draft gets the typed number that it was saved under, unless that belongs to another", async () => {
  const typed = (fiscalDraftId: string, number: string) => ({
    ...{ fiscalDraftId, number, issuerOib },
    issueDate: "2026-01-09",
  });
  // The ledger is still empty here, so the typed 2 and 3 are known from the saved files alone.
  const saved = [typed("a", "2/POS1/1"), typed("b", "3/POS1/2")];
  // The draft keeps the sequence 3 of its typed number, but the device comes from the draft
  // itself, which is 1 here and not 2.
  expect(await numberOf({ fiscalDraftId: "b" }, march, saved)).toBe("3/POS1/1");
  expect(await numberOf({}, march, saved)).toBe("4/POS1/1");
  expect(await numberOf({ fiscalDraftId: "a" }, march, saved)).toBe("2/POS1/1");
  // The 2 that "c" was saved under is already reserved for "a" in the ledger. The highest number
  // is 4, so "c" gets 5.
  expect(await numberOf({ fiscalDraftId: "c" }, march, [typed("c", "2/POS1/1")])).toBe("5/POS1/1");
});

test.each<[SavedInvoice, string]>([
  [{ status: "pending" }, "novije sigurnosne kopije"],
  [{ status: "e-invoice-pending" }, "novije sigurnosne kopije"],
  [{ fiscalization: {} }, "već je izdan"],
  [{ eInvoice: {} }, "već je izdan"],
])("an invoice stored with %j never gets a second number", async (state, message) => {
  // The stored invoice is from the year before and the new request has another prefix. It must
  // still be found by its draft, or one invoice would get two numbers.
  const saved = { fiscalDraftId: "a", number: "12/POS1/1", issueDate: "2025-01-09", issuerOib };
  const again = reserved({ fiscalDraftId: "eposlovanje:a" }, march, [{ ...saved, ...state }]);
  await expect(again).rejects.toThrow(message);
});

test.each([
  ["a request", requestFile],
  ["the intermediary's journal", intermediaryJournalIn],
  ["the portal's journal", portalJournalIn],
])("a draft keeps its number and time, and its data once there is %s", async (_name, traceIn) => {
  const draft = { fiscalDraftId: "a", issueDate: "2026-03-05" };
  const { issuedAt } = await reserved(draft);
  await reserved();
  const changed = { ...draft, lines: [line("99")] };
  // The correction comes in the next year, yet the number and the time stay those of the first
  // reservation. The new price of 99 gives 9900 cents, and with 25% VAT 12375.
  const corrected = await reserved(changed, new Date("2027-01-02"));
  expect(corrected).toMatchObject({ number: "1/POS1/1", issuedAt, totalCents: 12375 });
  await expect(reserved({ ...changed, device: "2" })).rejects.toThrow("s drugim podacima");

  // An empty file is enough: that it exists shows that the invoice may have been sent, and from
  // then on the data are fixed.
  writeFileSync(traceIn(folderFor(ledger, "a")), "");
  expect(await reserved(changed)).toEqual(corrected);
  await expect(reserved(draft)).rejects.toThrow("rezerviran broj s drugim podacima");
  const otherWay = reserved({ ...changed, fiscalDraftId: "e-invoice:a" });
  await expect(otherWay).rejects.toThrow("već ima broj 1/POS1/1 za drugi način");
});

/**
 * `spawnSync` returns after the process has ended, so this is the id of a process that is gone.
 */
const endedPid = spawnSync(process.execPath, ["-e", ""]).pid;

// On this computer the process id decides at once, whatever the age. For another computer or a
// lock without an owner the age decides: 9 minutes is too young and 11 is old enough.
test.each([
  ["of a running process", { pid: process.ppid }, 0, false],
  ["of another computer", { pid: endedPid, computer: "drugo" }, 9, false],
  ["without an owner", null, 9, false],
  ["of an ended process", { pid: endedPid }, 0, true],
  ["of another computer", { pid: endedPid, computer: "drugo" }, 11, true],
  ["without an owner", null, 11, true],
])("a lock %s (%j), %i minutes old, is taken over: %s", async (_name, owner, minutes, isStale) => {
  const lock = join(ledger, "numbering.lock");
  const time = new Date(Date.now() - minutes * 60_000);
  mkdirSync(ledger, { recursive: true });
  writeFileSync(lock, owner ? JSON.stringify({ computer: hostname(), time, ...owner }) : "");
  // An empty lock holds no time, so its age can come only from the file.
  utimesSync(lock, time, time);
  const outcome = await numberOf({ fiscalDraftId: "a" }).catch(String);
  expect(outcome).toContain(isStale ? "1/POS1/1" : "Dodjela brojeva je zaključana.");
  // A takeover leaves the draft's folder and no lock. A refusal leaves the lock and no folder.
  expect(readdirSync(ledger)).toEqual([basename(isStale ? folderFor(ledger, "a") : lock)]);
});

test.skipIf(process.platform === "win32")("a reservation's folders are flushed", async () => {
  const folder = folderFor(ledger, "a");
  const flushed: number[] = [];
  const spy = vi.spyOn(fs, "fsyncSync").mockImplementation((descriptor) => {
    // Flushes before the entry's file is in place are left out. A descriptor has no path, so the
    // folders are recognised by their inode numbers.
    if (existsSync(entryFile(folder))) flushed.push(fs.fstatSync(descriptor).ino);
  });
  // Named imports from `node:fs` see the replaced function only after this call, and the restored
  // one only after the second.
  syncBuiltinESMExports();
  await reserved({ fiscalDraftId: "a" });
  spy.mockRestore();
  syncBuiltinESMExports();
  expect(flushed).toEqual([folder, ledger].map((path) => fs.statSync(path).ino));
});

test("3,000 invoices are read once; a file damaged later stops the numbering, a backup doesn't", async () => {
  const entry = await reserved({ fiscalDraftId: "1" });
  mkdirSync(invoices, { recursive: true });
  for (let sequence = 1; sequence <= 3000; sequence++) {
    const folder = folderFor(ledger, `${sequence}`);
    mkdirSync(folder, { recursive: true });
    writeFileSync(entryFile(folder), JSON.stringify({ ...entry, sequence }));
    const invoice = {
      ...entry.source,
      fiscalDraftId: `other-${sequence}`,
      number: `${sequence + 1}/POS1/1`,
    };
    writeFileSync(join(invoices, `${sequence}.json`), JSON.stringify(invoice));
  }
  writeFileSync(join(invoices, "1-sigurnosna-2026.json"), "{");
  const preview = () => nextNumber(ledger, entry, march, savedInvoices(invoices));
  // The ledger ends at 3000, but the stored invoices go up to 3001, so 3002 is free. The broken
  // backup file is passed over because of its name. This first call also fills the cache that the
  // next one is measured by.
  expect(preview()).toBe(3002);
  const parse = vi.spyOn(JSON, "parse");
  expect(preview()).toBe(3002);
  expect(parse).not.toHaveBeenCalled();
  parse.mockRestore();

  writeFileSync(entryFile(folderFor(ledger, "7")), "{");
  expect(preview).toThrow("Produkcijsku fiskalnu evidenciju nije moguće pročitati.");
  // The ledger's entry is still damaged, but the invoices are read first, as an argument of
  // `nextNumber`, so their message appears.
  writeFileSync(join(invoices, "7.json"), "");
  expect(preview).toThrow("Spremljeni račun „7.json” nije moguće pročitati.");
});

test("invoices of one number get files of their own; only the same issuer and year clash", () => {
  const store = (id: string, change = {}) => {
    const invoice = { id, issuerOib, number: "1/POS1/1", issueDate: "2026-01-02", ...change };
    const file = invoiceFile(invoices, invoice);
    if (file) atomic(file, invoice);
    return file && basename(file);
  };
  const nextYear = { issueDate: "2027-01-04" };
  expect(store("a")).toBe("1-POS1-1.json");
  expect(store("b", nextYear)).toBe("1-POS1-1-2027.json");
  // For another issuer the name with the year alone is skipped, and the issuer is added at once.
  expect(store("c", { issuerOib: otherOib })).toBe(`1-POS1-1-2026-${otherOib}.json`);
  expect([store("d"), store("d", nextYear)]).toEqual([null, null]);
  // With the plain name free again, the invoice must still find its own file, or it would end up
  // in two.
  fs.rmSync(join(invoices, "1-POS1-1.json"));
  expect(store("b", nextYear)).toBe("1-POS1-1-2027.json");
});

test("an archive folder stays with its year, also one of an earlier version", () => {
  const claim = (number: string, day: string) => claimArchive(invoices, issuerOib, number, day);
  const plain = claim("1/POS1/1", "2026-12-31");
  expect(dirname(plain)).toBe(join(invoices, "eRačuni"));
  expect(claim("1/POS1/1", "2027-01-04")).toBe(`${plain}-2027`);
  expect(archiveTarget(invoices, issuerOib, "1/POS1/1", "2026-12-31")).toBe(plain);

  const old = archiveTarget(invoices, issuerOib, "2/POS1/1", "2025-05-05");
  // This folder has content but no `godina.json`, so its year is taken from the invoice with the
  // plain file name, here 2025.
  atomic(join(old, "prijenos.json"), {});
  atomic(join(invoices, "2-POS1-1.json"), { issueDate: "2025-05-05" });
  expect(claim("2/POS1/1", "2026-02-02")).toBe(`${old}-2026`);
  expect(claim("2/POS1/1", "2025-05-05")).toBe(old);
});
