/*
 * Checks the library of imported elements against an in-memory IndexedDB: which saves update an
 * entry, how large models are kept, and what a failed write does. Each test gets its own database,
 * while opening the library again within a test acts as a page restart.
 */
import "fake-indexeddb/auto";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { sampleElement } from "../../../tests/samples/sampleElement";
import { customAssemblyFromFile } from "../../elements/families/custom/customAssemblyFromFile";

/** The library of a fresh page, over what is stored. */
async function openLibrary() {
  // Without the reset, the import would return the modules already loaded, with their state in
  // memory, and nothing would have to come from the database.
  vi.resetModules();
  const { pageStore, openPageStore } = await import("../../shell/view/pageStore");
  await openPageStore(() => {});
  return { ...(await import("./customElementLibrary")), pageStore };
}

const imported = (change: object = {}) => ({
  ...customAssemblyFromFile({ ...sampleElement(), ...change }),
  id: "item",
});

beforeEach(() => {
  // A new factory holds no databases, so entries saved by one test can't reach the next.
  vi.stubGlobal("indexedDB", new IDBFactory());
});
afterEach(() => {
  vi.restoreAllMocks();
});

// With the id "pult" all three saves meet in one entry, which ends with the last name. Without an
// id only equal elements meet: the third file equals the first, so two entries remain.
test.each([
  ["pult", ["Pult"]],
  ["", ["Pult", "Stol"]],
])("files with the id '%s' leave the entries %j", async (id, names) => {
  const library = await openLibrary();
  for (const name of ["Pult", "Stol", "Pult"]) {
    await library.saveCustomElement(imported({ id, name }));
  }
  expect(library.customPaletteEntries().map(({ name }) => name)).toEqual(names);
});

test("an entry holds its model by reference, and has it again after a restart", async () => {
  const item = imported();
  const model = "m".repeat(100_000);
  item.piecewright = { ...item.piecewright, assets: { handle: model } };
  await (await openLibrary()).saveCustomElement(item);

  const library = await openLibrary();
  // The stored list is shorter than the 100,000 characters of the model, so the model can't be
  // inside it.
  expect(library.pageStore.get("ombrel-custom-elements")!.length).toBeLessThan(model.length);
  const entry = await library.loadCustomElement(library.customPaletteEntries()[0].kind);
  expect(entry?.item).toHaveProperty("piecewright.assets.handle", model);
});

test("saving fails when the store refuses the write", async () => {
  const library = await openLibrary();
  vi.spyOn(console, "error").mockImplementation(() => {});
  vi.spyOn(IDBObjectStore.prototype, "put").mockImplementation(() => {
    throw new DOMException("The disk is full.", "QuotaExceededError");
  });
  await expect(library.saveCustomElement(imported())).rejects.toThrow(
    "Provjeri slobodan prostor na disku.",
  );
});
