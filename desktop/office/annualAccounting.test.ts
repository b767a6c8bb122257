/*
 * Checks the stored accounting record and the export of the annual forms against real files, with
 * a fake shell in place of dialogs, printing and the mail program. The export tests send their
 * request through the channel's `read` first, so its refusals are covered together with the export
 * itself. Each test gets a new shell, and the storage folders are derived from it.
 */
import { existsSync, readdirSync, readFileSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import PostalMime from "postal-mime";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { exportAnnualAccounting } from "../channels/annualAccounting";
import { storageRoot } from "../documentFolders";
import { createFakeShell, type FakeShell } from "../platform/fakeShell";
import { readState, writeState } from "./accountingState";
import { exportAnnualForms } from "./exportAnnualForms";

let shell: FakeShell;
let yearFolder: string;

beforeEach(() => {
  shell = createFakeShell();
  yearFolder = join(storageRoot(shell.folders), "Računovodstvo", "12345678903", "2026");
});

afterEach(() => shell.close());

test("each save keeps the state before it; a damaged state is neither loaded nor saved", () => {
  const file = join(storageRoot(shell.folders), ".accounting.json");
  const empty = readState(file);
  writeState(file, empty);
  // The first save has no earlier state to keep, so a backup appears only with the second one.
  expect(existsSync(`${file}.bak`)).toBe(false);
  writeState(file, { ...empty, receipts: [1] });
  expect([readState(`${file}.bak`).receipts, readState(file).receipts]).toEqual([[], [1]]);

  // Ten million letters of two bytes make exactly 20,000,000 bytes; the JSON around them tips the
  // text over the limit.
  expect(() => writeState(file, { ...empty, receipts: ["č".repeat(1e7)] })).toThrow("prevelika");
  // Each change breaks one condition of the guard, and both directions must refuse it. `offered:
  // undefined` disappears in `JSON.stringify`, so the file on disk lacks that key altogether.
  for (const change of [{ version: 2 }, { receipts: {} }, { offered: undefined }]) {
    expect(() => writeState(file, { ...empty, ...change })).toThrow("Neispravna evidencija");
    writeFileSync(file, JSON.stringify({ ...empty, ...change }));
    expect(() => readState(file)).toThrow("Sačuvaj datoteku");
  }
  writeFileSync(file, "{");
  expect(() => readState(file)).toThrow("Sačuvaj datoteku");
});

const request = {
  year: 2026,
  oib: "12345678903",
  html: { kpr: `<head></head>${"KPR ".repeat(99)}`, posd: "PO-SD" },
  mode: "email",
  email: "ured@example.com",
};

/**
 * Being async, this turns an error thrown by `read` into a rejected promise, so refusals by the
 * channel and by the export are awaited alike.
 */
const exportForms = async (change = {}) =>
  exportAnnualForms(shell, exportAnnualAccounting.read({ ...request, ...change }));

test.each([
  [{ year: 2024 }, "zahtjev"],
  [{ year: 9999 }, "zahtjev"],
  [{ oib: "../../.." }, "zahtjev"],
  [{ mode: "print" }, "zahtjev"],
  [{ html: { kpr: "" } }, "sadržaj"],
])("refuses %o", (change, message) => expect(exportForms(change)).rejects.toThrow(message));

test("the forms go to the chosen folder, under a content policy, and replaced ones are kept", async () => {
  // No answer is queued yet, which the fake shell treats as a closed dialog.
  expect(await exportForms({ mode: "download" })).toEqual({ canceled: true });
  const folder = join(shell.folders.downloads, "porezna");
  shell.answers.push(folder, folder);
  await exportForms({ mode: "download", year: 2025 });
  // The second export of the same year replaces the first one's files. Its forms are empty, so the
  // policy found in the backup below must come from the first.
  const second = await exportForms({ mode: "download", year: 2025, html: { kpr: "", posd: "" } });
  const files = ["KPR-2025.pdf", "PO-SD-2025.pdf"].map((name) => join(folder, name));
  expect(second).toEqual({ files, emailPrepared: false });
  expect(readFileSync(`${files[0]}.bak`, "utf8")).toMatch(/^<head><meta [^>]*default-src 'none'/);
});

test("a mail parser finds both forms in the opened message", async () => {
  const open = vi.spyOn(shell, "openExternally");
  await exportForms();
  const message = readFileSync(open.mock.calls[0][0], "utf8");
  const { to, text, attachments } = await PostalMime.parse(message);
  expect(to).toMatchObject([{ address: request.email }]);
  expect(text).toContain("Obrasci nisu predani Poreznoj upravi.");
  expect(
    attachments.map(({ filename, content }) => [filename, Buffer.from(content as ArrayBuffer)]),
  ).toEqual(
    ["KPR-2026.pdf", "PO-SD-2026.pdf"].map((name) => [name, readFileSync(join(yearFolder, name))]),
  );
  // Encoded lines may hold 76 characters. The long KPR text, 99 times four characters, would
  // exceed that if the attachment were not wrapped.
  expect(message).not.toMatch(/^\S{77}/m);
});

test("a failed mail leaves the forms", async () => {
  // The second address carries a line break, which would begin a mail header of its own.
  for (const email of ["ured@example", "a@b.hr\r\nBcc: c"]) {
    await expect(exportForms({ email })).rejects.toThrow("Upiši ispravnu e-mail adresu.");
  }
  // The address is refused after printing but before the message is written, hence two PDFs and no
  // `.eml`. The second attempt replaces the first one's PDFs, so backups are filtered out.
  expect(readdirSync(yearFolder).filter((name) => !name.endsWith(".bak"))).toEqual([
    "KPR-2026.pdf",
    "PO-SD-2026.pdf",
  ]);
  vi.spyOn(shell, "openExternally").mockRejectedValue(new Error("nema ga"));
  await expect(exportForms()).rejects.toThrow("mail program nije otvoren: nema ga");
});
