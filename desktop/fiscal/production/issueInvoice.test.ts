/*
 * Lets a host be killed again and again while it issues or corrects invoices, then checks that the
 * records left behind agree. The three records compared are the ledger's entries, the stored
 * invoice files and what the fake services accepted. Reading starts after the killed rounds are
 * over, so both tests judge the final state and not a moment in between. The first test deals with
 * the tax authority alone, the second also with an intermediary for e-invoices.
 */
import { readFileSync } from "node:fs";
import { join } from "node:path";
import { expect, onTestFinished, test } from "vitest";
import { apiKey, startIntermediary } from "../../../tests/einvoice/startIntermediary";
import { runKilledHost } from "../../../tests/fiscal/runKilledHost";
import { startTaxAuthority } from "../../../tests/fiscal/startTaxAuthority";
import { mishaps } from "../../../tests/fiscal/taxService";
import { readUbl } from "../../einvoice/readUbl";
import { createFakeShell } from "../../platform/fakeShell";
import { draftFolders, ledgerDirectory, readEntry } from "../ledger/ledgerFiles";
import { invoicesFolder } from "../ledger/savedInvoices";

const hostScript = new URL("../../../tests/fiscal/issuingHost.ts", import.meta.url);

test("a host that is killed at random moments loses no number and uses none twice", async () => {
  const tax = await startTaxAuthority();
  const { folders, close } = createFakeShell();
  onTestFinished(tax.close);
  onTestFinished(close);
  const { service, p12File } = tax.production;
  tax.configuration.fiscal.idleSeconds = 1;

  await runKilledHost(
    hostScript,
    { configuration: tax.configuration, folders, p12File },
    {
      kills: 12,
      // The mishaps are taken in turn and start over at the end of the list: with ten of them,
      // round 12 would queue the one at index 2.
      beforeStart: (round) => service.next.push(mishaps[round % mishaps.length]),
    },
  );

  // A folder without a readable entry gives an empty list here and so drops out.
  const entries = draftFolders(ledgerDirectory(folders)).flatMap((at) => readEntry(at) ?? []);
  const sequences = entries.map(({ sequence }) => sequence).sort((a, b) => a - b);
  // Comparing with 1, 2, 3 and so on finds both errors at once: 1, 2, 4 would be a lost number and
  // 1, 2, 2 a number used twice.
  expect(sequences).toEqual(entries.map((_entry, place) => place + 1));
  expect(new Set(service.accepted.map(({ number }) => number)).size).toBe(entries.length);
  for (const { number, sequence, documentId } of entries) {
    const file = join(invoicesFolder(folders), `${sequence}-POS1-1.json`);
    const { id, status, fiscalization } = JSON.parse(readFileSync(file, "utf8"));
    expect({ id, status }).toEqual({ id: documentId, status: "issued" });
    const attempts = service.accepted.filter((accepted) => accepted.number === number);
    // Equal sets mean that the number was accepted at least once and under no code but the stored
    // one.
    expect(new Set(attempts.map(({ zki }) => zki))).toEqual(new Set([fiscalization.zki]));
    // An invoice accepted several times can have several confirmations; the stored one has to be
    // among them.
    expect(attempts.map(({ jir }) => jir)).toContain(fiscalization.jir);
    expect(attempts.slice(1).every(({ isRepeat }) => isRepeat)).toBe(true);
  }
}, 600_000);

test("one that is killed while it corrects unsent invoices loses no number either", async () => {
  const tax = await startTaxAuthority();
  const intermediary = await startIntermediary();
  const { folders, close } = createFakeShell();
  onTestFinished(tax.close);
  onTestFinished(close);
  const { service, p12File } = tax.production;
  const { configuration } = tax;
  const refusal = { status: 400, body: { error: "Kupac nije registriran" } };

  await runKilledHost(
    new URL("../../../tests/fiscal/correctingHost.ts", import.meta.url),
    { configuration, folders, p12File, key: apiKey, intermediary: intermediary.host },
    {
      kills: 8,
      // Assigning the queue, and not adding to it, drops what a killed round left unused.
      beforeStart: () => (intermediary.next.send = [null, refusal]),
    },
  );

  const entries = draftFolders(ledgerDirectory(folders)).flatMap((at) => readEntry(at) ?? []);
  const numbers = entries.map(({ sequence }) => `${sequence}/POS1/1`).sort();
  expect(numbers).toEqual(entries.map((_entry, place) => `${place + 1}/POS1/1`).sort());
  // A repeat with the same code collapses into one text, while a number accepted under two codes
  // stays twice and fails the comparison below.
  const receipts = new Set(service.accepted.map(({ number, zki }) => `${number} ${zki}`));
  const sent = [...receipts].map((receipt) => receipt.split(" ")[0]);
  // Both services draw on one sequence, so their numbers are joined before the comparison; a
  // number sent to both would show up twice.
  sent.push(...intermediary.documents.map((xml) => readUbl(Buffer.from(xml)).number));
  expect(sent.sort()).toEqual(numbers);
  for (const { sequence, documentId } of entries) {
    const file = join(invoicesFolder(folders), `${sequence}-POS1-1.json`);
    const { id, status, customerName } = JSON.parse(readFileSync(file, "utf8"));
    expect({ id, status }).toEqual({ id: documentId, status: "issued" });
    expect(customerName).toMatch(/ 2$/);
  }
}, 600_000);
