/*
 * Plays out the meeting of two program starts over real sockets in a fake shell's folders.
 */
import { mkdirSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { expect, test, vi } from "vitest";
import { createFakeShell } from "./platform/fakeShell";
import { activateRunningInstance, listenForSecondInstance } from "./runningProgram";

test("of two starts in one moment the first keeps its socket, also after a killed program", async () => {
  const shell = createFakeShell();
  const { folders } = shell;
  mkdirSync(folders.program, { recursive: true });
  writeFileSync(join(folders.program, "running.sock"), ""); // it refuses connections, like a dead socket
  // The refused connection also deletes the dead file, except on Windows, where a named pipe is
  // used. If the file stayed, the listen below would fail on it and give null instead of a server.
  expect(await activateRunningInstance(folders)).toBe(false);

  const [first, second] = [vi.fn(async () => {}), vi.fn(async () => {})];
  const server = await listenForSecondInstance(folders, first);
  expect(await listenForSecondInstance(folders, second)).toBeNull();
  expect(await activateRunningInstance(folders)).toBe(true);
  expect([first.mock.calls.length, second.mock.calls.length]).toEqual([1, 0]);
  server?.close();
  await shell.close();
});
