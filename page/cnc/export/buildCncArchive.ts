/*
 * Turns a prepared export into the bytes and file name of one ZIP. It first checks that the plan
 * and the neutral job agree on the number of operations, then writes the programs, the drawings of
 * skipped operations and three JSON reports. Nothing is saved here; the caller gets the result in
 * memory.
 */
import { writeCncProgram } from "../formats";
import { buildLamelloInspection } from "./buildLamelloInspection";
import { buildSkippedOperationPreviews } from "./buildSkippedOperationPreviews";
import { buildStoredZip } from "./buildStoredZip";
import { type CncExport, simulationWarning } from "./prepareCncExport";

const neutralFile = "PUNI-CNC-NALOG-NEUTRALNI.json";

const jsonEntry = (name: string, record: unknown) => ({
  name,
  content: JSON.stringify(record, null, 2),
});

/** The ZIP with the programs, drawings of what they lack, and the reports. */
export function buildCncArchive(prepared: CncExport): {
  fileName: string;
  bytes: Uint8Array<ArrayBuffer>;
} {
  const { elementName, format, job, plan, files } = prepared;
  const inSetups = job.setups.flatMap(({ operations }) => operations).length;
  // The plan, the job's own count and the sum over its setups must be equal. A job of 44
  // operations with 43 in its setups is refused before any entry is written.
  if (plan.totalOperations !== job.operationCount || inSetups !== job.operationCount) {
    throw new Error("nepotpun neutralni nalog.");
  }
  // Entries are listed in the order in which they should appear in the archive. The neutral job
  // leaves out faceSizeMm from each setup. Drawings are made from plan.skipped, while the report
  // lists prepared.skipped and adds its length to the exported count for the total.
  const bytes = buildStoredZip([
    ...files.map(({ name, program }) => ({ name, content: writeCncProgram(format.id, program) })),
    ...buildSkippedOperationPreviews(job, plan.skipped),
    jsonEntry("LAMELLO-20-KONTROLA.json", buildLamelloInspection(job)),
    jsonEntry(neutralFile, {
      schema: job.schema,
      element: elementName,
      units: "mm",
      operationCount: job.operationCount,
      note: "Sadrži sve operacije i strane obrade; NIJE izvršivi CNC program.",
      setups: job.setups.map(({ faceSizeMm, ...setup }) => setup),
    }),
    jsonEntry("IZVJESTAJ-O-IZVOZU.json", {
      format: format.name,
      element: elementName,
      partCount: files.length,
      exportedOperationCount: prepared.exportedOperationCount,
      totalOperations: prepared.exportedOperationCount + prepared.skipped.length,
      skipped: prepared.skipped,
      warning:
        "RAZVOJNI TEST: prije proizvodnje provjeriti svaki program u odgovarajućem CNC softveru. Preskočene obrade nisu sadržane u izvoznim datotekama.",
      neutralOperationCount: job.operationCount,
      neutralFile,
      notGenerated: prepared.notGenerated,
      simulationOnly: { warning: simulationWarning, files: prepared.simulationFiles },
      changedThicknesses: prepared.changedThicknesses,
      mirroredFiles: prepared.mirroredFiles,
      partNames: prepared.partNames,
      cautions: prepared.cautions,
    }),
  ]);
  // An empty name becomes "element", and each run of characters other than ASCII letters, digits,
  // underscore or hyphen becomes one hyphen.
  const stem = (elementName || "element").replace(/[^\w-]+/g, "-");
  return { fileName: `VT-${stem}-${format.id}-CNC-TEST.zip`, bytes };
}
