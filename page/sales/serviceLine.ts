import type { InvoiceLine, LineKind } from "./salesRecords";

export type ServiceKind = Exclude<LineKind, "project">;

export const lineKindLabels = {
  project: "Projekt",
  delivery: "Dostava",
  installation: "Montaža",
  custom: "Stavka",
} as const satisfies Record<LineKind, string>;

/** A new line that is no project; the user names a custom one. */
export function serviceLine(kind: ServiceKind, lineId: string): InvoiceLine {
  const name = kind === "custom" ? "" : lineKindLabels[kind];
  return { kind, lineId, name, unitPrice: "", kpd: "" };
}
