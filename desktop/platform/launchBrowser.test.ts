/*
 * Swaps the real launch for a fake browser with two in-memory streams, then checks that an error
 * on them does not throw.
 */
import { PassThrough } from "node:stream";
import puppeteer, { type Browser } from "puppeteer-core";
import { expect, test, vi } from "vitest";
import { launchBrowser } from "./launchBrowser";

test("a pipe that the exiting browser resets does not end the host", async () => {
  const pipes = [new PassThrough(), new PassThrough()];
  // The nulls stand where stdin, stdout and stderr would be.
  const browser = { process: () => ({ stdio: [null, null, null, ...pipes] }) };
  vi.spyOn(puppeteer, "launch").mockResolvedValue(browser as unknown as Browser);
  await launchBrowser({});
  // Node throws the error of an "error" event that has no listener.
  for (const pipe of pipes) expect(() => pipe.emit("error", new Error("ECONNRESET"))).not.toThrow();
});
