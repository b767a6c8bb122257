import type { CustomAssemblyItem } from "../../elements/families/custom/customRecords";
import type { PaletteEntry } from "../../elements/palette";
import { isRecord } from "../../shell/isRecord";
import { newId } from "../../shell/newId";
import type { CustomElement } from "../../shell/project/migrations";
import { packEmbedded, withEmbedded } from "../../shell/view/embeddedStore";
import { pageStore, readStoredList } from "../../shell/view/pageStore";
import { customElementsKey } from "../../shell/view/projectStore";

export const customKindPrefix = "custom:";

/** The entries hold references to their models, so reading the list is cheap. */
const storedElements = () =>
  readStoredList<CustomElement>(customElementsKey).filter(
    (entry) => isRecord(entry) && isRecord(entry.item),
  );

/** "Moji elementi" in the palette. */
export const customPaletteEntries = (): PaletteEntry[] =>
  storedElements().map(({ id, name }) => ({ kind: customKindPrefix + id, name, visual: "door" }));

/** The entry of a palette kind, with its models; undefined when there is none. */
export async function loadCustomElement(kind: string): Promise<CustomElement | undefined> {
  const entry = storedElements().find(({ id }) => customKindPrefix + id === kind);
  return entry && withEmbedded(entry);
}

/** Adds an imported element, or updates its entry. Rejects when the store refuses the write. */
export async function saveCustomElement({
  id: _id,
  x,
  y,
  z,
  ...item
}: CustomAssemblyItem): Promise<void> {
  const { id: elementId, name } = item.piecewright;
  const sourceKey = `PIECEWRIGHT:${elementId}`;
  // With their models in memory, equal models keep their reference instead of being stored again.
  const candidates = storedElements().filter((entry) => entry.sourceKey === sourceKey);
  const loaded = await Promise.all(candidates.map(withEmbedded));
  // Files without an id all have the same source key, so only an equal element is the same one.
  const known = loaded.find(
    (entry) => elementId !== "" || packEmbedded(entry.item) === packEmbedded(item),
  );

  const library = storedElements();
  const entry = { id: known?.id ?? newId(), sourceKey, name, item };
  const place = library.findIndex(({ id }) => id === entry.id);
  library.splice(place < 0 ? library.length : place, 1, entry);
  pageStore.set(customElementsKey, packEmbedded(library));
  await pageStore.written();
}
