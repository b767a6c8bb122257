/*
 * Carries requests from a page to the program's handler, and replies and events back, over a
 * protocol binding. Incoming pieces are joined for each script context, unpacked, checked and
 * handled; the answer returns in pieces to the context that asked. The map of live contexts, kept
 * current by runtime events, decides who is heard and who receives events.
 */
import type { CDPSession } from "puppeteer-core";
import { errorText } from "../../page/shell/errorText";
import { readRecord } from "../readRequest";
import { installBridge } from "./installBridge";
import { createMessageReader, messagePieces } from "./messagePieces";
import { packMessage, unpackMessage } from "./packBytes";
import type { ShellWindow, WindowBridge } from "./shell";

interface FrameContext {
  frameId: string;
  origin: string;
  readPiece: ReturnType<typeof createMessageReader>;
}

/** The members of a request, still unchecked; none for a text that is no record. */
function readBridgeRequest(text: string): Record<string, unknown> {
  try {
    return readRecord(unpackMessage(text));
  } catch {
    // The empty record has no `channel`, so the check in the listener answers it with an error.
    return {};
  }
}

/**
 * Puts the bridge into every page that the window loads from now on. Returns a function that sends an
 * event.
 */
export async function connectBridge(
  session: CDPSession,
  window: ShellWindow,
  { name, members, handle }: WindowBridge,
): Promise<(event: string) => void> {
  const mainFrameId = (await session.send("Page.getFrameTree")).frameTree.frame.id;
  const contexts = new Map<number, FrameContext>();

  session.on("Runtime.executionContextCreated", ({ context: { id, origin, auxData } }) => {
    // Only a frame's own script world counts, not the isolated worlds beside it.
    if (!auxData?.isDefault) return;
    // A reader for each context keeps the pieces of two frames from mixing.
    contexts.set(id, { frameId: auxData.frameId, origin, readPiece: createMessageReader() });
  });
  session.on("Runtime.executionContextDestroyed", ({ executionContextId }) => {
    contexts.delete(executionContextId);
  });
  session.on("Runtime.executionContextsCleared", () => contexts.clear());
  session.on("Inspector.targetCrashed", () => contexts.clear());

  session.on("Runtime.bindingCalled", async ({ name: binding, payload, executionContextId }) => {
    const context = contexts.get(executionContextId);
    const text = binding === "veltranoPost" ? context?.readPiece(payload) : null;
    if (!context || !text) return;
    const { id, channel, args } = readBridgeRequest(text);
    // Origin and frame come from the browser's report of the context, not from the message, so a
    // page can't claim others. `url` holds just an origin here.
    const sender = { window, url: context.origin, mainFrame: context.frameId === mainFrameId };
    try {
      if (typeof channel !== "string" || !Array.isArray(args)) {
        throw new Error("Neispravan zahtjev programa.");
      }
      const reply = (await handle(channel, args, sender)) ?? null;
      send(executionContextId, { id, reply });
    } catch (error) {
      send(executionContextId, { id, error: errorText(error) });
    }
  });

  function send(executionContextId: number, message: unknown): void {
    for (const piece of messagePieces(packMessage(message))) {
      session
        .send("Runtime.callFunctionOn", {
          executionContextId,
          functionDeclaration: "(piece) => veltranoReceive(piece)",
          arguments: [{ value: piece }],
        })
        // The requesting page can be gone by now, and a new one doesn't expect the response.
        .catch(() => {});
    }
  }

  // Enabling reports the contexts that already exist, so the listeners above must be in place
  // first.
  await session.send("Runtime.enable");
  await session.send("Runtime.addBinding", { name: "veltranoPost" });
  // Joining turns the two functions into their source text, which runs inside the page. They and
  // `installBridge` therefore can't use imports or variables of their modules.
  const given = [JSON.stringify(name), JSON.stringify(members), messagePieces, createMessageReader];
  await session.send("Page.addScriptToEvaluateOnNewDocument", {
    source: `(${installBridge})(${given.join()})`,
  });

  return (event) => {
    // Events go to the main frame alone; subframes get only replies to their own requests.
    for (const [id, { frameId }] of contexts) if (frameId === mainFrameId) send(id, { event });
  };
}
