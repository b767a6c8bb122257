/*
 * Damages one value at a time in sample project files and checks that the program copes. Each file
 * goes the way of an opened one: read, bad items set aside, drawn, shown in forms, and collected
 * into part lists. It must end as refused, as opened with the trouble named, or as whole. Errors
 * of any class but plain `Error` count as crashes and fail the test. The random numbers start from
 * a fixed seed, so a failure can be repeated.
 */
import { expect, test } from "vitest";
import { cutKinds, randomSettings } from "../../../tests/samples/randomSettings";
import { sampleRoom } from "../../../tests/samples/sampleKitchen";
import { contextOf } from "../../../tests/samples/sampleUnits";
import { elementForm } from "../../editor/elementForm";
import type { ElementContext } from "../../elements/elementFamily";
import { elementFamilies, familyOf } from "../../elements/families";
import { setAsideBadItems } from "../../elements/setAsideBadItems";
import { collectProjectPartLists } from "../../partlists/elementPartList";
import { seededRandom } from "../../production/solver/seededRandom";
import { createProjectDocument, readProjectDocument } from "../project/projectDocument";
import type { ProjectItem, ProjectRecord } from "../project/projectRecord";

/**
 * At most two kinds of each family that is not cut; families without kinds add none.
 */
const otherKinds = elementFamilies
  .filter(({ isCut }) => !isCut)
  .flatMap(({ kinds = {} }) => Object.keys(kinds).slice(0, 2));

/** A room with one element of the kind, changed in its form, and the runs that follow it. */
function fileOf(kind: string, seed: number): string {
  const [, { context }] = randomSettings(kind, 2, seed);
  const runs = (["worktop", "plinth", "doubleBottom"] as const).map((type) => ({ id: type, type }));
  const project = sampleRoom([...context.project.items, ...runs]);
  project.optimizerPrefs = { disabledGroups: [], excludedPieces: ["x"] };
  // Drawn once before writing, so the file holds the items as the families' `beforeRebuild` leaves
  // them.
  drawAll({ ...context, project });
  const content = { project, view: {}, offerCostSnapshot: null, offerPresentation: null };
  return JSON.stringify(createProjectDocument(content, new Date(0)));
}

/**
 * Undefined disappears from a record when written and becomes null in a list. 1e308 is still
 * finite, but multiplying it by 10 gives Infinity.
 */
const damages = [undefined, null, "abc", "", "600", -5, 0, 0.5, 1e9, 1e308, true, [], [[1]], {}];

/** Every place in a JSON value, as the record or list that holds it and its key there. */
const placesIn = (value: unknown): [Record<string, unknown>, string][] =>
  typeof value === "object" && value !== null
    ? Object.entries(value).flatMap(([key, member]) => [
        [value as Record<string, unknown>, key],
        ...placesIn(member),
      ])
    : [];

/** A sentence for the user is a plain Error; a TypeError or the like is a crash. */
function refusalOf(action: () => unknown): Error | null {
  try {
    action();
    return null;
  } catch (error) {
    // Looks behind a wrapping error, so a TypeError given as the cause of a plain one still counts
    // as a crash.
    const cause = (error as Error).cause ?? error;
    // Compares the constructor, because `instanceof Error` would be true for a TypeError as well.
    if ((cause as Error).constructor !== Error) throw error;
    return error as Error;
  }
}

/** Draws like the scene, and returns the items that are hidden. */
function drawAll(context: ElementContext): ProjectItem[] {
  // All families prepare before the first item is drawn, since runs such as worktops depend on
  // other items.
  for (const family of elementFamilies) family.beforeRebuild?.(context);
  return context.project.items.filter((item) =>
    refusalOf(() => {
      const drawing = familyOf(item)!.panels(item, context);
      const place = [item.x, item.y, item.z, item.rotation];
      // Used only to visit each number; the text is thrown away. Plain JSON would quietly write
      // NaN as null, so the replacer throws a RangeError, which `refusalOf` passes on as a crash.
      // A missing coordinate counts as 0.
      JSON.stringify([drawing, place.map((value) => Number(value ?? 0))], (key, value) => {
        if (typeof value === "number" && !Number.isFinite(value)) throw new RangeError(key);
        return value;
      });
    }),
  );
}

function outcomeOf(text: string, itemCount: number): "refused" | "named" | "whole" {
  let project!: ProjectRecord;
  if (refusalOf(() => ({ project } = readProjectDocument(JSON.parse(text))))) return "refused";
  setAsideBadItems(project);
  expect([0, itemCount]).toContain(project.items.length); // an empty list is a project too
  const context = { ...contextOf(), project };
  const hidden = drawAll(context);
  // Outside `refusalOf` on purpose: a form may not throw even a plain error for a bad item.
  for (const item of project.items) elementForm(item, context);
  const refusal = refusalOf(() => collectProjectPartLists(context));
  if (refusal) {
    const names = project.items.map(({ name }) => name || "Element bez naziva");
    // A refusal is accepted only if it begins with the name of one of the project's items, so the
    // user knows where to look.
    expect(names.some((name) => refusal.message.startsWith(`${name}: `))).toBe(true);
    return "named";
  }
  // Once the lists were collected, a hidden cut item would mean parts listed for something nobody
  // sees. Hidden items of other families only make the outcome "named".
  expect(hidden.filter((item) => familyOf(item)!.isCut)).toEqual([]);
  return hidden.length > 0 ? "named" : "whole";
}

test("a damaged file is refused, opened with its bad item named, or opened whole", () => {
  const random = seededRandom(13);
  const pick = <T>(values: readonly T[]) => values[Math.floor(random() * values.length)];
  const outcomes = { refused: 0, named: 0, whole: 0 };
  for (const kind of [...cutKinds, ...otherKinds]) {
    const file = fileOf(kind, random() * 1e9);
    const itemCount = JSON.parse(file).project.items.length;
    // The undamaged file must come out whole, or the outcomes below would say nothing about the
    // damage.
    expect(outcomeOf(file, itemCount), kind).toBe("whole");
    for (let mutation = 0; mutation < 60; mutation++) {
      // Parsed anew each time, so every document carries exactly one damage.
      const document = JSON.parse(file);
      const [holder, key] = pick(placesIn(document));
      holder[key] = pick(damages);
      const what = `${kind}: ${key} = ${JSON.stringify(holder[key])}`;
      const open = () => outcomes[outcomeOf(JSON.stringify(document), itemCount)]++;
      expect(open, what).not.toThrow();
    }
  }
  // Each outcome has to occur more than 100 times; otherwise the test could pass with nearly all
  // files refused and the later steps hardly tried.
  expect(Math.min(...Object.values(outcomes))).toBeGreaterThan(100);
});
