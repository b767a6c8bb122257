import type { Page } from "puppeteer-core";
import { expect } from "vitest";

/** Types a price into every line of the open cost report that has none; returns those fields' labels. */
export async function typeMissingPrices(page: Page, price: string): Promise<string[]> {
  const unpriced = () =>
    page.$$eval('#vtCostContent input[aria-label^="Cijena "]', (fields) =>
      fields.filter(({ value }) => value === "").map(({ ariaLabel }) => ariaLabel!),
    );
  const labels = await unpriced();
  for (const field of await page.$$(
    '#vtCostContent input[aria-label^="Cijena "]:placeholder-shown',
  )) {
    await field.type(`${price}\n`);
  }
  expect(await unpriced()).toEqual([]);
  return labels;
}
