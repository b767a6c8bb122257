/*
 * Opens the program with generated projects of growing size, runs the same list of measurements on
 * each, and prints a table with the growth between the two largest. Benches for materials and
 * documents follow, then a comparison of the cutting search if its jobs are on disk. Apart from
 * start time and memory, the measurements run inside the page, called by name. The work runs from
 * top to bottom as the module loads, so constants must stand above the first call that needs them.
 */
import { execFileSync } from "node:child_process";
import { existsSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import type { Page } from "puppeteer-core";
import { createProjectDocument, type ProjectView } from "../../page/shell/project/projectDocument";
import { openProgram } from "../../tests/program/openProgram";
import { smallWindow } from "../../tests/program/roomOnScreen";
import { root } from "../setup/root.mjs";
import { benchDocuments } from "./benchDocuments";
import { benchMaterials } from "./benchMaterials";
import { benchProject } from "./benchProject";
import type { measures as pageMeasures } from "./measures";

/**
 * `npm run bench`: how the program feels as projects grow. Machines differ, so what counts is the
 * growth: nothing may grow faster than the project.
 */

declare const measures: typeof pageMeasures;

const sizes = [10, 60, 300];
/**
 * Here 300 / 60 = 5. The smallest size is shown in the table but takes no part in the judgement.
 */
const growth = sizes[2] / sizes[1];
/** Two measurements of the same thing differ by so much. */
const noise = 1.2;

type Measure = (page: Page, size: number) => Promise<number>;
/**
 * The function given to `evaluate` runs in the browser and cannot see variables of this process,
 * so the name travels as an argument.
 */
const inPage =
  (name: keyof typeof pageMeasures): Measure =>
  (page) =>
    page.evaluate((name) => measures[name](), name);

/**
 * The order matters: the start comes first because it reloads the page and puts the tool script
 * back for the others, and memory comes last, after the 300 edits. Results are matched to names by
 * index.
 */
const rows: readonly [name: string, measure: Measure][] = [
  ["Start to usable window (ms)", timeOfStart],
  ["Commit of a change (ms)", inPage("commit")],
  ["Selection (ms)", inPage("selection")],
  ["Rebuild after a change (ms)", inPage("rebuild")],
  ["Pointer move with snapping (ms)", inPage("drag")],
  ["All part lists (ms)", inPage("partLists")],
  ["Cutting layout, short search (ms)", inPage("layout")],
  ["Cost report (ms)", inPage("costReport")],
  ["Switching the CNC view on (ms)", inPage("cncViewOn")],
  ["CNC export of one element (ms)", inPage("cncExport")],
  ["Draw calls", inPage("drawCalls")],
  ["  with the CNC view", inPage("drawCallsWithCnc")],
  ["One picture (ms)", inPage("picture")],
  ["  with the CNC view", inPage("pictureWithCnc")],
  ["One edit to its picture (ms)", inPage("editOne")],
  ["  with the CNC view", inPage("editOneWithCnc")],
  ["  of all cabinets at once", inPage("editAll")],
  ["GPU objects gained in 300 edits", inPage("gpuGrowth")],
  ["Memory after that (MB)", usedMemory],
];

const results: number[][] = [];
// One size after the other, so that the runs do not compete for the machine.
for (const size of sizes) results.push(await measureProject(size));

const cell = (text: string | number, width = 10) => `${text}`.padStart(width);
console.log(`\n${"".padEnd(34)}${sizes.map((size) => cell(size)).join("")}${cell(`×${growth}`)}`);
rows.forEach(([name], index) => {
  const values = results.map((result) => result[index]);
  const times = values[2] / values[1];
  const shown = values.map((value) => cell(value < 10 ? value.toFixed(1) : Math.round(value)));
  // A value of 0 at the middle size gives no finite factor, and the column stays blank.
  const factor = Number.isFinite(times) ? `×${times.toFixed(1)}` : "";
  // The limit is 1.2 × 5 = 6: growth from 20 to 110 ms is 5.5 and passes, while 20 to 130 ms is
  // 6.5 and gets the note.
  const note = times > noise * growth ? "  grows faster than the project" : "";
  console.log(`${name.padEnd(34)}${shown.join("")}${cell(factor)}${note}`);
});

console.log("\nWith full price lists");
benchMaterials();

console.log("\nWith 3,000 invoices and 1,000 offers");
await benchDocuments();

const jobs = join(root, "../shared/bench/cutting");
// The jobs lie outside the root folder; without them this part is skipped.
if (existsSync(jobs)) compareCutting();

/** The cutting search on open jobs, in brackets what a strong public solver reaches on them. */
function compareCutting() {
  const { jobs: references } = JSON.parse(readFileSync(join(jobs, "reference.json"), "utf8"));
  const script = [join(import.meta.dirname, "benchCutting.ts"), join(jobs, "instances")];
  // The search runs in its own process and answers with one JSON object per line, while its error
  // output goes straight to the console. A failing exit code throws here.
  const answers = execFileSync(process.execPath, ["--import", "tsx", ...script, "--limit", "8"], {
    cwd: root,
    encoding: "utf8",
    stdio: ["ignore", "pipe", "inherit"],
  });
  const title = ["boards", "largest rest m²", "seconds"].map((text) => cell(text, 17)).join("");
  console.log(`\n${"Cutting jobs".padEnd(28)}${title}`);
  // Trimming drops the final line break, which would otherwise leave an empty last line that
  // `JSON.parse` rejects.
  for (const line of answers.trim().split("\n")) {
    const { job, boards, largest, ms } = JSON.parse(line);
    const known = references[job];
    const pairs = [
      [boards, known.boards],
      [(largest / 1e6).toFixed(2), (known.largest / 1e6).toFixed(2)],
      [(ms / 1000).toFixed(1), known.waited.toFixed(1)],
    ];
    const shown = pairs.map(([ours, theirs]) => cell(`${ours} ${cell(`(${theirs})`, 7)}`, 17));
    console.log(`${job.padEnd(28)}${shown.join("")}`);
  }
}

async function measureProject(size: number): Promise<number[]> {
  const folder = mkdtempSync(join(tmpdir(), "veltrano-bench-"));
  const program = await openProgram({ folder, tool: join(import.meta.dirname, "measures.ts") });
  try {
    const { page } = program;
    await page.setViewport(smallWindow);
    await openProject(page, folder, size);
    const spent: number[] = [];
    for (const [, measure] of rows) spent.push(await measure(page, size));
    // Numbers from a page that reported errors are discarded, and the whole bench stops.
    if (program.errors.length > 0) throw new Error(program.errors.join("\n"));
    return spent;
  } finally {
    // The program was opened on this folder, so it is closed before the folder is deleted.
    await program.close();
    rmSync(folder, { recursive: true, force: true });
  }
}

async function openProject(page: Page, folder: string, size: number) {
  const project = benchProject(size);
  const extras = { offerCostSnapshot: null, offerPresentation: null };
  const view: ProjectView = { camera: [17_000, 12_000, -19_000], target: [7000, 0, -7000] };
  const file = join(folder, "project.json");
  writeFileSync(
    file,
    JSON.stringify(createProjectDocument({ project, view, ...extras }, new Date())),
  );
  await page.waitForSelector("body:not([aria-busy])");
  const input = await page.$("input#projectFile");
  await input!.uploadFile(file);
  // The upload alone does not show that the project has been read; the hint with its name does.
  await page.waitForFunction(
    (name) => document.querySelector("#viewerHint")?.textContent === `Projekt „${name}” je učitan.`,
    {},
    project.name,
  );
}

/** Until a page has found its project again, with the room built and every button at work. */
async function timeOfStart(page: Page, size: number): Promise<number> {
  const watch = await page.evaluateOnNewDocument(
    (title) => {
      // Only child changes are observed, so writing the `data-usable` attribute does not wake the
      // observer again. `??=` keeps the first moment, in milliseconds since the navigation began.
      new MutationObserver(() => {
        const shown = document.querySelector("#projectSubtitle")?.textContent;
        // It is logged just before the room is built, and received right after that.
        if (shown?.endsWith(title))
          document.documentElement.dataset.usable ??= `${performance.now()}`;
      }).observe(document, { childList: true, subtree: true });
    },
    `· dijelova: ${size + 2}`,
  );
  const spent: number[] = [];
  // Each reload brings a new document with a new clock. Of the three times the middle one is
  // returned, so a single slow run does not count.
  for (let run = 0; run < 3; run += 1) {
    await page.reload();
    const usable = await page.waitForSelector("html[data-usable]", { timeout: 120_000 });
    spent.push(await usable!.evaluate(({ dataset }) => Number(dataset.usable)));
  }
  await page.removeScriptToEvaluateOnNewDocument(watch.identifier);
  // The reloads have wiped the page's globals, so the tool script is loaded again before the next
  // measurement calls it.
  await page.addScriptTag({ type: "module", url: "/tool.js" });
  await page.waitForFunction(() => typeof measures === "object");
  return spent.sort((a, b) => a - b)[1];
}

async function usedMemory(page: Page): Promise<number> {
  const session = await page.createCDPSession();
  // Collecting garbage first leaves only what is still held, so the figure shows lasting growth.
  await session.send("HeapProfiler.collectGarbage");
  const { usedSize } = await session.send("Runtime.getHeapUsage");
  return usedSize / 1e6;
}
