import { elementFamilies, familyOf } from "../elements/families";
import type { PlanPoint } from "../elements/geometry";
import { roomCenter } from "../elements/wallPlacement";
import {
  type CabinetItem,
  defaultDecor,
  type ProjectItem,
  type ProjectRecord,
} from "../shell/project/projectRecord";

const kinds = new Map<string, ProjectItem>();
for (const { type, kinds: ofFamily = {} } of elementFamilies) {
  for (const [kind, fields] of Object.entries(ofFamily)) {
    if (kinds.has(kind)) throw new Error(`Vrsta „${kind}” upisana je u dvije obitelji elemenata.`);
    kinds.set(kind, { ...fields, type } as ProjectItem);
  }
}

/** Whether the palette's kind creates a new element. */
export const isItemKind = (kind: string): boolean => kinds.has(kind);

/**
 * The drop point; without one, the middle of the room or the camera's target, depending on the
 * family.
 */
export function newItemPlace(
  fields: Pick<ProjectItem, "type" | "model">,
  dropped: PlanPoint | null,
  lookedAt: PlanPoint,
  project: ProjectRecord,
): PlanPoint {
  const { x, z } =
    dropped ?? (familyOf(fields)?.startsInRoomCenter ? roomCenter(project) : lookedAt);
  return { x: Math.round(x), z: Math.round(z) };
}

/** A new element with the fields of its kind. */
export function newItem(
  kind: string,
  id: string,
  dropped: PlanPoint | null,
  lookedAt: PlanPoint,
  project: ProjectRecord,
): ProjectItem {
  const fields = kinds.get(kind);
  if (!fields) throw new Error(`Program ne poznaje vrstu elementa „${kind}”.`);
  const family = familyOf(fields);
  const at = { id, ...newItemPlace(fields, dropped, lookedAt, project) };
  const own = { ...structuredClone(fields), ...at };
  const item: ProjectItem =
    own.type === "cabinet"
      ? { ...newCabinet(project), ...own, name: `${own.name} · ${nextNumber(project.items)}` }
      : { y: 0, rotation: 0, ...own };
  return family?.create?.(item, project) ?? item;
}

/** Counts the cabinets, and goes on after the numbers that are in use since others were deleted. */
function nextNumber(items: readonly ProjectItem[]): number {
  const cabinets = items.filter(({ type }) => type === "cabinet");
  const used = new Set(cabinets.map(({ name = "" }) => Number(/· (\d+)/.exec(name)?.[1])));
  let number = cabinets.length + 1;
  while (used.has(number)) number += 1;
  return number;
}

/** Papers and lists tell furniture apart by its name, so a second "Krevet" is "Krevet · 2". */
export function nameApart(item: ProjectItem, items: readonly ProjectItem[]): void {
  const family = familyOf(item);
  const { name } = item;
  if (!name || !(family?.isCut || family?.isMetalFrame)) return;
  const isUsed = (wanted: string) => items.some((other) => other.name === wanted);
  for (let number = 2; isUsed(item.name!); number += 1) item.name = `${name} · ${number}`;
}

/** The defaults of a new cabinet, which its kind may override. */
function newCabinet({ defaults }: ProjectRecord): Omit<CabinetItem, "id" | "type" | "x" | "z"> {
  return {
    width: 600,
    height: 720,
    depth: 560,
    legHeight: 100,
    corpusMaterial: defaults?.corpusMaterial || defaultDecor,
    frontMaterial: defaults?.frontMaterial || defaultDecor,
    shelfType: "corpus",
    frontGrain: "vertical",
    rotation: 0,
    drawerSystem: "antaro",
    drawerLength: 500,
    shallowDrawerType: "M",
    deepDrawerType: "D",
    fdsOpening: "soft",
    fdsShallowType: "A",
    fdsDeepType: "D",
    drawerColor: "white",
  };
}
