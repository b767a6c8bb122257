/*
 * Matches manufactured parts with the rows of a cut list, so that a matched part carries the edge
 * banding of its row. The rows are first expanded into single copies in one set. Parts then take
 * their turn in list order: each filters the set by size and material and ranks the remainder by
 * name. A match uses up one copy, so the order of the parts can change the result. A part without
 * a clear row gets null edges and a warning, and copies left in the set are returned as unmatched.
 */
import type { EdgeTapeSlots, PartLine } from "../../elements/partListRecords";
import { writtenThicknessMm } from "../../materials/materialText";
import { clamp } from "../../shell/arithmetic";
import { withoutAccents } from "../../shell/withoutAccents";
import type { AuditFinding, ManufacturingPart } from "./auditRecords";

export type EdgeSplitter = (line: PartLine) => EdgeTapeSlots;

export interface CutListLink {
  findings: AuditFinding[];
  linkedCount: number;
  unmatchedCutListCopies: { rowIndex: number; name: string; copy: number }[];
}

interface Copy {
  line: PartLine;
  rowIndex: number;
  /** From 1. */
  copy: number;
}

const mostCopies = 500;
/**
 * Compared with normalised words, so an entry must be lower case and without accents.
 */
const fillerWords = ["elementa", "element", "lijeva", "desna", "stranica", "bocna", "komad"];

/** Gives each part the edge banding of its line in the part list. It changes the parts in place. */
export function linkCutListEdges(
  parts: readonly ManufacturingPart[],
  lines: readonly PartLine[],
  splitEdges: EdgeSplitter,
): CutListLink {
  // A quantity that is missing or 0 gives no copies, and one above 500 gives 500.
  const free = new Set<Copy>(
    lines.flatMap((line, rowIndex) =>
      Array.from({ length: clamp(line.qty || 0, 0, mostCopies) }, (_, index) => ({
        line,
        rowIndex,
        copy: index + 1,
      })),
    ),
  );
  const findings: AuditFinding[] = [];
  for (const part of parts) {
    const candidates = [...free].filter(
      ({ line }) => sizesAgree(part, line) && materialsAgree(part, line),
    );
    // Without candidates this is -Infinity and best stays empty, which the next check catches.
    const topScore = Math.max(...candidates.map(({ line }) => nameScore(part.name, line.name)));
    const best = candidates.filter(({ line }) => nameScore(part.name, line.name) === topScore);
    // Rows are compared by identity: copies of one row are interchangeable, but two separate rows
    // that tie are ambiguous even when their contents are equal.
    if (best.length === 0 || best.some(({ line }) => line !== best[0].line)) {
      part.edges = null;
      part.edgesStatus =
        best.length > 0
          ? "Više odgovarajućih redaka krojne liste – potrebno potvrditi"
          : "Nema odgovarajućeg retka krojne liste";
      const candidateCount = candidates.length;
      findings.push({
        severity: "warning",
        partId: part.id,
        issue: part.edgesStatus,
        candidateCount,
      });
      continue;
    }
    free.delete(best[0]);
    copyEdges(part, best[0], splitEdges);
    part.edgesStatus =
      best.length > 1
        ? "Iz krojne liste – uparena jedna od jednakih kopija"
        : "Iz postojeće krojne liste – jednoznačno upareno";
    const { material } = best[0].line;
    // materialsAgree compares only two words of the part's material, so the whole text is checked
    // here. "Iverica bijela mat" links to "Iverica bijela 18 mm" but still gets this warning.
    if (
      part.materialRef &&
      material &&
      !normalise(material).includes(normalise(part.materialRef))
    ) {
      findings.push({
        severity: "warning",
        partId: part.id,
        issue: "Provjeriti dekor u krojnoj listi",
      });
    }
  }
  return {
    findings,
    linkedCount: parts.filter(({ edges }) => edges).length,
    unmatchedCutListCopies: [...free].map(({ rowIndex, line, copy }) => ({
      rowIndex,
      name: line.name,
      copy,
    })),
  };
}

function copyEdges(
  part: ManufacturingPart,
  { line, rowIndex, copy }: Copy,
  splitEdges: EdgeSplitter,
) {
  const { name, w, h } = line;
  part.edges = {
    sourceText: line.edges,
    columns: splitEdges(line),
    firstDimensionMm: w,
    secondDimensionMm: h,
    grain: line.grain ?? null,
  };
  part.cutListReference = {
    rowIndex,
    copy,
    name,
    material: line.material || null,
    dimensionsMm: [w, h],
  };
}

const normalise = (text: string) =>
  withoutAccents(text.toLowerCase())
    .replace(/[^a-z0-9]+/g, " ")
    .trim();

/**
 * Both sides are ordered from largest to smallest, so a part of 18 × 720 × 560 agrees with a row
 * of 560 × 720 in 18 mm. An unknown thickness is not compared.
 */
function sizesAgree({ dimensionsMm }: ManufacturingPart, line: PartLine): boolean {
  const sizes = dimensionsMm.toSorted((a, b) => b - a);
  const thickness = writtenThicknessMm(line.material) ?? line.thickness;
  const listed = [Math.max(line.w, line.h), Math.min(line.w, line.h), thickness];
  return listed.every((size, index) => size === undefined || Math.abs(size - sizes[index]) <= 1.1);
}

function materialsAgree({ materialRef }: ManufacturingPart, line: PartLine): boolean {
  const [own, listed] = [normalise(materialRef ?? ""), normalise(line.material)];
  // A material that is empty on either side agrees with everything, since any string includes the
  // empty one.
  return listed.includes(own.split(" ").slice(0, 2).join(" ")) || own.includes(listed);
}

function nameScore(partName: string, lineName: string): number {
  const [own, listed] = [normalise(partName), normalise(lineName)];
  // Equal names score 10 and each shared word adds 3: "Polica gornja" against "Polica" gives 3.
  const shared = own
    .split(" ")
    .filter(
      (word) => word.length > 2 && !fillerWords.includes(word) && listed.split(" ").includes(word),
    );
  return (own === listed ? 10 : 0) + 3 * shared.length;
}
