/*
 * Sends requests to the desktop channels as the main page would, through `answerRequest`, and
 * checks the replies together with the files left on disk. Each test gets its own fake shell, host
 * and sender; `ask` combines them into a request, and `save` shortens the one that stores a
 * document. Answers to dialogs are queued in `shell.answers` before a request, and the questions
 * that were asked are read from `shell.questions` after it. Requests within a test build on the
 * files of earlier ones, so their order matters.
 */
import {
  existsSync,
  mkdirSync,
  readdirSync,
  readFileSync,
  rmdirSync,
  rmSync,
  writeFileSync,
} from "node:fs";
import { basename, dirname, join } from "node:path";
import { afterEach, beforeEach, expect, test } from "vitest";
import { answerRequest } from "./answerRequest";
import type { Host } from "./channel";
import { channels } from "./channels";
import { documentFolders } from "./documentFolders";
import { savedInvoices } from "./fiscal/ledger/savedInvoices";
import { createFakeShell, type FakeShell } from "./platform/fakeShell";
import type { Sender } from "./platform/shell";

/**
 * Serves as the allowed origin and as the sender's address, so an unchanged `sender` passes.
 * `answerRequest` compares scheme, host and port, not the path.
 */
const origin = "http://127.0.0.1:34861";
let shell: FakeShell;
let host: Host;
let sender: Sender;
let root: string;

beforeEach(async () => {
  shell = createFakeShell();
  const options = { url: `${origin}/window.html`, title: "", width: 1, height: 1 };
  const window = await shell.openWindow(options);
  host = {
    shell,
    mainWindow: window,
    pageUrl: origin,
    configuration: () => ({}),
    workspaceActive: false,
  };
  // Holds the same `window` object as the host, because `answerRequest` compares the two by
  // identity; an equal copy would be refused.
  sender = { window, url: origin, mainFrame: true };
  // Only the path is worked out here and no folder is made. Tests rely on that when they put an
  // older tree, or a plain file, in place before the first request.
  root = join(shell.folders.documents, "Veltrano");
});

afterEach(() => shell.close());

type Member = keyof typeof channels;

/**
 * An event has no `name`, so its event text is sent instead; `answerRequest` leaves events out of
 * its table and would refuse that as an unknown request.
 */
async function ask(member: Member, ...args: unknown[]) {
  const entry = channels[member];
  return answerRequest("event" in entry ? entry.event : entry.name, args, sender, host, origin);
}

/**
 * `fileName` and `data` are `unknown` so that tests can also send what a well-behaved page
 * wouldn't, such as a missing name. `more` adds optional fields like `backup`.
 */
const save = (category: string, fileName: unknown, data: unknown, more = {}) =>
  ask("saveFile", { category, fileName, data, ...more });

/** The files of a folder, a backup's time replaced by "…". */
const filesIn = (folder: string) =>
  readdirSync(folder)
    .map((name) => name.replace(/\d{4}-\d\d-\d\dT\d\d-\d\d-\d\d-\d{3}Z/, "…"))
    .sort();

test("every channel refuses every page but the main window's", async () => {
  const window = await shell.openWindow({ url: "", title: "", width: 1, height: 1 });
  for (const [member, entry] of Object.entries(channels)) {
    if ("event" in entry) continue;
    const refusal = entry.refusal ?? "Nedopušten izvor zahtjeva.";
    // Each variant spoils one property and keeps the others right, so each of the three conditions
    // is proved by itself: the window, the main frame and the origin.
    for (const wrong of [{ window }, { mainFrame: false }, { url: "https://example.com" }]) {
      // The empty argument list is no obstacle, since the sender is checked before `read` sees the
      // arguments.
      const answer = answerRequest(entry.name, [], { ...sender, ...wrong }, host, origin);
      await expect(answer, member).rejects.toThrow(refusal);
    }
  }
  // The document root is still absent, so none of the refused requests got as far as writing
  // there.
  expect(existsSync(root)).toBe(false);
});

