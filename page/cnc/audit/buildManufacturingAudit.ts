/*
 * Turns an element and its 3D model into one record of parts, markers and checks. Boxes become
 * parts first, then markers are linked to part faces, and the linked ones are written back into
 * their parts. The cut list, joint evidence and D60 checks all read that same `parts` array, so
 * the steps that change parts come before the record is assembled. Doubtful data ends up as
 * findings; a missing element or model is the one case that throws here.
 */
import type { PartLine } from "../../elements/partListRecords";
import type { CncItem } from "../cncItem";
import { auditSavedCncSettings, type SavedSettingsAudit } from "../d60/auditSavedCncSettings";
import { buildD60BottomJoints, type D60Joints } from "../d60/buildD60BottomJoints";
import { buildD60SeamMap, type SeamMap } from "../d60/buildD60SeamMap";
import { type D60ReferenceAudits, d60ReferenceAudits } from "../d60/d60ReferenceAudits";
import { replayD60Seams, type SeamReplay } from "../d60/replayD60Seams";
import { faces } from "../faces";
import type { PartBox } from "../partBox";
import { auditMachineFaces, type MachineFaceAudit } from "./auditMachineFaces";
import type {
  AuditFinding,
  CncModel,
  ManufacturingPart,
  PartRole,
  PreviewMarkerLink,
} from "./auditRecords";
import { classifyPartRole } from "./classifyPartRole";
import { collectLegacyJointEvidence, type JointEvidence } from "./collectLegacyJointEvidence";
import { type JointEngineAudit, runJointEngine } from "./jointEngine";
import { type CutListLink, type EdgeSplitter, linkCutListEdges } from "./linkCutListEdges";
import { linkMarker, resolveLink, toXyz } from "./linkMarker";

/** The read-only manufacturing record of one element: its parts, its markers on their faces, checks. */
export interface ManufacturingAudit extends D60ReferenceAudits {
  schema: "veltrano.manufacturing-audit.v6";
  item: { id: string; model: string | null; name: string | null };
  units: "mm";
  parts: ManufacturingPart[];
  /**
   * Null when the caller passes no edge splitter, which differs from a linking that matched
   * nothing.
   */
  cutListAudit: Omit<CutListLink, "findings"> | null;
  cncPreviewAudit: {
    operations: PreviewMarkerLink[];
    linkedCount: number;
    unresolvedCount: number;
    status: string;
  };
  machineFaceAudit: MachineFaceAudit;
  jointEngineAudit: JointEngineAudit;
  legacyJointEvidence: JointEvidence;
  d60JointMap: SeamMap;
  d60JointReplayAudit: SeamReplay;
  d60IndependentBottomAudit: D60Joints;
  d60SavedCncSettingsAudit: SavedSettingsAudit;
  findings: AuditFinding[];
  warnings: string[];
}

/**
 * Without `lines` and `splitEdges` the audit still runs, but the parts keep their initial edge
 * status and `edges` stays null.
 */
export function buildManufacturingAudit(
  item: CncItem | null,
  model: CncModel | null,
  lines: readonly PartLine[] = [],
  splitEdges?: EdgeSplitter,
): ManufacturingAudit {
  if (!item || !model) throw new Error("Nedostaje element ili njegov 3D model.");
  const { parts, findings } = manufacturingParts(item, model.boxes);
  // Pairs by index, which works because `manufacturingParts` pushes exactly one part per box, in
  // the order of the boxes. Skipping or sorting boxes there would attach markers to the wrong
  // panels.
  const panels = parts.map((part, index) => ({ part, box: model.boxes[index] }));
  const markers = model.markers.map((marker) => linkMarker(marker, panels));
  // A marker that can't be resolved to one face of one part drops out here, yet it stays in
  // `markers` and is counted as unresolved below.
  const linked = markers.flatMap((marker) => resolveLink(parts, marker) ?? []);
  // Changes the part objects in place, so the machining shows up in the returned `parts`. Parts
  // without a linked marker keep the empty list and the initial status.
  for (const { part, type, face, localPointMm, diameterMm, depthMm } of linked) {
    part.machining.push({
      type,
      face,
      localPointMm,
      diameterMm,
      depthMm,
      status: "preview-unverified",
    });
    part.machiningStatus = "Geometrijski povezane oznake; nije CNC izvoz";
  }
  const unresolvedCount = markers.length - linked.length;
  // Linking also writes the edges and their status onto the parts; the returned counts and
  // findings serve the summary.
  const cutList = splitEdges && linkCutListEdges(parts, lines, splitEdges);
  const evidence = collectLegacyJointEvidence(parts, markers);
  // Needs the evidence from the line before, and the replay in the returned record needs this seam
  // map in turn.
  const seamMap = buildD60SeamMap(item.model, parts, evidence);
  // Kept in a variable because its `selection` also feeds the reference audits below.
  const savedSettings = auditSavedCncSettings(item, parts, markers);

  // `linkedCount` and `unresolvedCount` add up to the number of markers. Stored joints that are
  // not a list count as none. Findings keep a fixed order: part identity, open questions, cut
  // list.
  return {
    schema: "veltrano.manufacturing-audit.v6",
    item: { id: item.id, model: item.model ?? item.kind ?? null, name: item.name ?? null },
    units: "mm",
    parts,
    cutListAudit: cutList
      ? { linkedCount: cutList.linkedCount, unmatchedCutListCopies: cutList.unmatchedCutListCopies }
      : null,
    cncPreviewAudit: {
      operations: markers,
      linkedCount: linked.length,
      unresolvedCount,
      status: "Geometrijski audit CNC oznaka po lokalnim plohama; nije CNC izvoz",
    },
    machineFaceAudit: auditMachineFaces(parts, markers),
    jointEngineAudit: runJointEngine(parts, Array.isArray(item.cncJoints) ? item.cncJoints : []),
    legacyJointEvidence: evidence,
    d60JointMap: seamMap,
    d60JointReplayAudit: replayD60Seams(parts, markers, seamMap),
    d60IndependentBottomAudit: buildD60BottomJoints(parts, item.cncIndependentBottomStyles ?? {}),
    d60SavedCncSettingsAudit: savedSettings,
    ...d60ReferenceAudits(item, parts, markers, savedSettings.selection),
    findings: [...findings, ...openQuestions(parts, unresolvedCount), ...(cutList?.findings ?? [])],
    warnings: [
      "ABS se preuzima isključivo za jednoznačno uparene retke krojne liste.",
      "CNC oznake nisu strojno provjerene niti pretvorene u izvozne operacije.",
    ],
  };
}

