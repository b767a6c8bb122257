/** The host's end of what `installBridge` does in the page: byte arrays travel as base64. */
export function packMessage(message: unknown): string {
  return JSON.stringify(message, function (this: Record<string, unknown>, key, value) {
    // A Buffer turns itself into a list of numbers before it gets here.
    const original = this[key];
    return original instanceof Uint8Array
      ? { $bytes: Buffer.from(original).toString("base64") }
      : value;
  });
}

export function unpackMessage(text: string): unknown {
  return JSON.parse(text, (_key, value) =>
    typeof value?.$bytes === "string" ? new Uint8Array(Buffer.from(value.$bytes, "base64")) : value,
  );
}
