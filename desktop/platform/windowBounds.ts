import type { CDPSession, Page } from "puppeteer-core";
import { clamp } from "../../page/shell/arithmetic";

interface Size {
  width: number;
  height: number;
}

interface Area extends Size {
  left: number;
  top: number;
}

/** The window at its smallest size or larger, but never beyond the screen's free area. */
export function boundsOnScreen(window: Area, smallest: Size, screen: Area): Area {
  const width = Math.min(Math.max(window.width, smallest.width), screen.width);
  const height = Math.min(Math.max(window.height, smallest.height), screen.height);
  return {
    left: clamp(window.left, screen.left, screen.left + screen.width - width),
    top: clamp(window.top, screen.top, screen.top + screen.height - height),
    width,
    height,
  };
}

/** Moves and shrinks a window that reaches beyond the screen's free area. A maximised one stays as it is. */
export async function fitToScreen(page: Page, smallest: Size = { width: 0, height: 0 }) {
  const { windowId, bounds } = await normalBounds(page);
  if (!bounds) return;
  const screen = (await page.evaluate(`({
    left: screen.availLeft, top: screen.availTop,
    width: screen.availWidth, height: screen.availHeight,
  })`)) as Area;
  const fitting = boundsOnScreen(bounds, smallest, screen);
  const isFitting = (["left", "top", "width", "height"] as const).every(
    (side) => fitting[side] === bounds[side],
  );
  if (!isFitting) await page.browser().setWindowBounds(windowId, fitting);
}

/** The browser knows no smallest size for its windows, so a smaller one grows back when let go. */
export function keepSmallestSize(page: Page, session: CDPSession, smallest: Size): void {
  let timer: NodeJS.Timeout | undefined;
  const grow = async () => {
    const { bounds } = await normalBounds(page);
    if (bounds && (bounds.width < smallest.width || bounds.height < smallest.height))
      await fitToScreen(page, smallest);
  };
  session.on("Page.frameResized", () => {
    clearTimeout(timer);
    timer = setTimeout(() => grow().catch(() => {}), 300);
  });
  page.once("close", () => clearTimeout(timer));
}

/** Without bounds while the window is maximised, minimised or fills the screen. */
async function normalBounds(page: Page): Promise<{ windowId: string; bounds?: Area }> {
  const windowId = await page.windowId();
  const { windowState, ...bounds } = await page.browser().getWindowBounds(windowId);
  return windowState === "normal" ? { windowId, bounds: bounds as Area } : { windowId };
}
