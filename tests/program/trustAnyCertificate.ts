import type { Page } from "puppeteer-core";

/** Lets the page's browser reach a stand-in whose certificate is self-signed. */
export async function trustAnyCertificate(page: Page): Promise<void> {
  const session = await page.browser().target().createCDPSession();
  await session.send("Security.setIgnoreCertificateErrors", { ignore: true });
}
