import { errorText } from "../errorText";
import { isRecord } from "../isRecord";
import {
  addMissingSuppliers,
  type ContactLists,
  completeSettings,
  defaultContacts,
  defaultSettings,
  mergeSettings,
  type ProgramSettings,
} from "../settingsRecords";
import { pageStore, readStored } from "./pageStore";

const settingsKey = "ombrel-program-settings";
const contactsKey = "ombrel-connections";

/** The host's settings channels; a plain browser has none. */
interface SettingsHost {
  loadProgramSettings?(): Promise<Record<string, unknown> | null>;
  saveProgramSettings?(settings: Record<string, unknown>): Promise<unknown>;
}

let settings = defaultSettings();
let contacts = defaultContacts();
let host: SettingsHost = {};
/** Set by `loadSettings`, together with the host whose failures it reports. */
let showHint: (text: string) => void;

/** The live records: change them in place, then store them. */
export const programSettings = (): ProgramSettings => settings;
export const contactLists = (): ContactLists => contacts;

/** Reads both records and returns at once; `hostCopyArrived` is called when the host's copy changed them. */
export function loadSettings(
  connected: SettingsHost,
  show: (text: string) => void,
  hostCopyArrived: () => void,
): void {
  host = connected;
  showHint = show;
  contacts = readStored<ContactLists>(contactsKey, isContactLists) ?? defaultContacts();
  if (addMissingSuppliers(contacts)) saveContactLists();
  settings = { ...defaultSettings(), ...readStored<ProgramSettings>(settingsKey, isRecord) };
  completeSettings(settings);
  void mergeHostCopy(hostCopyArrived);
}

async function mergeHostCopy(hostCopyArrived: () => void) {
  if (!host.loadProgramSettings) return;
  let hostCopy: unknown;
  try {
    hostCopy = await host.loadProgramSettings();
  } catch (error) {
    // The page's copy stays in use, and the next change is sent to the host again.
    console.error(error);
    return;
  }
  if (!isRecord(hostCopy)) return saveOnHost();
  // Changed in place: editors hold the live record.
  Object.assign(settings, mergeSettings(settings, hostCopy as Partial<ProgramSettings>));
  completeSettings(settings);
  pageStore.set(settingsKey, JSON.stringify(settings));
  if (JSON.stringify(settings) !== JSON.stringify(hostCopy)) await saveOnHost();
  hostCopyArrived();
}

/** Resolves to false when the host could not write its copy. */
let hostWrite = Promise.resolve(true);

async function saveOnHost(): Promise<void> {
  hostWrite = Promise.resolve(host.saveProgramSettings?.({ ...settings })).then(
    () => true,
    (error) => {
      showHint(`Postavke nisu spremljene u mapu programa: ${errorText(error)}`);
      return false;
    },
  );
  await hostWrite;
}

/** Awaited before a request for which the host reads its copy of the settings. Retries a failed write. */
export async function settingsWritten(): Promise<void> {
  if (!(await hostWrite)) await saveOnHost();
  if (!(await hostWrite)) throw new Error("Postavke nisu spremljene u mapu programa.");
}

export function storeProgramSettings(): void {
  settings.savedAt = Date.now();
  pageStore.set(settingsKey, JSON.stringify(settings));
  void saveOnHost();
}

export function saveContactLists(): void {
  pageStore.set(contactsKey, JSON.stringify(contacts));
}

/** Returns whether the contact was added; one without a name is not. */
export function addContact(list: keyof ContactLists, name: string, url: string): boolean {
  if (name.trim() === "") return false;
  contacts[list].push({ name: name.trim(), url: url.trim() });
  saveContactLists();
  return true;
}

function isContactLists(value: unknown): boolean {
  const lists = value as Partial<ContactLists> | null;
  return [lists?.customers, lists?.suppliers].every(
    (list) => Array.isArray(list) && list.every((entry) => typeof entry?.name === "string"),
  );
}
