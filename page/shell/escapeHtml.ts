const entities: Record<string, string> = { "&": "&amp;", "<": "&lt;", ">": "&gt;", '"': "&quot;" };

/** Text for HTML or XML and for attributes in double quotes; nothing gives the empty text. */
export function escapeHtml(value: unknown): string {
  return String(value ?? "").replace(/[&<>"]/g, (sign) => entities[sign]);
}
