/*
 * Gives tests a host built on a fake shell, and plays the pages of the small windows opened
 * through it. The host hands out one settings object both as `settings` and through
 * `configuration()`, so a test's change shows in both.
 */
import { vi } from "vitest";
import type { Host } from "../../desktop/channel";
import type { FiscalSettings } from "../../desktop/fiscal/fiscalSettings";
import { createFakeShell, type FakeShell } from "../../desktop/platform/fakeShell";

const origin = "http://127.0.0.1:34861";

export interface FakeHost extends Host {
  shell: FakeShell;
  /** This host's own copy, which a test may change. */
  settings: FiscalSettings;
}

export function createFakeHost(configuration: { fiscal: FiscalSettings }): FakeHost {
  const settings = structuredClone(configuration.fiscal);
  return {
    shell: createFakeShell(),
    settings,
    mainWindow: null,
    pageUrl: `${origin}/index.html?launch=a`,
    configuration: () => ({ fiscal: settings }),
    workspaceActive: false,
  };
}

/** Opens a small window and plays its page. */
export async function openFakeWindow<Bridge, Result>(
  { shell }: FakeHost,
  open: () => Promise<Result>,
) {
  // Taken before `open` runs: with two windows already listed, the new one will be at index 2.
  const place = shell.windows.length;
  // Not awaited, so that the window can be played while `open` is still running. The caller gets
  // the promise as `result`.
  const result = open();
  await vi.waitUntil(() => shell.windows[place]?.url().includes("/fiscal/"), {
    interval: 5,
    timeout: 15_000,
  });
  const window = shell.windows[place];
  const { members, handle } = window.options.bridge!;
  const sender = { window, url: origin, mainFrame: true };
  // Turns each bridge member into a function that passes its request name and arguments to the
  // handler, with the sender of a main frame.
  const entries = Object.entries(members as Record<string, { request: string }>).map(
    ([member, { request }]) => [member, (...args: unknown[]) => handle(request, args, sender)],
  );
  return { window, sender, result, bridge: Object.fromEntries(entries) as Bridge };
}
