import type { BusinessProfile } from "../../shell/settingsRecords";
import { compactIban, validateIban } from "../invoiceRules/iban";

/** A payment order in the form that Croatian banking apps scan. */
export interface Hub3Payment {
  iban: string;
  recipient: string;
  description: string;
  /** A payment without a reference number. */
  model: "HR99";
  payload: string;
}

interface Hub3Order {
  business: BusinessProfile;
  customerName?: string;
  number?: string;
  totalCents: number;
}

const amountDigits = 15;

export function buildHub3Payment({
  business,
  customerName = "",
  number = "",
  totalCents,
}: Hub3Order): Hub3Payment {
  const iban = compactIban(business.iban);
  if (!/^HR\d{19}$/.test(iban)) {
    throw new Error("Za barkod plaćanja upiši ispravan hrvatski IBAN u postavkama obrta.");
  }
  validateIban(iban);
  const recipient = hub3Text(business.name, 25);
  if (!recipient) throw new Error("Za barkod plaćanja upiši naziv obrta.");
  if (!Number.isInteger(totalCents) || totalCents < 1 || totalCents >= 10 ** amountDigits) {
    throw new Error("Barkod plaćanja prikazuje se za pozitivan iznos ponude.");
  }
  const description = hub3Text(`Ponuda ${number}`, 35);
  const model = "HR99";
  const amount = String(totalCents).padStart(amountDigits, "0");
  // A party is a name, a street and a place; the model is followed by a reference and a purpose code.
  const payer = [hub3Text(customerName, 30), "", ""];
  const payee = [recipient, hub3Text(business.address, 25), ""];
  const fields = ["HRVHUB30", "EUR", amount, ...payer, ...payee, iban, model, "", "", description];
  return { iban, recipient, description, model, payload: `${fields.join("\n")}\n` };
}

/** Only the characters that the standard allows. */
function hub3Text(text: string | undefined, length: number): string {
  return (text ?? "")
    .normalize("NFC")
    .replace(/[^A-Za-z\dČĆĐŠŽčćđšž,.:+?'()/-]+/g, " ")
    .trim()
    .slice(0, length);
}

/**
 * The UTF-8 bytes of a text in the byte compaction of PDF417 (ISO/IEC 15438), written as the generator's
 * raw codewords. HUB3 demands this mode, while the generator would mix modes to save room.
 */
export function pdf417ByteCodewords(text: string): string {
  const bytes = new TextEncoder().encode(text);
  const groupsEnd = bytes.length - (bytes.length % 6);
  const codewords = [groupsEnd === bytes.length ? 924 : 901];
  for (let start = 0; start < groupsEnd; start += 6) {
    const group = bytes.subarray(start, start + 6).reduce((value, byte) => value * 256 + byte, 0);
    for (let power = 4; power >= 0; power--) codewords.push(Math.floor(group / 900 ** power) % 900);
  }
  codewords.push(...bytes.subarray(groupsEnd));
  return codewords.map((codeword) => `^${String(codeword).padStart(3, "0")}`).join("");
}