test("documents: where a file goes, and what is refused", async () => {
  // Only the part after the last slash or backslash counts, so a name can't lead out of its
  // folder. An empty or missing name falls back to "dokument".
  for (const [fileName, saved] of [
    ["../../x.json", "x.json"],
    ["C:\\Tajno\\y.json", "y.json"],
    ["", "dokument"],
    [undefined, "dokument"],
  ] as const) {
    expect(await save("orders", fileName, "č")).toBe(join(root, "Narudžbenice", saved));
    expect(readFileSync(join(root, "Narudžbenice", saved), "utf8")).toBe("č");
  }
  // After the folders are cut off, "a/.." leaves "..", which names a folder and must be refused
  // like the two plain cases.
  for (const name of [".", "..", "a/.."]) {
    await expect(save("orders", name, "")).rejects.toThrow("Neispravan naziv dokumenta.");
  }
  // "drawings" is simply unknown, but "constructor" is a property that ordinary objects inherit. A
  // lookup that didn't tell inherited names from its own would take it for a category.
  for (const category of ["drawings", "constructor"]) {
    await expect(save(category, "a", "")).rejects.toThrow("Nepoznata mapa dokumenta.");
  }
});

test("a replaced project leaves a copy, with the time before its extension", async () => {
  for (const name of ["Kuhinja.vt", "Kuhinja"]) {
    await save("projects", name, "staro");
    await save("projects", name, "novo", { backup: true });
  }
  const folder = join(root, documentFolders.projects);
  // The order follows character codes: "-" comes before ".", so both copies stand ahead of
  // "Kuhinja.vt".
  expect(filesIn(folder)).toEqual([
    "Kuhinja",
    "Kuhinja-sigurnosna-…",
    "Kuhinja-sigurnosna-….vt",
    "Kuhinja.vt",
  ]);
  for (const name of readdirSync(folder)) {
    const content = name.includes("-sigurnosna-") ? "staro" : "novo";
    expect(readFileSync(join(folder, name), "utf8")).toBe(content);
  }
});

const offerTaken = /broj ponude već postoji/;
const invoiceTaken = /broj računa već postoji/;
// Each row gives the stored document, the one saved over it, and the refusal, where `null` means
// that the file is replaced. Another id never takes over the number of an offer or invoice. An
// invoice also resists its own id once it carries `fiscalization` with a `jir`, an `eInvoice`,
// even an empty one, or a pending status. Orders aren't compared at all.
for (const [category, stored, next, refusal] of [
  ["offers", { id: 1 }, { id: 1 }, null],
  ["offers", { id: 1 }, { id: 2 }, offerTaken],
  ["invoices", { id: 1 }, { id: 1 }, null],
  ["invoices", { id: 1 }, { id: 2 }, invoiceTaken],
  ["invoices", { id: 1, fiscalization: { jir: "a" } }, { id: 1 }, invoiceTaken],
  ["invoices", { id: 1, eInvoice: {} }, { id: 1 }, invoiceTaken],
  ["invoices", { id: 1, status: "pending" }, { id: 1 }, invoiceTaken],
  ["invoices", { id: 1, status: "e-invoice-pending" }, { id: 1 }, invoiceTaken],
  ["orders", { id: 1 }, { id: 2 }, null],
] as const) {
  const outcome = refusal ? "is kept" : "gives way";
  test(`${category}: ${JSON.stringify(stored)} ${outcome} for ${JSON.stringify(next)}`, async () => {
    const path = await save(category, "1.json", JSON.stringify(stored));
    // Not awaited yet, so that the next line can expect either a rejection or success from the
    // same request.
    const saved = save(category, "1.json", JSON.stringify(next));
    if (refusal) await expect(saved).rejects.toThrow(refusal);
    else await saved;
    const content = JSON.parse(readFileSync(path as string, "utf8"));
    expect(content).toEqual(refusal ? stored : next);
  });
}

