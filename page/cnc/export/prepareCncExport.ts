import { isSloped } from "../../elements/families/wardrobe/wardrobeHeights";
import type { PartLine } from "../../elements/partListRecords";
import { splitEdgeTapes } from "../../elements/parts/splitEdgeTapes";
import type { CabinetItem } from "../../shell/project/projectRecord";
import { safeFileName } from "../../shell/safeFileName";
import type { CncModel } from "../audit/auditRecords";
import { buildManufacturingAudit, type ManufacturingAudit } from "../audit/buildManufacturingAudit";
import { resolveLink } from "../audit/linkMarker";
import { type CncItem, usesCorpusB } from "../cncItem";
import { generationSkipped } from "../d60/auditSavedCncSettings";
import { d60SideName } from "../d60/d60Parts";
import { type Face, faceKey, faceWord, ontoFace, partById } from "../faces";
import { cncFormatOf } from "../formats";
import type { CncFormat, CncProgram } from "../formats/cncProgram";
import { buildLinkedMarkerJob } from "../job/buildLinkedMarkerJob";
import type { NeutralCncJob } from "../job/jobRecords";
import { entryOf } from "../measures";
import { runnerCaution } from "../preview/runners";
import { changedThicknesses } from "./changedThicknesses";
import { hasRunnerHoles, missingMachining, missingShapes } from "./missingMachining";
import { type CncProgramPlan, planCncPrograms } from "./planCncPrograms";

/** An export that waits for the user's confirmation. */
export interface CncExport {
  elementName?: string;
  format: CncFormat;
  job: NeutralCncJob;
  plan: CncProgramPlan;
  files: { name: string; program: CncProgram }[];
  exportedOperationCount: number;
  /** Operations that are in no program: the plan's, and those on a top unit behind the same doors. */
  skipped: { type: string; reason: string }[];
  /** Machining that the element needs and the job lacks. */
  notGenerated: string[];
  /** Programs that may only be simulated: they cut an edge's Lamello slots into the broad face. */
  simulationFiles: string[];
  /** Machined parts that are cut from another thickness, with both. */
  changedThicknesses: string[];
  /** Programs whose coordinates are a mirror image of the face as the machine sees it. */
  mirroredFiles: string[];
  /** The name of each machined part, by the id with which its files begin. */
  partNames: Record<string, string>;
  /** Sentences about holes that are exported although their place is in doubt. */
  cautions: string[];
}

/** Why nothing can be exported; the sentence is shown as it is. Other failures are thrown. */
export interface Refusal {
  refusal: string;
}

export const nothingToExport =
  "Odabrani element nema geometrijski povezane CNC operacije za izvoz.";

export function prepareCncExport(
  item: CncItem,
  { boxes, markers }: CncModel,
  lines: readonly PartLine[],
  formatId: string,
): CncExport | Refusal {
  const format = cncFormatOf(formatId);
  const unconfirmed = unconfirmedKind(item);
  if (unconfirmed) return { refusal: `Strojni CNC izvoz ${unconfirmed} nije potvrđen.` };

  // The upper hinges of doors that also cover a top unit sit on its sides, which aren't in this job.
  const onTopUnit = markers.filter(({ operation }) => operation.onTopUnit);
  const model = { boxes, markers: markers.filter((marker) => !onTopUnit.includes(marker)) };
  const audit = buildManufacturingAudit(item, model, lines, splitEdgeTapes);
  const job = "setups" in audit.d60NeutralJob ? audit.d60NeutralJob : markerJob(audit);
  if (job.unresolved?.length) {
    return {
      refusal: `CNC izvoz: oznake bez jednoznačno vezane plohe neće se izvesti (${job.unresolved.length}). Provjeri CNC pripremu elementa.`,
    };
  }
  if (job.operationCount === 0) return { refusal: nothingToExport };
  const plan = planCncPrograms(job, formatId);
  const { programs } = plan;
  if (programs.length === 0)
    return { refusal: `Nema obrada koje se mogu sigurno izvesti u ${format.name}.` };

  const files = programs.map((program) => ({
    name: `${fileStem(program, programs)}.${format.ext}`,
    program,
  }));
  // An edge program's board lies as its face program has it, so both are mirrored together.
  const mirroredParts = new Set(
    programs.filter((program) => isMirrored(program, item)).map(({ partId }) => partId),
  );
  const partNames = Object.fromEntries(
    job.setups.map(({ partId }) => [partId, partById(audit.parts, partId)!.name]),
  );
  return {
    elementName: item.name,
    format,
    job,
    plan,
    files,
    exportedOperationCount: programs.flatMap(({ operations }) => operations).length,
    skipped: [
      ...plan.skipped,
      ...onTopUnit.map(({ operation }) => ({ type: operation.type, reason: "ON_TOP_UNIT" })),
    ],
    notGenerated: [
      ...(job.source ? missingMachining(item, model) : referenceFindings(item, audit)),
      ...missingShapes(model),
    ],
    partNames,
    simulationFiles: files.filter(({ program }) => slotsEdge(program)).map(({ name }) => name),
    changedThicknesses: changedThicknesses(model.boxes, partNames),
    mirroredFiles: files
      .filter(({ program }) =>
        isBroad(program) ? isMirrored(program, item) : mirroredParts.has(program.partId),
      )
      .map(({ name }) => name),
    cautions: [
      hasRunnerHoles(model) && runnerCaution(item),
      programs.some(drillsEdge) && format.edgeDrillingCaution,
    ].filter((caution) => typeof caution === "string"),
  };
}

const isBroad = ({ operations }: CncProgram) => operations[0].broad;

