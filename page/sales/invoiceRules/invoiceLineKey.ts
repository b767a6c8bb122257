import type { InvoiceLine } from "../salesRecords";

/**
 * A project can be on a document once, whichever offer it comes from; service lines are identified by
 * their offer and their own id.
 */
export function invoiceLineKey(line: Partial<InvoiceLine>): string {
  const kind = line.kind || "project";
  switch (kind) {
    case "project":
      if (!line.projectId) throw new Error("Stavka nema projekt.");
      return `project:${line.projectId}`;
    case "custom":
    case "delivery":
    case "installation":
      if (line.lineId) return `service:${line.offerId ?? ""}:${line.lineId}`;
      throw new Error(
        kind === "custom" ? "Stavka nema oznaku." : "Stavka dostave ili montaže nema oznaku.",
      );
    default:
      throw new Error("Nepoznata vrsta stavke računa.");
  }
}

/** The members that identify a validated line. */
export function lineIdentity({ kind, projectId, lineId }: Partial<InvoiceLine>) {
  return {
    kind: kind || "project",
    ...(projectId ? { projectId: String(projectId) } : { lineId: String(lineId) }),
  } satisfies Partial<InvoiceLine>;
}