test("the offer list skips copies, unfinished and damaged files", async () => {
  const offer = { id: "a", number: "P-1" };
  // The copy, the unfinished file and "x.JSON" all get this same valid text, so one that wasn't
  // skipped because of its name would show up as a second offer.
  const text = JSON.stringify(offer);
  await save("offers", "P-1.json", text);
  await save("offers", "P-1-sigurnosna-2026-05-03T08-00-00-000Z.json", text);
  await save("offers", "x.json.tmp", text);
  await save("offers", "x.JSON", text);
  await save("offers", "no-number.json", '{"id":"b"}');
  await save("offers", "damaged.json", "{");
  expect(await ask("loadOffers")).toEqual([offer]);
});

for (const [earlier, staysLoaded] of [
  [{}, false],
  [{ status: "pending" }, true],
  [{ id: "b" }, true],
] as const) {
  test(`after a change of number, the file of ${JSON.stringify(earlier)} stays loaded: ${staysLoaded}`, async () => {
    // `earlier` is spread last and can override the id: `{ id: "b" }` makes R-1 the invoice of
    // another document, which R-2 must not push aside. A pending invoice stays for the same id
    // too.
    await save("invoices", "R-1.json", JSON.stringify({ id: "a", number: "R-1", ...earlier }));
    const data = JSON.stringify({ id: "a", number: "R-2" });
    await ask("saveFile", {
      category: "invoices",
      fileName: "R-2.json",
      data,
      replaces: "R-1.json",
    });
    // Giving way means being renamed to a "-sigurnosna-" copy, not deleted, so the old text
    // survives outside the list.
    expect(filesIn(join(root, "Računi"))).toEqual([
      staysLoaded ? "R-1.json" : expect.stringMatching(/^R-1-sigurnosna-/),
      "R-2.json",
    ]);
  });
}

test("files that the page knows are loaded again only after a change", async () => {
  await save("offers", "P-1.json", '{"id":"a","number":"P-1"}');
  // Passing an object, even an empty one, makes every offer carry `sourceFile` with its version;
  // the call without an argument in the offer test returns the bare records.
  const [{ sourceFile }] = (await ask("loadOffers", {})) as { sourceFile: { version: string } }[];
  const known = { "P-1.json": sourceFile.version };
  expect(await ask("loadOffers", known)).toEqual([]);
  await save("offers", "P-1.json", '{"id":"a","number":"P-1","note":"x"}');
  // `known` still holds the version from before the second save, so the file counts as changed and
  // is sent again.
  expect(await ask("loadOffers", known)).toMatchObject([{ note: "x" }]);
});

test("the earlier document tree is copied once, and a copy that broke off is made anew", async () => {
  const legacy = join(shell.folders.documents, "Ombrel namještaj", "Projekti");
  mkdirSync(legacy, { recursive: true });
  writeFileSync(join(legacy, "a.vt"), "a");
  mkdirSync(`${root}.tmp/Projekti`, { recursive: true }); // a start that was stopped halfway
  await ask("loadOffers");
  expect(readFileSync(join(root, "Projekti", "a.vt"), "utf8")).toBe("a");
  expect(filesIn(root)).toEqual(Object.values(documentFolders).sort());
  expect(filesIn(legacy)).toEqual(["a.vt"]);

  // The old tree has been copied by now. A file added to it later must stay out, or a second copy
  // could bring old documents back.
  writeFileSync(join(legacy, "b.vt"), "b");
  await ask("loadOffers");
  expect(existsSync(join(root, "Projekti", "b.vt"))).toBe(false);
});