/**
 * Roles without an entry, such as `THIN_HORIZONTAL_PANEL` and `UNVERIFIED`, fall back to the
 * template id of the box.
 */
const templateIds: Partial<Record<PartRole, string>> = {
  SIDE: "SIDE_PANEL",
  BOTTOM: "CABINET_BOTTOM",
  TOP: "CABINET_TOP",
  SHELF: "ADJUSTABLE_SHELF",
  HARDBOARD_BACK: "HARDBOARD_BACK",
  TIE: "TIE",
  FRONT: "DOOR_FRONT",
};

/**
 * Makes one part per box, in order, with edges and machining still empty for the later steps to
 * fill. Ids and numbers depend on the parts already pushed, so the order of the boxes decides
 * them.
 */
function manufacturingParts(item: CncItem, boxes: readonly PartBox[]) {
  const parts: ManufacturingPart[] = [];
  const findings: AuditFinding[] = [];
  for (const box of boxes) {
    const { centre, size, axes } = box.own;
    const { role, name, confidence, mismatch } = classifyPartRole(box.name || box.id, toXyz(size));
    // Compares the raw key, not the id, so a third box with the same key is also seen as repeated.
    // The first keeps the plain key; a later one gets its place in the list, for example `pod-1#9`
    // for the ninth box.
    const isRepeated = parts.some(({ partKey }) => partKey === box.id);
    const id = isRepeated ? `${box.id}#${parts.length + 1}` : box.id;
    // Numbers run separately for each role: with one SIDE already in the list, the next becomes
    // `side-2`, whatever lies between them.
    const sameRole = parts.filter(({ structuralRole }) => structuralRole === role);
    const legacyName = box.slotName ?? box.id;
    // An empty material name counts as missing too, which sets the source text and later raises
    // the material warning.
    const materialRef = materialOf(item, role) || null;
    parts.push({
      id,
      partKey: box.id,
      manufacturingId: `${role.toLowerCase()}-${sameRole.length + 1}`,
      name,
      legacyName,
      templateId: templateIds[role] ?? box.templateId,
      legacyTemplateId: box.templateId,
      structuralRole: role,
      roleConfidence: confidence,
      dimensionsMm: toXyz(size),
      centerInElementMm: toXyz(centre),
      localAxesInElement: { x: toXyz(axes.x), y: toXyz(axes.y), z: toXyz(axes.z) },
      faces,
      materialRef,
      materialSource: materialRef ? "item / klasifikacija 3D dijela" : "nedostaje",
      edges: null,
      edgesStatus: "Nije povezano s proračunom kantiranja",
      machining: [],
      machiningStatus: "Nema povezanih vizualnih CNC oznaka",
      source: "3D mesh geometry – read only",
    });
    // Only informs: the part already carries the name that fits its shape, and the finding keeps
    // the earlier name beside it.
    if (mismatch) {
      const issue = "Proizvodni identitet normaliziran bez izmjene izvornog FX ključa";
      findings.push({
        severity: "info",
        partId: id,
        issue,
        previousName: legacyName,
        identifiedAs: name,
      });
    }
    if (isRepeated)
      findings.push({ severity: "warning", partId: id, issue: "Dupli partKey u 3D prikazu" });
  }
  return { parts, findings };
}

/**
 * The hardboard back has a fixed material, whatever the item says. Every role other than that and
 * FRONT takes the corpus material, unverified parts included.
 */
function materialOf(item: CncItem, role: PartRole): string | undefined {
  if (role === "HARDBOARD_BACK") return "Lesonit 3 mm";
  return role === "FRONT" ? item.frontMaterial : item.corpusMaterial;
}

/**
 * Gives at most one warning per question, not one per part or marker, with the count or the part
 * ids as details where they are known.
 */
function openQuestions(
  parts: readonly ManufacturingPart[],
  unresolvedCount: number,
): AuditFinding[] {
  const findings: AuditFinding[] = [];
  const warn = (issue: string, details = {}) =>
    findings.push({ severity: "warning", issue, ...details });
  const partIds = parts.filter((part) => part.roleConfidence === "unverified").map(({ id }) => id);
  if (unresolvedCount > 0)
    warn("CNC oznake bez jednoznačne geometrijske veze", { count: unresolvedCount });
  if (partIds.length > 0) warn("Konstrukcijski identitet zahtijeva potvrdu izvora", { partIds });
  if (parts.some(({ materialRef }) => !materialRef)) warn("Nedostaje materijal nekih komada");
  return findings;
}
