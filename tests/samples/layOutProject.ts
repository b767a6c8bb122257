/*
 * Takes a project from its elements to finished cutting sheets and offers the cutting lists made
 * from them. Part lists are collected once and used twice: expanded into pieces for the optimiser,
 * then joined with its groups when a workbook is written. Each workbook is filled in memory and
 * parsed again, so callers see what a reader of the file would.
 */
import { readFileSync } from "node:fs";
import { read, utils } from "@e965/xlsx";
import type { ElementContext } from "../../page/elements/elementFamily";
import {
  type CutListKind,
  cutListRows,
  cutListTemplates,
  fillCutListWorkbook,
  laidOutPartLists,
} from "../../page/partlists/cutListWorkbook";
import { collectProjectPartLists } from "../../page/partlists/elementPartList";
import { buildOptimizerGroups } from "../../page/production/cutting/buildOptimizerGroups";
import {
  ensureOptimizerPrefs,
  expandOptimizerPieces,
} from "../../page/production/cutting/exclusions";
import { optimizeCutting } from "../../page/production/cutting/optimizeCutting";
import { solveCutting } from "../../page/production/solver/solveCutting";

/** Runs the optimiser on a project, as the page does after a rebuild. */
export async function layOutProject(context: ElementContext) {
  const { project } = context;
  // Runs for every item before the lists are collected, and the returned panels are dropped. An
  // item without a family is skipped.
  for (const item of project.items) context.familyOf(item)?.panels(item, context);
  const lists = collectProjectPartLists(context);
  const pieces = expandOptimizerPieces(
    buildOptimizerGroups(lists, context.isGrainLocked),
    ensureOptimizerPrefs(project),
  );
  // Solves in the same process; the first argument is accepted to fit the expected interface and
  // ignored.
  const solver = {
    solve: (_type: string, job: string, limits: string) => solveCutting(job, limits),
  };
  const groups = await optimizeCutting(pieces, async () => solver, { timeLimit: 2 });
  return {
    groups,
    placements: groups.flatMap(({ result }) => result.sheets).flatMap((sheet) => sheet.placements),
    /** Writes a cutting list and reads its rows back, by their columns' letters. */
    readWorkbook(kind: CutListKind) {
      // The path is relative, so the tests have to be started from the folder that holds assets.
      const template = readFileSync(`assets/templates/${cutListTemplates[kind].file}`);
      const rows = cutListRows(kind, laidOutPartLists(lists, groups), project.name);
      const { Sheets } = read(fillCutListWorkbook(kind, template, rows));
      // Rows are keyed by column letter, and those without a number in column A, such as headings,
      // are dropped.
      return utils
        .sheet_to_json<Record<string, string | number>>(Sheets["Krojna lista"], { header: "A" })
        .filter(({ A }) => typeof A === "number");
    },
  };
}