test("a failed copy of the earlier tree is finished later, and no invoice is numbered before", async () => {
  const earlier = join(shell.folders.documents, "Ombrel namještaj");
  const place = (path: string, text: string) => {
    mkdirSync(dirname(path), { recursive: true });
    writeFileSync(path, text);
  };
  const textOf = (...path: string[]) => readFileSync(join(root, ...path), "utf8");
  const business = { name: "Stolarija" };
  place(join(earlier, ".veltrano-settings.json"), JSON.stringify({ business }));
  for (const name of ["a.vt", "b.vt"]) place(join(earlier, "Projekti", name), "earlier");
  for (const name of ["1.json", "2.json"]) place(join(earlier, "Računi", name), "{}");
  // The start that failed has left its folder, and everything since was written into a new root.
  mkdirSync(`${root}.tmp`);
  // Saving settings creates the new root before anything was copied from the earlier tree. The
  // empty business name matters at the end, where the earlier business takes its place.
  await ask("saveProgramSettings", { business: { name: "", paymentMethod: "T" }, savedAt: 5 });
  place(join(root, "Projekti", "a.vt"), "new");
  // Folders with these names stand in the way of the temporary files, so the copy of the two
  // invoices fails while the projects get through.
  const obstacles = ["1.json.tmp", "2.json.tmp"].map((name) => join(root, "Računi", name));
  for (const obstacle of obstacles) mkdirSync(obstacle, { recursive: true });

  await ask("loadOffers");
  // What the new root already holds wins over the earlier tree: "a.vt" keeps its new text, and
  // only the absent "b.vt" is brought over.
  expect([textOf("Projekti", "a.vt"), textOf("Projekti", "b.vt")]).toEqual(["new", "earlier"]);
  // While an earlier invoice is still uncopied, the list can't be complete, and a number drawn
  // from it could be given twice. The call therefore throws and names the file that is stuck.
  expect(() => savedInvoices(join(root, "Računi"))).toThrow(join(earlier, "Računi", "1.json"));
  rmSync(join(root, "Projekti", "b.vt"));
  rmdirSync(obstacles[0]);
  rmSync(join(earlier, "Računi", "2.json")); // as the message advises
  // No request runs in between, so this call itself finishes the copy: 1.json can now be written,
  // and 2.json no longer exists at its source, which leaves one invoice.
  expect(savedInvoices(join(root, "Računi"))).toHaveLength(1);
  expect(filesIn(join(root, "Projekti"))).toEqual(["a.vt"]); // what was deleted since stays so
  // The business comes whole from the earlier settings, without the `paymentMethod` saved since,
  // while `savedAt` keeps the newer value 5.
  expect(await ask("loadProgramSettings")).toEqual({ business, savedAt: 5 });
  expect(existsSync(`${root}.tmp`)).toBe(false);
});

for (const [suggested, proposed] of [
  ["Kuhinja.vt", "Kuhinja.vt"],
  ["Kuhinja.VT", "Kuhinja.VT"],
  ["Kuhinja.ombrel", "Kuhinja.vt"],
  ["Kuhinja.json", "Kuhinja.json.vt"],
  ["", "Novi-projekt.vt"],
] as const) {
  test(`"${suggested}" is proposed as ${proposed}`, async () => {
    // No answer is queued, so the dialog ends without a path and the reply is `null`; the question
    // with its proposed name is recorded all the same.
    expect(await ask("chooseProjectSavePath", { suggestedName: suggested })).toBe(null);
    expect(shell.questions).toMatchObject([{ startAt: join(root, "Projekti", proposed) }]);
  });
}

test("the project dialogs open in another folder when their own can't be made", async () => {
  mkdirSync(shell.folders.documents);
  // A plain file under the name of the root keeps the folder from being made. The dialogs then
  // start in the documents folder, which had to be created first because the fake shell only names
  // it.
  writeFileSync(root, "a file in the folder's place");
  await ask("chooseProjectSavePath", { suggestedName: "Kuhinja.vt" });
  await ask("openProjectFile");
  expect(shell.questions).toMatchObject([
    { startAt: join(shell.folders.documents, "Kuhinja.vt") },
    { startAt: shell.folders.documents },
  ]);
});

test("a project path gets its extension, and an existing file is asked about", async () => {
  const path = join(shell.folders.documents, "Kuhinja");
  const chosen = { filePath: `${path}.vt`, projectName: "Kuhinja" };
  shell.answers = [path];
  expect(await ask("chooseProjectSavePath", {})).toEqual(chosen);

  await ask("saveProjectPath", { filePath: `${path}.vt`, data: "staro" });
  // Button 0 replaces; button 1 and a dialog closed without an answer both leave the file alone.
  // The path is queued first because the dialog for the name comes before the question.
  for (const [button, answer] of [
    [0, chosen],
    [1, null],
    [undefined, null],
  ] as const) {
    shell.answers = [path, button];
    expect(await ask("chooseProjectSavePath", {})).toEqual(answer);
  }
  shell.answers = [`${path}.vt`]; // the dialog itself has asked about this one
  expect(await ask("chooseProjectSavePath", {})).toEqual(chosen);
});

