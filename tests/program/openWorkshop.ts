/*
 * Gives a walk a running program together with its user's actions, ready for selling. A start
 * joins the program with the screen's actions; business data and a certificate are then entered
 * through the settings as a user would. The later functions take the object that the start
 * returns, and its list of messages is shared by them all.
 */
import { expect, onTestFinished } from "vitest";
import { submitCertificate } from "../fiscal/fiscalWindows";
import { sampleBusiness } from "../samples/sampleDocuments";
import { openProgram } from "./openProgram";
import { smallWindow } from "./roomOnScreen";
import { salesScreen } from "./salesScreen";

export type Workshop = Awaited<ReturnType<typeof startWorkshop>>;

/** The program at its home screen, with the actions of a user. Closed at the test's end, or earlier. */
export async function startWorkshop(options?: Parameters<typeof openProgram>[0]) {
  const program = await openProgram(options);
  let closing: Promise<void> | undefined;
  // A test may close the program itself, and the hook closes it again at the end. Both get the
  // same promise, so the program closes once.
  const close = () => (closing ??= program.close());
  onTestFinished(close);
  const screen = salesScreen(program.page);
  await program.page.setViewport(smallWindow);
  await program.page.waitForSelector("body:not([aria-busy])");
  return { ...program, ...screen, close, status: () => screen.textOf("#microInvoiceStatus") };
}

/** A business in the VAT system with one register, and further `settings`. */
export async function enterBusiness(
  { press, fill }: Workshop,
  settings: Record<string, string> = {},
): Promise<void> {
  await press("#settings");
  await press("#addBusinessRegister");
  // Values are entered in this order. A setting with one of these selectors replaces the value in
  // its place; others follow at the end.
  await fill({
    "#businessName": sampleBusiness.name,
    "#businessOib": sampleBusiness.oib,
    "#businessAddress": sampleBusiness.address,
    "#businessIban": sampleBusiness.iban,
    "#businessVatStatus": "inside",
    "#businessEInvoiceProvider": "eposlovanje",
    '.register-row [name="name"]': "Radionica",
    '.register-row [name="premise"]': "POS1",
    ...settings,
  });
  await press("#confirmCompanySettings");
}

export async function openWorkshop(
  configuration: object = {},
  settings: Record<string, string> = {},
): Promise<Workshop> {
  const shop = await startWorkshop({ configuration });
  await enterBusiness(shop, settings);
  return shop;
}

/** Loads the certificate for real invoices in the settings. */
export async function loadCertificate(shop: Workshop, p12File: string): Promise<void> {
  await shop.press("#settings");
  const window = await shop.windowOpenedBy(() => shop.press("#loadFiscalCertificate"));
  await submitCertificate(shop, window, p12File);
  // Taking the texts out leaves an empty list, so the next check sees new messages alone.
  await expect
    .poll(() => shop.messages.splice(0))
    .toEqual(["Produkcijski certifikat je provjeren i spremljen."]);
  await window.close();
  await shop.press("#closeSettings");
}
