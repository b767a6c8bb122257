/** Without blanks and in upper case; the empty text when there is none. */
export function compactIban(value: unknown): string {
  return String(value ?? "")
    .replace(/\s/g, "")
    .toUpperCase();
}

/** Throws unless a compact IBAN has the form and the check digits of ISO 13616. */
export function validateIban(iban: string): void {
  let remainder = 0;
  for (const character of iban.slice(4) + iban.slice(0, 4)) {
    const value = Number.parseInt(character, 36);
    remainder = (remainder * (value > 9 ? 100 : 10) + value) % 97;
  }
  if (!/^[A-Z]{2}\d{2}[A-Z\d]{11,30}$/.test(iban) || remainder !== 1) {
    throw new Error("Provjeri IBAN u postavkama obrta.");
  }
}