const drillsEdge = (program: CncProgram) => !program.lamelloEdgeSimulation && !isBroad(program);

const slotsEdge = (program: CncProgram) => program.lamelloEdgeSimulation && !isBroad(program);

function unconfirmedKind(item: CncItem): string | null {
  if (item.type === "cabinet" && isSloped(item as CabinetItem)) return "kosog ormara";
  if (item.chestMount === "wall") return "viseće komode";
  return usesCorpusB(item) ? "korpusa B" : null;
}

/** Markers are drawn just off their faces, so that they can be seen; the job needs them on the face. */
function markerJob({ parts, cncPreviewAudit }: ManufacturingAudit): NeutralCncJob {
  const onTheirFaces = cncPreviewAudit.operations.map((marker) => {
    const link = resolveLink(parts, marker);
    if (!link) return marker;
    return {
      ...marker,
      localPointMm: ontoFace(link.part.dimensionsMm, link.face, link.localPointMm),
    };
  });
  return buildLinkedMarkerJob(parts, onTheirFaces);
}

function fileStem(program: CncProgram, programs: readonly CncProgram[]): string {
  const stem = `${program.partId}-${faceWord(program.face)}`;
  const sharesFace = programs.some(
    (other) => other !== program && faceKey(other) === faceKey(program),
  );
  return program.lamelloEdgeSimulation && sharesFace ? `${stem}-LAMELLO-SIMULACIJA` : stem;
}

/** Seen from outside, u and v of these faces form a left-handed pair. */
const leftHandedFaces: readonly Face[] = ["X-", "Y+", "Z-"];

function isMirrored(program: CncProgram, { flipX, flipY, flipZ }: CncItem): boolean {
  const isMirrorImage = [flipX, flipY, flipZ].filter(Boolean).length % 2 === 1;
  return isBroad(program) && leftHandedFaces.includes(program.face) !== isMirrorImage;
}

function referenceFindings(
  item: CncItem,
  { d60AuxiliaryAudit, d60SavedCncSettingsAudit }: ManufacturingAudit,
): string[] {
  const { findings = [], warnings } = d60SavedCncSettingsAudit;
  return [
    ...("findings" in d60AuxiliaryAudit ? d60AuxiliaryAudit.findings : []),
    ...findings.map(({ side, partId, issue }) =>
      [side ? d60SideName(item, side) : partId, issue].filter(Boolean).join(": "),
    ),
    ...warnings.filter((warning) => warning.endsWith(generationSkipped)),
  ];
}

/**
 * A part's id is the name of its slot, which in corner and tall units is another part's: the right
 * side's programs are called "pomicna-polica-…". Older ids also call the side at -x "left": the D3L's,
 * which are its own in English, are wrong only in that.
 */
function misnamedParts({ job, plan, partNames }: CncExport): string[] {
  const isMisnamed = (id: string) =>
    job.source === "geometry-linked-3d-markers"
      ? !id.startsWith(safeFileName(partNames[id]).toLowerCase())
      : `${id} ${partNames[id]}`.match(/-left Desn|-right Lijev/) !== null;
  // Skipped machining is drawn in control pictures, and their names begin with the part's id, too.
  return [...new Set([...plan.programs, ...plan.skipped].map(({ partId }) => partId))]
    .filter(isMisnamed)
    .map((id) => `${id} je ${partNames[id]}`);
}

export const simulationWarning =
  "Samo za simulaciju, NE POKREĆI NA STROJU: Lamello utori u rubu zapisani su kao utori u širokoj plohi i uništili bi ploču.";

/** The programs of one part together: "pod-1 (Xminus, Xplus)". */
function filesByPart({ files, format }: CncExport, names: readonly string[]): string {
  const byPart = new Map<string, string[]>();
  for (const { name, program } of files) {
    if (!names.includes(name)) continue;
    const rest = name.slice(program.partId.length + 1, -format.ext.length - 1);
    entryOf(byPart, program.partId, () => []).push(rest);
  }
  return [...byPart].map(([partId, rests]) => `${partId} (${rests.join(", ")})`).join(", ");
}

/** The question that the user answers before the archive is written. */
export function confirmationText(prepared: CncExport): string {
  const { format, files, exportedOperationCount, notGenerated, mirroredFiles } = prepared;
  const { simulationFiles, skipped } = prepared;
  const misnamed = misnamedParts(prepared);
  return [
    `Izvoz ${format.name}: datoteka ${files.length}, obrada ${exportedOperationCount}.`,
    simulationFiles.length > 0 &&
      `${simulationWarning} Datoteke (${simulationFiles.length}): ${filesByPart(prepared, simulationFiles)}.`,
    prepared.changedThicknesses.length > 0 &&
      `Debljina nije ista u programu i u krojnoj listi: ${prepared.changedThicknesses.join("; ")}. Uskladi je prije krojenja.`,
    mirroredFiles.length > 0 &&
      `Zrcalni programi: ${mirroredFiles.join(", ")}. Prije obrade ih zrcali u upravljačkom softveru stroja.`,
    skipped.length > 0 &&
      `Obrada koje taj format ne podržava (npr. Lamello/utor): ${skipped.length}. NEĆE biti u datotekama. Ovo nije kompletan CNC nalog.`,
    notGenerated.length > 0 && `Nije u nalogu: ${notGenerated.join("; ")}`,
    misnamed.length > 0 && `Nazivi datoteka ne prate nazive dijelova: ${misnamed.join("; ")}.`,
    ...prepared.cautions,
    "Svaku datoteku prije proizvodnje obvezno provjeri u upravljačkom softveru stroja. Nastaviti?",
  ]
    .filter(Boolean)
    .join("\n\n");
}