test("a project is saved over a copy of the old file, and read without its byte-order mark", async () => {
  const filePath = join(shell.folders.documents, "novo", "Kuhinja.VT");
  await ask("saveProjectPath", { filePath, data: "staro" });
  await ask("saveProjectPath", { filePath, data: "\uFEFFnovo" });
  // The copy is made without a `backup` flag, unlike in `saveFile`. Its extension is written in
  // small letters, while the project keeps the ".VT" that was chosen.
  expect(filesIn(dirname(filePath))).toEqual(["Kuhinja-sigurnosna-….vt", "Kuhinja.VT"]);
  shell.answers = [filePath];
  expect(await ask("openProjectFile")).toEqual({ filePath, data: "novo" });

  const wrong = { filePath: join(shell.folders.documents, "a.json"), data: "" };
  await expect(ask("saveProjectPath", wrong)).rejects.toThrow("Projekt mora imati nastavak .vt.");
  expect(existsSync(wrong.filePath)).toBe(false);
});

test("a saw file gets a name that saws read, its extension, and a question before it replaces", async () => {
  const folder = shell.folders.documents;
  mkdirSync(folder, { recursive: true });
  const request = { fileName: "Kuća 1.saw", data: "1", mode: "program" };
  // An extension other than ".saw" is kept and added to, so "plan.txt" becomes "plan.txt.saw";
  // "plan.SAW" already fits, as case doesn't count.
  for (const [chosen, saved] of [
    ["plan.txt", "plan.txt.saw"],
    ["plan.SAW", "plan.SAW"],
  ] as const) {
    shell.answers = [join(folder, chosen)];
    expect(basename(String(await ask("saveSawProbe", request)))).toBe(saved);
  }
  expect(shell.questions[0]).toMatchObject({
    title: "Spremi HOMAG SAW za simulaciju",
    startAt: join(folder, "Ku_a_1.saw"),
  });
  shell.answers = [join(folder, "plan.txt"), 1];
  expect(await ask("saveSawProbe", { ...request, data: "2" })).toBe(null);
  expect(readFileSync(join(folder, "plan.txt.saw"), "utf8")).toBe("1");
});

test("settings lie in two files, and a damaged one leaves the other", async () => {
  const first = join(shell.folders.program, "veltrano-settings.json");
  const second = join(root, ".veltrano-settings.json");
  expect(await ask("loadProgramSettings")).toBe(null);
  await ask("saveProgramSettings", { business: { oib: "1" } });
  expect(readFileSync(first, "utf8")).toBe(readFileSync(second, "utf8"));
  // "{" can't be parsed, while "null" and "7" are valid JSON but no settings object; in all three
  // cases the second file has to answer.
  for (const damaged of ["{", "null", "7"]) {
    writeFileSync(first, damaged);
    expect(await ask("loadProgramSettings")).toEqual({ business: { oib: "1" } });
  }
  await ask("saveProgramSettings", null);
  expect(await ask("loadProgramSettings")).toEqual({});
});

const named = (name: string, savedAt?: number) => ({ business: { name }, savedAt });
// The later `savedAt` wins, and settings without a time lose to those with one. If neither has a
// time, the program's own count. A business without a name loses to a named one, even with the
// later time.
for (const [own, shared, name] of [
  [named("A", 5), named("B", 6), "B"], // from a backup of another computer
  [named("A", 6), named("B", 5), "A"],
  [named("A"), named("B", 5), "B"],
  [named("A"), named("B"), "A"],
  [named("", 6), named("B"), "B"], // the first start on a new computer, before the backup was restored
] as const) {
  test(`of settings ${JSON.stringify([own, shared])} those of ${name} count`, async () => {
    // The request writes the same settings to both files, so the shared one is overwritten
    // afterwards to make the two differ.
    await ask("saveProgramSettings", own);
    writeFileSync(join(root, ".veltrano-settings.json"), JSON.stringify(shared));
    expect(await ask("loadProgramSettings")).toMatchObject({ business: { name } });
  });
}

