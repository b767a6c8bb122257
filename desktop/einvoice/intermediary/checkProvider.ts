/*
 * Checks an issuer's credentials with one request to the chosen intermediary's test service.
 * Inputs are checked first, then the shared helper sends the request and turns network failures
 * and HTTP errors into messages for the user. ePoslovanje must answer with the issuer's own OIB,
 * while for MER a list is proof enough.
 */
import { hasOibForm } from "../../../page/sales/invoiceRules/validOib";
import { connectionError } from "../../connectionError";
import { readRecord, readText } from "../../readRequest";
import { defaultSettings, type EInvoiceSettings } from "../eInvoiceSettings";
import { bareOib } from "./answers";
import { jsonOf, requestOptions, type Transport } from "./client";

/** ePoslovanje needs only the key. For MER, `key` is the password. */
export interface ProviderCredentials {
  key?: string;
  username?: string;
  softwareId?: string;
}

const timeoutMs = 12_000;

/** Throws unless the intermediary's test service accepts the credentials for this issuer. */
export async function checkProvider(
  provider: string,
  credentials: ProviderCredentials,
  issuerOib: string,
  transport: Transport = fetch,
  { testBase, merQueryAddress }: EInvoiceSettings = defaultSettings,
): Promise<void> {
  if (!hasOibForm(issuerOib)) throw new Error("Prvo spremi OIB izdavatelja u postavkama.");

  async function ask(address: string, headers: Record<string, string>, payload?: object) {
    const options = requestOptions(headers, payload, timeoutMs);
    const response = await transport(address, options).catch((cause) => {
      throw connectionError("Testni servis nije dostupan.", "pokušaj ponovno.", cause);
    });
    // The status is judged before the body is read, so a refusal needs no JSON.
    if (!response.ok) throw new Error(`Testni servis odbio je provjeru (HTTP ${response.status}).`);
    return jsonOf(response);
  }

  if (provider === "eposlovanje") {
    const key = readText(credentials.key).trim();
    if (!key) throw new Error("Upiši testni API ključ.");
    const info = readRecord(await ask(`${testBase}company/info`, { Authorization: key }));
    // The first of the three names that isn't null or undefined is compared, so a wrong oib is not
    // rescued by a matching vatId.
    if (bareOib(info.oib ?? info.OIB ?? info.vatId) !== issuerOib) {
      throw new Error("OIB testnog računa nije potvrđen.");
    }
  } else if (provider === "mer") {
    // merQuery runs before ask is called, so an empty field throws without a request. A body that
    // isn't JSON arrives as undefined and fails the array test.
    const answer = await ask(merQueryAddress, {}, merQuery(credentials, issuerOib));
    if (!Array.isArray(answer)) throw new Error("Neočekivan odgovor MER-a.");
  } else {
    throw new Error("Odaberi posrednika.");
  }
}

function merQuery({ username, key, softwareId }: ProviderCredentials, issuerOib: string): object {
  const login = {
    Username: readText(username).trim(),
    Password: readText(key), // blanks can be part of it
    SoftwareId: readText(softwareId).trim(),
  };
  if (Object.values(login).includes("")) {
    throw new Error("Upiši testno korisničko ime, lozinku i Software ID.");
  }
  // No document has the highest id, so the answer is an empty list.
  return { ...login, CompanyId: issuerOib, ElectronicId: 2 ** 31 - 1 };
}
