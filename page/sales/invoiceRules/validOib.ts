/** The check digit of a Croatian tax number follows ISO 7064, MOD 11,10. Callers trim the text. */
export function validOib(value: unknown): boolean {
  const text = String(value);
  if (!hasOibForm(text)) return false;
  let carry = 10;
  for (const digit of text.slice(0, 10)) carry = (2 * ((carry + Number(digit)) % 10 || 10)) % 11;
  return (11 - carry) % 10 === Number(text[10]);
}

/** Eleven digits, whatever the check digit. */
export const hasOibForm = (text: string): boolean => /^\d{11}$/.test(text);
