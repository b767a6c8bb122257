/*
 * Checks the platform's helpers without touching the system. The dialogs get a fake runner in
 * place of `run`, the secret keeper a key store in memory, and the parsers sample lines such as
 * the system's tools print. The helpers that pack, split and place things are called directly with
 * small inputs. The tests share constants and factories but no results.
 */
import { expect, test } from "vitest";
import { createDialogs } from "./createDialogs";
import { createSecretKeeper, type KeyStore } from "./createSecretKeeper";
import { createMessageReader, messagePieces } from "./messagePieces";
import { packMessage, unpackMessage } from "./packBytes";
import { readPowerLine } from "./powerEvents";
import type { Outcome } from "./run";
import { readLinuxFolder, readWindowsFolder } from "./systemFolders";
import { boundsOnScreen } from "./windowBounds";

const exitQuestion = {
  title: "Veltrano",
  message: "Spremiti?",
  detail: "Odaberi.",
  buttons: ["Spremi", "Nemoj spremati", "Odustani"],
};
/**
 * A shell would split the path at its space and execute `$(rm)`, so it shows whether the path
 * travels as plain data.
 */
const saveQuestion = {
  title: "Spremi",
  startAt: "/doc/Kuhinja $(rm).vt",
  filters: [
    { name: "Veltrano projekt", extensions: ["vt"] },
    { name: "Sve", extensions: [] },
  ],
};

/** A computer on which only one tool is installed, with what that tool answers. */
function only(program: string, outcome: Outcome) {
  const calls: string[][] = [];
  const start = async (name: string, args: readonly string[]) => {
    // null is how `run` reports a missing program, so the dialogs must get past absent tools.
    if (name !== program) return null;
    calls.push([...args]);
    return outcome;
  };
  return { dialogs: createDialogs("linux", start), calls };
}

// zenity ends with 1 for a chosen button and a dismissed box alike, so its output decides:
// "Odustani" is index 2 of `exitQuestion.buttons`, an empty output gives null. In the kdialog and
// yad rows the exit code is the index, except 254 and 252.
for (const [program, code, output, answer] of [
  ["zenity", 1, "Spremi", 0],
  ["zenity", 1, "Odustani", 2],
  ["zenity", 1, "", null],
  ["kdialog", 1, "", 1],
  ["kdialog", 2, "", 2],
  ["kdialog", 254, "", null],
  ["yad", 1, "", 1],
  ["yad", 252, "", null], // closed by its frame
] as const) {
  test(`${program} ending with ${code} "${output}" means button ${answer}`, async () => {
    expect(await only(program, { code, output }).dialogs.askButton(exitQuestion)).toBe(answer);
  });
}

test("each Linux tool gets the proposed path as one argument, and a dismissed box gives null", async () => {
  for (const program of ["zenity", "kdialog", "yad"]) {
    const { dialogs, calls } = only(program, { code: 0, output: "/doc/a.vt" });
    expect(await dialogs.askSavePath(saveQuestion)).toBe("/doc/a.vt");
    // `endsWith` leaves room for an option's name before the path; a path split at its space would
    // not match.
    expect(calls[0]?.filter((argument) => argument.endsWith(saveQuestion.startAt))).toHaveLength(1);
    const dismissed = only(program, { code: 1, output: "" }).dialogs;
    expect(await dismissed.askSavePath(saveQuestion)).toBe(null);
  }
  const none = only("nothing", { code: 0, output: "" }).dialogs;
  await expect(none.askOpenPath(saveQuestion)).rejects.toThrow("instaliraj program zenity");
});

test("on Windows no text becomes a part of the script", async () => {
  let script = "";
  let texts: NodeJS.ProcessEnv = {};
  const dialogs = createDialogs("win32", async (_program, args, env = {}) => {
    script = args.join(" ");
    texts = env;
    return { code: 0, output: "C:\\a.vt" };
  });
  expect(await dialogs.askSavePath(saveQuestion)).toBe("C:\\a.vt");
  expect(script).not.toContain("Kuhinja");
  // VT_FILE holds the name without its folder, and the filter with no extensions becomes `*.*`.
  expect(texts).toMatchObject({
    VT_FILE: "Kuhinja $(rm).vt",
    VT_FILTER: "Veltrano projekt|*.vt|Sve|*.*",
  });
});

/** Answers with the key that was written last. */
const memoryKeyStore = (keys: Uint8Array[] = []): KeyStore => ({
  // null means that no key exists yet. The caller's array is used directly, so a test can see what
  // was written.
  read: async () => keys.at(-1) ?? null,
  write: async (key) => void keys.push(key),
});

test("only encrypting makes a key, and two first calls at once make one", async () => {
  const keys: Uint8Array[] = [];
  const keeper = createSecretKeeper(memoryKeyStore(keys));
  await expect(keeper.decrypt(Buffer.alloc(40))).rejects.toThrow("nije moguće pročitati");
  expect(await keeper.isAvailable()).toBe(true);
  expect(keys).toEqual([]);
  // Both calls start before either has stored a key. With two keys, one text would be sealed with
  // a key that `read` no longer returns.
  const sealed = await Promise.all(["a", "b"].map(keeper.encrypt));
  expect(await Promise.all(sealed.map(keeper.decrypt))).toEqual(["a", "b"]);
});

