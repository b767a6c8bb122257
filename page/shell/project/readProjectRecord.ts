import { isRecord } from "../isRecord";
import { findBadField, is } from "../valueChecks";
import type { ProjectRecord } from "./projectRecord";

const orNull = (check: (value: unknown) => boolean) => is.either(check, is.oneOf(null));

const storedProject = {
  items: is.required(is.list(isRecord)),
  defaults: orNull(
    is.record({
      ...{ corpusMaterial: is.text, frontMaterial: is.text },
      ...{ roomLength: is.sizeOrZero, roomWidth: is.sizeOrZero, roomHeight: is.sizeOrZero },
      wallDepth: is.sizeOrZero,
    }),
  ),
  optimizerPrefs: orNull(
    is.record({
      ...{ disabledGroups: is.list(is.text), excludedPieces: is.list(is.text) },
      grainLocks: is.map(is.flag),
      ...{ disabledPieces: is.list(is.text), pieceMeanings: is.map(isRecord) },
    }),
  ),
};

/**
 * A project from a stored text or a file; throws when it is none. Its items get ids of their own; their
 * other fields are left to their families (`setAsideBadItems`).
 */
export function readProjectRecord(value: unknown): ProjectRecord {
  const badField = isRecord(value) ? findBadField(value, storedProject) : "project";
  if (badField) throw new Error(`Projekt nema ispravan podatak „${badField}”.`);
  const project = value as ProjectRecord;
  if (typeof project.name !== "string") project.name = "Novi projekt";
  if (!isId(project.id)) delete project.id;
  if (!isId(project.selected)) project.selected = null;
  if (!project.defaults) delete project.defaults;
  giveUniqueIds(project);
  return project;
}

/** Older projects number their items. */
const isId = (value: unknown) =>
  (typeof value === "string" && value !== "") || Number.isFinite(value);

/** Of two items with one id, only the first could be selected, changed or deleted. */
function giveUniqueIds({ items }: ProjectRecord): void {
  const taken = new Set<string>();
  for (const item of items) {
    if (!isId(item.id)) item.id = "element";
    while (taken.has(String(item.id))) item.id = `${item.id}-${taken.size}`;
    taken.add(String(item.id));
  }
}
