import puppeteer, { type Browser, type LaunchOptions } from "puppeteer-core";

/** Starts a browser that is driven over a pipe, so that no other program can reach it through a port. */
export async function launchBrowser(options: LaunchOptions): Promise<Browser> {
  const browser = await puppeteer.launch({ ...options, pipe: true });
  // A browser that exits with unread messages resets its pipe. Puppeteer has removed its own listeners
  // by then, and an "error" event without a listener would end the host.
  for (const pipe of browser.process()?.stdio ?? []) pipe?.on("error", () => {});
  return browser;
}
