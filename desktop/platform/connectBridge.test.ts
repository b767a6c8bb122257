/*
 * Feeds broken messages to the bridge through a fake session that records its listeners, and
 * checks that the page gets an error while the handler stays untouched.
 */
import type { CDPSession } from "puppeteer-core";
import { expect, test, vi } from "vitest";
import { connectBridge } from "./connectBridge";
import type { ShellWindow } from "./shell";

test("a malformed message is refused before any channel sees it", async () => {
  const listeners: Record<string, (event: object) => unknown> = {};
  const send = vi.fn(async () => ({ frameTree: { frame: { id: "main" } } }));
  const on = (name: string, listener: (event: object) => unknown) => {
    listeners[name] = listener;
  };
  const handle = vi.fn();
  const session = { send, on } as unknown as CDPSession;
  await connectBridge(session, {} as ShellWindow, { name: "bridge", members: {}, handle });
  // A message from an unknown context is dropped without an answer, so the context has to be
  // announced first.
  listeners["Runtime.executionContextCreated"]({
    context: { id: 1, auxData: { isDefault: true } },
  });

  // In turn: no valid JSON, JSON that is no record, and a record whose `args` is no array.
  for (const text of ["{", "null", '{"id":1,"channel":"ombrel:save-file","args":7}']) {
    send.mockClear();
    const message = { name: "veltranoPost", payload: `.${text}`, executionContextId: 1 };
    await listeners["Runtime.bindingCalled"](message);
    expect(JSON.stringify(send.mock.calls)).toContain("Neispravan zahtjev programa.");
  }
  expect(handle).not.toHaveBeenCalled();
});