test("secrets open with their key only, unchanged only", async () => {
  const keeper = createSecretKeeper(memoryKeyStore());
  const sealed = await keeper.encrypt("ključ č");
  // latin1 turns each byte into one character, so readable text left in the sealed bytes would
  // show.
  expect(Buffer.from(sealed).toString("latin1")).not.toContain("klju");
  expect(await keeper.decrypt(sealed)).toBe("ključ č");

  const refusal = "Spremljenu tajnu nije moguće pročitati na ovom računalu.";
  const other = createSecretKeeper(memoryKeyStore([Buffer.alloc(32, 2)]));
  await expect(other.decrypt(sealed)).rejects.toThrow(refusal);
  const changed = Buffer.from(sealed);
  changed[changed.length - 1]! ^= 1;
  await expect(keeper.decrypt(changed)).rejects.toThrow(refusal);
});

test("without the system's key store nothing is encrypted", async () => {
  const keeper = createSecretKeeper({
    ...memoryKeyStore(),
    // A rejection means that the store can't be reached, unlike null, which still lets a key be
    // made.
    read: () => Promise.reject(new Error()),
  });
  expect(await keeper.isAvailable()).toBe(false);
  await expect(keeper.encrypt("a")).rejects.toThrow("nije dostupna");
});

const login = "/org/freedesktop/login1: org.freedesktop.login1.Manager.PrepareForSleep";
const saver = "/org/gnome/ScreenSaver: org.gnome.ScreenSaver.ActiveChanged";
// The Windows lines end with a space and "\r", since the script writes a space after the event and
// `watch` splits at "\n" alone.
for (const [line, event] of [
  [`${login} (true,)`, "suspend"],
  [`${login} (false,)`, "resume"],
  [`${saver} (true,)`, "lock"],
  [`${saver} (false,)`, "unlock"],
  ["SessionLock \r", "lock"],
  ["SessionUnlock \r", "unlock"],
  ["Suspend \r", "suspend"],
  ["Resume \r", "resume"],
  ["StatusChange \r", null],
  ["The name org.freedesktop.login1 is owned by :1.4", null],
] as const) {
  test(`"${line.trim()}" is ${event ?? "no event"}`, () => {
    expect(readPowerLine(line)).toBe(event);
  });
}

test("the Documents folder lies where the system says", () => {
  const key = "XDG_DOCUMENTS_DIR";
  const list = 'XDG_DESKTOP_DIR="$HOME/Radna"\nXDG_DOCUMENTS_DIR="$HOME/Dokumenti"\n';
  expect(readLinuxFolder(list, "/home/ana", key)).toBe("/home/ana/Dokumenti");
  expect(readLinuxFolder('XDG_DOCUMENTS_DIR="/mnt/d"', "/home/ana", key)).toBe("/mnt/d");
  // The home folder itself counts as unset, also with a slash at its end.
  expect(readLinuxFolder('XDG_DOCUMENTS_DIR="$HOME/"', "/home/ana", key)).toBe(null);
  const registry = "\r\n    Personal    REG_EXPAND_SZ    %USERPROFILE%\\Moji dokumenti\r\n\r\n";
  const env = { USERPROFILE: "C:\\Users\\Ana" };
  expect(readWindowsFolder(registry, env)).toBe("C:\\Users\\Ana\\Moji dokumenti");
  expect(readWindowsFolder("ERROR: not found", env)).toBe(null);
});

test("byte arrays cross the bridge as they are", () => {
  const message = {
    id: 1,
    args: [{ bytes: new Uint8Array([0, 200, 255]) }, Buffer.from("ž"), null],
  };
  expect(unpackMessage(packMessage(message))).toEqual({
    id: 1,
    args: [{ bytes: new Uint8Array([0, 200, 255]) }, new Uint8Array([0xc5, 0xbe]), null],
  });
});

test("a long message arrives whole, with no character cut in two", () => {
  for (const text of ["", "abcd", "abcde", "abc😀def😀", "😀😀😀"]) {
    const pieces = messagePieces(text, 4);
    // Half a surrogate pair would become a replacement character in UTF-8 and differ. With size 4,
    // "abc😀def😀" is cut early, before the first emoji: "+abc", "+😀de", ".f😀".
    for (const piece of pieces) expect(Buffer.from(piece).toString()).toBe(piece);
    const read = createMessageReader();
    expect(pieces.map(read)).toEqual([...pieces.slice(1).map(() => null), text]);
  }
});

const smallest = { width: 1100, height: 700 };
// In the second row left becomes 1366 - 1200 = 166 and top 728 - 700 = 28. The third grows to 1100
// by 700 first, so left is 1366 - 1100 = 266.
test.each([
  // left, top, width, height; the taskbar takes 40 of the screen's 768
  ["too large", [0, 0, 1500, 950], [0, 0, 1366, 728]],
  ["partly beside the screen", [600, 300, 1200, 700], [166, 28, 1200, 700]],
  ["too small", [900, 300, 400, 300], [266, 28, 1100, 700]],
])("a window that is %s fits a notebook's screen", (_, [left, top, width, height], expected) => {
  const screen = { left: 0, top: 0, width: 1366, height: 728 };
  const fitting = boundsOnScreen({ left, top, width, height }, smallest, screen);
  expect([fitting.left, fitting.top, fitting.width, fitting.height]).toEqual(expected);
});

test("a screen that is smaller than the smallest window is filled", () => {
  const screen = { left: 0, top: 24, width: 1024, height: 600 };
  // The screen's limit is applied after the smallest size and wins: width 1024 grows to 1100, then
  // returns to 1024.
  expect(boundsOnScreen({ ...screen, height: 900 }, smallest, screen)).toEqual(screen);
});
