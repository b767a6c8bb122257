import { newId } from "../newId";
import { packRecord, referencesIn, unpackRecord } from "../project/embeddedTexts";
import { pageStore } from "./pageStore";

// Embedded models are stored once each, and shared by projects, undo steps and the user's elements.

const embeddedKey = (id: string) => `ombrel-embedded-text-${id}`;

const textsById = new Map<string, string>();
const idsByText = new Map<string, string>();

function cacheText(id: string, text: string) {
  textsById.set(id, text);
  idsByText.set(text, id);
}

function storeText(text: string): string {
  let id = idsByText.get(text);
  if (id === undefined) {
    id = newId();
    cacheText(id, text);
    pageStore.setLarge(embeddedKey(id), text);
  }
  return id;
}

/** The JSON text of any record, with references in place of its embedded models. */
export const packEmbedded = (record: unknown): string => packRecord(record, storeText);

/** Await `loadEmbedded` first, unless the text was packed in this run. */
export const unpackEmbedded = (packed: string): unknown =>
  unpackRecord(packed, (id) => textsById.get(id));

/** Brings the embedded models that these packed texts refer to into memory. */
export async function loadEmbedded(packedTexts: readonly string[]): Promise<void> {
  const missing = [...new Set(packedTexts.flatMap(referencesIn))].filter(
    (id) => !textsById.has(id),
  );
  const texts = await pageStore.getLarge(missing.map(embeddedKey));
  texts.forEach((text, index) => {
    if (text !== null) cacheText(missing[index], text);
  });
}

/** A copy of a record that was parsed from a packed text, with its models put back. */
export async function withEmbedded<Value>(record: Value): Promise<Value> {
  const packed = JSON.stringify(record);
  await loadEmbedded([packed]);
  return unpackEmbedded(packed) as Value;
}
