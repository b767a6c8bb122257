/*
 * Tests the settings store through simulated page starts, each with its own stored texts and host.
 * `startPage` loads fresh modules, fills the page's store and runs `loadSettings`; the tests then
 * change records and check what reaches the store, the host and the hints.
 */
import { beforeEach, expect, test, vi } from "vitest";

const hints: string[] = [];

/** A page that starts over these stored texts. */
async function startPage(stored: Record<string, unknown>, host: object = {}) {
  // The store keeps its records in module variables, so only a fresh import behaves like a new
  // page.
  vi.resetModules();
  const { pageStore } = await import("./pageStore");
  // Must precede `loadSettings`, which reads these texts at once.
  for (const [key, value] of Object.entries(stored)) pageStore.set(key, JSON.stringify(value));
  const store = await import("./settingsStore");
  const merged = vi.fn();
  store.loadSettings(host, (text) => hints.push(text), merged);
  return { ...store, pageStore, merged };
}

beforeEach(() => {
  hints.length = 0;
});

test("a first start has the built-in suppliers, and the needed ones come back", async () => {
  const first = await startPage({});
  const names = () => first.contactLists().suppliers.map(({ name }) => name);
  expect(names()).toEqual(["Elgrad", "Iverpan", "Stoliv", "Eurolam"]);
  // Leaves only Eurolam. The next start appends Stoliv, but not Elgrad or Iverpan.
  first.contactLists().suppliers.splice(0, 3);
  first.addContact("customers", " Ana ", "");
  const second = await startPage({ "ombrel-connections": first.contactLists() });
  expect(second.contactLists().suppliers.map(({ name }) => name)).toEqual(["Eurolam", "Stoliv"]);
  expect(second.contactLists().customers).toEqual([{ name: "Ana", url: "" }]);
});

test("a change made before the host answers survives its older copy", async () => {
  let answer: (copy: unknown) => void = () => {};
  const saveProgramSettings = vi.fn(async () => true);
  const page = await startPage(
    {},
    {
      // Loading calls this before `startPage` returns, so `answer` is already the promise's
      // resolver when the test uses it.
      loadProgramSettings: () => new Promise((resolve) => (answer = resolve)),
      saveProgramSettings,
    },
  );
  const live = page.programSettings();
  live.business = { name: "Nova" };
  page.storeProgramSettings();
  answer({ business: { name: "Stara" }, savedAt: 5, extra: 1 });
  // `merged` is called after the merged settings were sent to the host, so the last write can be
  // checked from here on.
  await expect.poll(() => page.merged).toHaveBeenCalled();
  // `live` was fetched before the answer, so this also proves that the merge changes the record in
  // place.
  expect(live).toMatchObject({ business: { name: "Nova" }, extra: 1 });
  expect(saveProgramSettings).toHaveBeenLastCalledWith(live);
});

test("a failed host write keeps the page's copy and says so", async () => {
  const page = await startPage(
    {},
    {
      saveProgramSettings: async () => {
        throw new Error("Disk je pun.");
      },
    },
  );
  page.programSettings().business.name = "Ombrel d.o.o.";
  page.storeProgramSettings();
  // `storeProgramSettings` doesn't wait for the host, so the hint comes later.
  await expect.poll(() => hints).toHaveLength(1);
  expect(hints[0]).toContain("Disk je pun.");
  const stored = JSON.parse(page.pageStore.get("ombrel-program-settings")!);
  expect((await startPage({ "ombrel-program-settings": stored })).programSettings()).toEqual(
    stored,
  );
});

test("a request that needs the host's copy retries a failed write, and fails with it", async () => {
  const saveProgramSettings = vi.fn().mockRejectedValue(new Error("Disk je pun."));
  const page = await startPage({}, { saveProgramSettings });
  page.storeProgramSettings();
  await expect(page.settingsWritten()).rejects.toThrow("Postavke nisu spremljene");
  saveProgramSettings.mockResolvedValue(true);
  await page.settingsWritten();
  // One write by `storeProgramSettings`, one failed retry and one successful retry.
  expect(saveProgramSettings).toHaveBeenCalledTimes(3);
});

test("an unknown quality of the 3D view counts as the default", async () => {
  // Each plain object inherits a `constructor`, so a careless lookup by name would accept this
  // value.
  const page = await startPage({ "ombrel-program-settings": { renderQuality: "constructor" } });
  expect(page.programSettings().renderQuality).toBe("quality");
});
