/*
 * Adds worktops, double bottoms and plinths to a project. Each function changes the items of the
 * record in place and returns the item concerned, with ids from the caller's newId. They differ on
 * repeated calls: a worktop or double bottom that exists is used again, while a plinth is added
 * each time.
 */
import {
  defaultDecor,
  type ProjectItem,
  type ProjectRecord,
} from "../../../shell/project/projectRecord";
import { isUpperUnit } from "../../units/upperUnits";
import { setWorktopThickness } from "./setWorktopThickness";

/** A project that has a worktop already only gets the new thickness. */
export function addWorktop(
  { items }: ProjectRecord,
  thickness: number,
  newId: () => string,
): ProjectItem {
  const worktops = items.filter((item) => item.type === "worktop");
  if (worktops.length === 0) {
    // The filtered list is a new array, so the worktop goes into it for the loop below and into
    // items for the project.
    worktops.push({ id: newId(), type: "worktop", material: "F206 ST9", autoLayout: true });
    items.push(worktops[0]);
  }
  for (const worktop of worktops) setWorktopThickness(worktop, thickness);
  return worktops[0];
}

export function addDoubleBottom(
  { items, defaults }: ProjectRecord,
  newId: () => string,
): ProjectItem {
  // Checked before anything changes, as the layout of a double bottom is null without an upper
  // unit.
  if (!items.some(isUpperUnit)) throw new Error("Prvo dodaj gornje elemente (G ili GOLA).");
  const existing = items.find(({ type }) => type === "doubleBottom");
  // The existing one is returned as it is, without taking over the present default material.
  if (existing) return existing;
  const doubleBottom: ProjectItem = {
    id: newId(),
    type: "doubleBottom",
    name: "Dodatni pod gornjih elemenata",
    thickness: 18,
    height: 18,
    material: defaults?.frontMaterial || defaultDecor,
    autoLayout: true,
    segments: [],
  };
  items.push(doubleBottom);
  return doubleBottom;
}

export function addPlinth({ items, defaults }: ProjectRecord, newId: () => string): ProjectItem {
  const plinth: ProjectItem = {
    id: newId(),
    type: "plinth",
    name: "Cokl",
    width: 0,
    height: 95,
    depth: 18,
    material: defaults?.frontMaterial || defaultDecor,
    autoLayout: true,
    x: 0,
    y: 0,
    z: 0,
    rotation: 0,
  };
  items.push(plinth);
  return plinth;
}

/** Plinths that lay themselves all take the same place, so the second one can't be seen. */
export function doublePlinthWarning({ items }: ProjectRecord): string {
  // A missing autoLayout counts as laid. Call this after addPlinth: before it, a single existing
  // plinth gives no warning.
  const laid = items.filter((item) => item.type === "plinth" && item.autoLayout !== false);
  return laid.length > 1
    ? "Novi cokl leži na postojećem i reže se još jednom. Premjesti ga ili poništi naredbu."
    : "";
}
