/*
 * Takes a test through the company settings on the page itself and hands back the methods of the
 * program and of the screen as one object, ready for work with invoices.
 */
import { onTestFinished } from "vitest";
import { openProgram } from "./openProgram";
import { smallWindow } from "./roomOnScreen";
import { salesScreen } from "./salesScreen";
import { sampleBusiness } from "./sampleDocuments";

/** Opens the program and enters a business in the VAT system with one register, and further `settings`. */
export async function openWorkshop(
  configuration: object = {},
  settings: Record<string, string> = {},
) {
  const program = await openProgram({ configuration });
  // Registered before the first step on the page, so a failure below still closes the program.
  // This needs a running test.
  onTestFinished(program.close);
  const screen = salesScreen(program.page);
  await program.page.setViewport(smallWindow);
  await program.page.waitForSelector("body:not([aria-busy])");
  await screen.press("#settings");
  await screen.press("#addBusinessRegister");
  // `settings` comes last, so an entry for a selector named here, such as `#businessVatStatus`,
  // replaces this value.
  await screen.fill({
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
  await screen.press("#confirmCompanySettings");
  return { ...program, ...screen, status: () => screen.textOf("#microInvoiceStatus") };
}
