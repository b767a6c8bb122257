import type { BusinessProfile, FiscalRegister } from "../../shell/settingsRecords";

export const registerKey = ({ premise, device }: Pick<FiscalRegister, "premise" | "device">) =>
  `${premise}/${device}`;

export const isPremiseMark = (text: string): boolean => /^[A-Za-z\d]{1,20}$/.test(text);
export const isDeviceNumber = (text: string): boolean => /^[1-9]\d{0,19}$/.test(text);

/** A whole number from 1, without a leading zero, whose successor is still exact. */
export const isSequenceNumber = (text: string): boolean =>
  /^[1-9]\d*$/.test(text) && Number.isSafeInteger(Number(text) + 1);

/** Returns the list as it was given, or throws at the first invalid register. */
export function validateFiscalRegisters<List extends readonly FiscalRegister[]>(
  registers: List,
): List {
  const keys = new Set<string>();
  for (const register of registers) {
    const { name, premise = "", device = "", carryYear, lastIssuedNumber } = register;
    if (!name || !isPremiseMark(premise) || !isDeviceNumber(device)) {
      throw new Error("Upiši naziv blagajne, službenu oznaku prostora i broj naplatnog uređaja.");
    }
    if (keys.has(registerKey(register))) {
      throw new Error("Isti poslovni prostor i naplatni uređaj već su upisani.");
    }
    if ((carryYear || lastIssuedNumber) && !isCarryOver(register)) {
      throw new Error(
        "Za nastavak numeracije upiši godinu i zadnji izdani redni broj iz prethodne evidencije.",
      );
    }
    keys.add(registerKey(register));
  }
  return registers;
}

function isCarryOver({ carryYear = "", lastIssuedNumber = "" }: FiscalRegister): boolean {
  return /^\d{4}$/.test(carryYear) && isSequenceNumber(lastIssuedNumber);
}

/** A profile from before the list of registers has one premise and device instead. */
export function businessFiscalRegisters(business?: BusinessProfile | null): FiscalRegister[] {
  const { fiscalRegisters, fiscalPremise, fiscalDevice } = business ?? {};
  if (Array.isArray(fiscalRegisters)) return fiscalRegisters;
  if (!fiscalPremise) return [];
  return [{ name: fiscalPremise, premise: fiscalPremise, device: fiscalDevice || "1" }];
}