test("the question before leaving names the project, and any other outcome stays", async () => {
  // Three answers for four questions: the last finds none queued and must come out as "cancel", so
  // an unanswered dialog never discards the project.
  shell.answers = [0, 1, 2];
  const outcomes = [];
  for (const name of ["Kuhinja", "", undefined, ""]) {
    outcomes.push(await ask("confirmProjectExit", name));
  }
  expect(outcomes).toEqual(["save", "discard", "cancel", "cancel"]);
  expect(shell.questions).toMatchObject([
    { message: "Spremiti projekt „Kuhinja” prije izlaska?" },
    { message: "Spremiti projekt „Novi projekt” prije izlaska?" },
    {},
    {},
  ]);
});

test("the workspace flag is a boolean that outlives the page", async () => {
  expect(await ask("setWorkspaceActive", 1)).toBe(true);
  expect(await ask("shouldResumeWorkspace")).toBe(true);
  expect(await ask("setWorkspaceActive", "")).toBe(false);
});

const databaseFile = () => join(shell.folders.appData, "Veltrano", "Baza", "dobavljaci.json");

test("the supplier database keeps known fields as texts and every row in its place", async () => {
  // Shows each rule for a field: the number 12.5 becomes the text "12.5", the `null` is left out,
  // and `id`, which isn't a known column, is dropped. The "x" that follows turns into an empty
  // row, so later rows keep their index.
  const row = { Šifra: "W960", "Cijena EUR": 12.5, "Debljina mm": null, id: 3 };
  await ask("syncLibraryDatabase", {
    "iverali::Elgrad": [row, "x", { Naziv: "a".repeat(25_000) }],
  });
  expect(JSON.parse(readFileSync(databaseFile(), "utf8"))).toEqual({
    "iverali::Elgrad": [{ Šifra: "W960", "Cijena EUR": "12.5" }, {}, { Naziv: "a".repeat(20_000) }],
  });
});

test("one bad group refuses the whole supplier database and keeps the file", async () => {
  await ask("syncLibraryDatabase", { "okovi::Blum": [{ Šifra: "1" }] });
  const before = readFileSync(databaseFile(), "utf8");
  const group = "Neispravna skupina baze.";
  // The last row reaches the limit on total size alone: 1,100 rows are below the refused 20,001,
  // and 10,000 letters are below the 20,000 at which a text is cut, but together they make 11
  // million letters of two bytes each in UTF-8.
  for (const [database, message] of [
    [undefined, "Neispravna baza."],
    [[], "Neispravna baza."],
    [{ "ploce::Elgrad": [] }, group],
    [{ "okovi::": [] }, group],
    [{ [`okovi::${"a".repeat(81)}`]: [] }, group],
    [{ "okovi::a\tb": [] }, group],
    [{ "okovi::Blum": {} }, group],
    [{ "okovi::Blum": Array(20_001).fill({}) }, group],
    [{ "okovi::Blum": Array(1100).fill({ Naziv: "č".repeat(10_000) }) }, "Baza je prevelika."],
  ] as const) {
    await expect(ask("syncLibraryDatabase", database)).rejects.toThrow(message);
  }
  expect(readFileSync(databaseFile(), "utf8")).toBe(before);
});

test("a supplier database with fewer rows leaves the richer one beside it", async () => {
  const copy = join(dirname(databaseFile()), "dobavljaci-sigurnosna.json");
  const rows = (count: number) => ({ "okovi::Blum": Array(count).fill({ Šifra: "1" }) });
  await ask("syncLibraryDatabase", rows(2));
  // Growing from two rows to three replaces the file without a copy. Only the drop from three to
  // one sets the earlier state aside, so the copy must hold three rows.
  await ask("syncLibraryDatabase", rows(3));
  expect(existsSync(copy)).toBe(false);
  await ask("syncLibraryDatabase", rows(1));
  expect(JSON.parse(readFileSync(copy, "utf8"))).toEqual(rows(3));
});
