/** Identifier of a project, item, document or service line: a random UUID where the platform has one. */
export function newId(): string {
  return globalThis.crypto?.randomUUID?.() ?? String(Date.now() + Math.random());
}
