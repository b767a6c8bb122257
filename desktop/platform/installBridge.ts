import type { createMessageReader, messagePieces } from "./messagePieces";

/**
 * Runs in the page, before its first script: it is sent there as text, so it must not use anything
 * from outside itself.
 */
export function installBridge(
  name: string,
  members: Record<string, { request: string } | { event: string }>,
  pieces: typeof messagePieces,
  createReader: typeof createMessageReader,
): void {
  const scope = globalThis as Record<string, unknown>;
  const post = scope.veltranoPost as (text: string) => void;
  delete scope.veltranoPost;
  // Framed pages get no bridge.
  if (window !== window.top) return;

  const waiting = new Map<number, { done(reply: unknown): void; failed(error: Error): void }>();
  const listeners = new Map<string, (() => void)[]>();
  let lastId = 0;

  /** Byte arrays have no form in JSON: they travel as base64. */
  const pack = (_key: string, value: unknown): unknown => {
    const bytes = value instanceof ArrayBuffer ? new Uint8Array(value) : value;
    if (!(bytes instanceof Uint8Array)) return value;
    let text = "";
    for (let at = 0; at < bytes.length; at += 32768) {
      text += String.fromCharCode(...bytes.subarray(at, at + 32768));
    }
    return { $bytes: btoa(text) };
  };
  const unpack = (_key: string, value: unknown): unknown => {
    const text = (value as { $bytes?: unknown } | null)?.$bytes;
    if (typeof text !== "string") return value;
    return Uint8Array.from(atob(text), (character) => character.charCodeAt(0));
  };

  const bridge: Record<string, unknown> = {};
  for (const [member, target] of Object.entries(members)) {
    if ("request" in target) {
      bridge[member] = (...args: unknown[]) =>
        new Promise((done, failed) => {
          const id = ++lastId;
          const text = JSON.stringify({ id, channel: target.request, args }, pack);
          waiting.set(id, { done, failed });
          for (const piece of pieces(text)) post(piece);
        });
    } else {
      bridge[member] = (listener: () => void) => {
        const others = listeners.get(target.event) ?? [];
        listeners.set(target.event, [...others, () => listener()]);
      };
    }
  }
  Object.defineProperty(scope, name, { value: Object.freeze(bridge), enumerable: true });

  /** The host calls this one with the answers and events. */
  const readPiece = createReader();
  Object.defineProperty(scope, "veltranoReceive", {
    value(piece: string) {
      const text = readPiece(piece);
      if (text === null) return;
      const message = JSON.parse(text, unpack);
      if ("event" in message) {
        for (const listener of listeners.get(message.event) ?? []) listener();
        return;
      }
      const request = waiting.get(message.id);
      waiting.delete(message.id);
      if ("error" in message) request?.failed(new Error(message.error));
      else request?.done(message.reply);
    },
  });

  // A file dropped beside its target would replace the program by the file.
  for (const type of ["dragover", "drop"] as const) {
    window.addEventListener(type, (event) => {
      if (event.defaultPrevented || !event.dataTransfer) return;
      event.preventDefault();
      event.dataTransfer.dropEffect = "none";
    });
  }
}
