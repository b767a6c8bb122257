import type { Page } from "puppeteer-core";
import { readingOf } from "./roomOnScreen";
import { acceptMessages, userActions } from "./userActions";

/** The user's actions in the settings and in the dialogs of offers and invoices. */
export function salesScreen(page: Page) {
  const messages = acceptMessages(page);
  const actions = userActions(page);
  const { press } = actions;
  const printedNames: string[] = [];

  return {
    ...readingOf(page),
    ...actions,
    messages,
    /** The names that the browser proposes for the PDFs of `print`. */
    printedNames,
    fieldValue: (selector: string) =>
      page.$eval(selector, (field) => (field as HTMLInputElement).value),
    isDisabled: (selector: string) => page.$eval(selector, (field) => field.matches(":disabled")),
    async fill(values: Record<string, string>) {
      for (const [selector, value] of Object.entries(values)) {
        await page.$eval(
          selector,
          (field, value) => {
            (field as HTMLInputElement).value = value;
            for (const name of ["input", "change"]) {
              field.dispatchEvent(new Event(name, { bubbles: true }));
            }
          },
          value,
        );
      }
    },
    async openDialog(kind: "offer" | "invoice") {
      await press(`#${kind}s`);
      await page.waitForSelector(`#${kind}Overlay[open]`);
    },
    /** Presses "Print" and returns the PDF that the printer would get. */
    async print(button: string): Promise<Uint8Array> {
      await page.evaluate("window.print = () => {}");
      await press(button);
      await page.waitForSelector("body.vt-document-printing");
      printedNames.push(await page.title());
      return page.pdf({ preferCSSPageSize: true });
    },
  };
}
