import type { BusinessProfile } from "../shell/settingsRecords";
import { validOib } from "./invoiceRules/validOib";

/** The settings' profile, unless the document's copy names another issuer: then only the copy is known. */
export function currentIssuer(copy: BusinessProfile, settings: BusinessProfile): BusinessProfile {
  // The settings once took any text as OIB, and it was corrected since.
  const isMistyped = !validOib(copy.oib) && copy.name === settings.name;
  return !copy.oib || copy.oib === settings.oib || isMistyped ? settings : copy;
}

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
