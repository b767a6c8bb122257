import { is } from "../valueChecks";
import { migrateDbsOrientation } from "./migrations";
import type { OfferCostSnapshot } from "./offerPrice";
import type { ProjectRecord } from "./projectRecord";
import type { ProjectSummary } from "./projectSummary";
import { readProjectRecord } from "./readProjectRecord";
import { asStored } from "./unreadableItem";

export type Point = [x: number, y: number, z: number];

/** From where the project was seen when it was saved. */
export interface ProjectView {
  camera?: Point;
  target?: Point;
}

/** The contents of a project file. */
export interface ProjectDocument {
  format: string;
  version: number;
  application: string;
  applicationVersion: string;
  worktopLayoutVersion: number;
  exportedAt: string;
  project: ProjectRecord;
  offerCostSnapshot: OfferCostSnapshot | null;
  offerPresentation: ProjectSummary | null;
  view: ProjectView;
}

const worktopLayoutVersion = 2;

export const isProjectFormat = (format: unknown): boolean =>
  format === "veltrano-project" || format === "ombrel-namjestaj-project";

type DocumentContent = Pick<
  ProjectDocument,
  "project" | "offerCostSnapshot" | "offerPresentation" | "view"
>;

/** The project inside is a copy: later edits must not reach a file that is being written. */
export function createProjectDocument(content: DocumentContent, now: Date): ProjectDocument {
  return {
    format: "veltrano-project",
    version: 1,
    application: "Veltrano",
    applicationVersion: "0.55.74",
    worktopLayoutVersion,
    exportedAt: now.toISOString(),
    project: JSON.parse(
      JSON.stringify({ ...content.project, items: content.project.items.map(asStored) }),
    ),
    offerCostSnapshot: content.offerCostSnapshot,
    offerPresentation: content.offerPresentation,
    view: content.view,
  };
}

export interface OpenedDocument {
  project: ProjectRecord;
  view: ProjectView;
  /** Milliseconds since 1970; 0 when the file doesn't say. */
  writtenAt: number;
}

/** Copying and storing recurse, and overflow the stack some thousand levels down. No project has twenty. */
const maxNesting = 100;

const isNestedWithin = (levels: number, value: unknown): boolean =>
  typeof value !== "object" ||
  value === null ||
  (levels > 0 && Object.values(value).every((member) => isNestedWithin(levels - 1, member)));

/** The project of a file, migrated and ready to take the open one's place; throws for any other value. */
export function readProjectDocument(value: unknown): OpenedDocument {
  const document = value as Partial<ProjectDocument> | null;
  if (!isProjectFormat(document?.format) || !isNestedWithin(maxNesting, document)) {
    throw new Error("Datoteka nije projekt.");
  }
  const project = readProjectRecord(document?.project);
  if (Number(document?.worktopLayoutVersion ?? 0) < worktopLayoutVersion) keepWorktops(project);
  project.selected ||= project.items[0]?.id ?? null;
  project.items.forEach(migrateDbsOrientation);
  return {
    project,
    view: { camera: readPoint(document?.view?.camera), target: readPoint(document?.view?.target) },
    writtenAt: Date.parse(document?.exportedAt ?? "") || 0,
  };
}

/** Worktops laid by earlier rules keep the pieces that were cut for them. */
function keepWorktops(project: ProjectRecord) {
  for (const item of project.items) {
    if (item.type !== "worktop" || !item.segments?.length) continue;
    Object.assign(item, { preserveSavedSegments: true, autoLayout: false });
  }
}

function readPoint(value: unknown): Point | undefined {
  const isPoint = Array.isArray(value) && value.length === 3 && value.every(is.number);
  return isPoint ? (value as Point) : undefined;
}

/** Distinguishes two projects of one name in the documents folder. */
export function projectIdStem(id: string | undefined): string {
  return (id ?? "").replace(/[^\w-]/g, "").slice(0, 8) || "projekt";
}
