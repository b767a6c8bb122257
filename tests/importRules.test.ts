/*
 * Reads the import statements out of the source text and checks that the folders depend on each
 * other only in the permitted directions. The list of source files is built once; each test turns
 * it into sentences about forbidden imports and expects none. Paths are compared from the project
 * root, so the folder patterns work for the importing file and its target alike.
 */
import { readdirSync, readFileSync } from "node:fs";
import { dirname, join, relative } from "node:path";
import { expect, test } from "vitest";

const root = join(import.meta.dirname, "..");

const sources = ["page", "desktop", "data"].flatMap((folder) =>
  readdirSync(join(root, folder), { recursive: true, encoding: "utf8" })
    .filter((file) => file.endsWith(".ts") && !file.endsWith(".test.ts"))
    .map((file) => join(folder, file)),
);

/** Imported files as paths from the root, packages by name. Type imports leave nothing at run time. */
function importsOf(file: string): { target: string; typeOnly: boolean }[] {
  const text = readFileSync(join(root, file), "utf8");
  // The pattern may run over line breaks, so an import spread over several lines is found too.
  // Only `type` right after the keyword counts as a type import; `import { type A }` is treated as
  // a run-time import. In page/a/b.ts, "../c/d" becomes page/c/d.
  return [...text.matchAll(/^(?:import|export)\s+(type\s)?[^"';]*?(?:from\s+)?"([^"]+)"/gm)].map(
    ([, type, name]) => ({
      target: name.startsWith(".") ? relative(root, join(root, dirname(file), name)) : name,
      typeOnly: type !== undefined,
    }),
  );
}

const isView = (path: string) => /(^|\/)(view|app)\//.test(path);
const isRule = (path: string) => path.startsWith("page/") && !isView(path);
/** The main page, and the pages of the host's small windows. */
const runsInBrowser = (path: string) => /^(page|desktop\/fiscal\/pages)\//.test(path);

test("rules import only rules and data, so that they run in plain Node", () => {
  const faults = sources.filter(isRule).flatMap((file) =>
    importsOf(file)
      .filter(({ target }) => isView(target) || /^(three|puppeteer|node:)/.test(target))
      .map(({ target }) => `${file} imports ${target}`),
  );
  expect(faults).toEqual([]);
});

// For the host, a type import from a view is a fault as well, since `typeOnly` is asked only for
// files that run in the browser. Files under data pass both branches.
test("the page takes only types from the host, the host nothing from views", () => {
  const faults = sources.flatMap((file) =>
    importsOf(file)
      .filter(({ target, typeOnly }) =>
        runsInBrowser(file)
          ? target.startsWith("desktop/") && !runsInBrowser(target) && !typeOnly
          : file.startsWith("desktop/") && target.startsWith("page/") && isView(target),
      )
      .map(({ target }) => `${file} imports ${target}`),
  );
  expect(faults).toEqual([]);
});

/** From the bottom up. Materials and hardware share the supplier database, so they are one layer. */
const layers = [
  /^page\/shell\/(?!app\/)/,
  /^page\/(materials|hardware)\//,
  /^page\/elements\//,
  /^page\/partlists\//,
  /^page\/workspace\//,
  /^page\/editor\//,
  /^page\/sales\//,
  /^page\/production\//,
  /^page\/cnc\//,
  /^page\/shell\/app\//,
];
/**
 * Gives -1 for packages, data and host files, so importing them is never a fault here.
 * page/elements is 2 and page/editor is 5: the editor may import elements, but not the reverse. A
 * page folder missing from the list also gets -1, and its run-time imports from any listed layer
 * are then reported.
 */
const layerOf = (path: string) => layers.findIndex((layer) => layer.test(path));

test("a folder of the page imports only types from the layers above it", () => {
  const faults = sources
    .filter((file) => file.startsWith("page/"))
    .flatMap((file) =>
      importsOf(file)
        .filter(({ target, typeOnly }) => !typeOnly && layerOf(target) > layerOf(file))
        .map(({ target }) => `${file} imports ${target}`),
    );
  // Comparing the whole list with an empty one makes a failure print each forbidden import.
  expect(faults).toEqual([]);
});
