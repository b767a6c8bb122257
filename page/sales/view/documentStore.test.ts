/*
 * Runs the offer store against the desktop's own save and load handlers, which work on a fake
 * shell's folders, then drops the page's list and expects the files alone to restore it.
 */
import { readFileSync } from "node:fs";
import { join } from "node:path";
import { expect, onTestFinished, test } from "vitest";
import type { Host } from "../../../desktop/channel";
import { loadOffers, saveFile } from "../../../desktop/channels/documents";
import { createFakeShell } from "../../../desktop/platform/fakeShell";
import { sampleOffer } from "../../../tests/samples/sampleDocuments";
import { desktop } from "../../shell/view/desktop";
import { pageStore } from "../../shell/view/pageStore";
import { offerStore } from "./documentStore";

test("offers come back whole from their files, while the page stores each logo once", async () => {
  const shell = createFakeShell();
  onTestFinished(shell.close);
  const host = { shell } as unknown as Host;
  Object.assign(desktop, {
    saveFile: async (request: unknown) => saveFile.handle(saveFile.read(request), host),
    loadOffers: async (known: unknown) => loadOffers.handle(loadOffers.read(known), host),
  });
  const offers = ["data:old", "data:new", "data:old", "data:new"].map((logo, count) =>
    sampleOffer({ id: `${count}`, number: `P-${count}`, business: { logo } }),
  );
  // Has the id of the first offer, so the next save finds it in the list and names its file in
  // `replaces`.
  await offerStore.save({ ...offers[0], number: "A-typo" });
  for (const offer of offers) await offerStore.save(offer);
  await offerStore.mergeHostDocuments();

  // With an empty list, the merge ignores the file versions it has noted and asks for every file
  // again.
  pageStore.remove("ombrel-offers");
  await offerStore.mergeHostDocuments();
  expect(offerStore.list()).toEqual(offers);
  const stored = pageStore.keys().map(pageStore.get).join();
  // Four offers share two logos, so two matches across all stored values show that the offers hold
  // keys.
  expect(stored.match(/data:\w+/g)).toEqual(["data:old", "data:new"]);
  const file = join(shell.folders.documents, "Veltrano", "Ponude", "P-3.json");
  expect(JSON.parse(readFileSync(file, "utf8"))).toEqual(offers[3]);
});
