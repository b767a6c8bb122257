/**
 * Normalises text typed into the operation readout: a minus goes to the front wherever it was typed,
 * and there is one decimal comma. "0," for a comma at the beginning.
 */
export function typedValue(text: string): string {
  const sign = text.includes("-") ? "-" : "";
  const [whole, ...decimals] = text.replace(/[^\d.,]/g, "").split(/[.,]/);
  if (decimals.length === 0) return sign + whole;
  return `${sign}${whole || "0"},${decimals.join("")}`;
}
