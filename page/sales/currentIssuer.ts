import type { BusinessProfile } from "../shell/settingsRecords";
import { validOib } from "./invoiceRules/validOib";

/**
 * The settings' profile, unless the document's copy names another issuer: then only the copy is known. A
 * mistyped OIB, which the settings once took, names nobody.
 */
export const currentIssuer = (copy: BusinessProfile, settings: BusinessProfile): BusinessProfile =>
  !validOib(copy.oib) || settings.oib === copy.oib ? settings : copy;

/**
 * The business on an offer or invoice that is opened again before it is issued: today's profile, since an
 * account may be mistyped or closed. The VAT status stays, because the prices were agreed under it.
 */
export function reopenedBusiness(
  copy: BusinessProfile,
  settings: BusinessProfile,
): BusinessProfile {
  const current = currentIssuer(copy, settings);
  const { inVatSystem, defaultVatRate } = copy.inVatSystem === undefined ? current : copy;
  return structuredClone({ ...current, inVatSystem, defaultVatRate });
}
