import type { ProjectRecord } from "./projectRecord";

/** A project from a stored text or a file. Its items are checked where they are built, one by one. */
export function readProjectRecord(value: unknown): ProjectRecord {
  const project = value as ProjectRecord | null;
  const isProject =
    Array.isArray(project?.items) &&
    project.items.every((item) => typeof item === "object" && item !== null);
  if (!isProject) throw new Error("Projekt nema ispravan popis elemenata.");
  if (typeof project.name !== "string") project.name = "Novi projekt";
  return project;
}
