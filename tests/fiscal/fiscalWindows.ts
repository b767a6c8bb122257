import type { Page } from "puppeteer-core";
import type { OpenProgram } from "../program/openProgram";
import { p12Password } from "./testAuthority";

/** The user's actions in the three small windows. Get their pages with `program.windowOpenedBy`. */

/** Presses the window's blue button; returns the status line once the host has answered. */
export async function submitWindow(window: Page): Promise<string> {
  await window.locator("#submit:enabled").click();
  const status = await window.waitForFunction(() => {
    const text = document.querySelector("#status")?.textContent ?? "";
    return !text.endsWith("…") && text;
  });
  return String(await status.jsonValue());
}

/** For the certificate window and the DEMO window. */
export async function submitCertificate(
  { answers }: OpenProgram,
  window: Page,
  p12File: string,
  password = p12Password,
): Promise<string> {
  answers.openPath = p12File;
  await window.click("#choose");
  await window.waitForSelector("#file:not(:empty)");
  await window.type("#password", password);
  return submitWindow(window);
}
