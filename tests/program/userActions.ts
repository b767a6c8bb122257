import type { KeyInput, Page } from "puppeteer-core";

/** The user's actions with mouse and keys on any screen. */
export function userActions(page: Page) {
  const { keyboard } = page;
  async function pressWithControl(key: KeyInput) {
    await keyboard.down("Control");
    await keyboard.press(key);
    await keyboard.up("Control");
  }

  return {
    pressWithControl,
    undo: () => pressWithControl("z"),
    /** Menus open under the pointer; their buttons are pressed without it. */
    press: (selector: string) => page.$eval(selector, (button) => (button as HTMLElement).click()),
    async retype(field: string, text: string) {
      await page.click(field, { count: 3 });
      await keyboard.type(text);
    },
  };
}

/** Accepts every message and question from now on; their texts are added to the returned list. */
export function acceptMessages(page: Page): string[] {
  const messages: string[] = [];
  async function acceptNext(): Promise<void> {
    const dialog = await page.waitForSelector(".message-dialog", { timeout: 0 });
    const text = await dialog!.evaluate((element) => {
      element.querySelector<HTMLElement>(".primary")!.click();
      return element.querySelector("p")!.textContent;
    });
    messages.push(text);
    return acceptNext();
  }
  acceptNext().catch(() => {}); // until the page closes
  return messages;
}
