/*
 * Compares the catalogues and the stored picture sizes with the files in the assets folder. The
 * checks compare lists of paths or sizes, not counts, so a failure names the entries at fault.
 */
import { existsSync } from "node:fs";
import { join } from "node:path";
import sharp from "sharp";
import { expect, test } from "vitest";
import assetImageSizes from "../data/assetImageSizes.json";
import decorColors from "../data/decorColors.json";
import { handleModels } from "../page/elements/units/handles";
import { applianceModelCatalog } from "../page/hardware/catalogs/applianceModelCatalog";
import { axisProModelFor } from "../page/hardware/catalogs/axisProModels";
import { basketModelCatalog } from "../page/hardware/catalogs/basketModelCatalog";
import { furnitureLegCatalog } from "../page/hardware/catalogs/furnitureLegCatalog";
import { eggerDecorCatalog } from "../page/materials/decors/decorCatalogs";
import { decorLibrary } from "../page/materials/decors/decorLibrary";

const assets = join(import.meta.dirname, "../assets");

test("every picture and model that a catalogue names is served", () => {
  // These models come from a function and not a list, so each combination is asked for: 4 types ×
  // 6 lengths × 2 motions = 48. One without a model would throw below, where its `url` is read.
  const axisPro = ["A", "B", "C", "D"].flatMap((type) =>
    [300, 350, 400, 450, 500, 550].flatMap((length) =>
      (["soft", "push"] as const).map((motion) => axisProModelFor(type, length, motion)!),
    ),
  );
  const named = [
    ...[...decorLibrary, ...eggerDecorCatalog, ...axisPro].flatMap(({ url }) => url ?? []),
    ...[...applianceModelCatalog, ...basketModelCatalog].map(({ url }) => url),
    ...furnitureLegCatalog.map(({ model }) => model),
    ...handleModels.map(({ id }) => `/models/handles/${id}.glb`),
  ];
  // `join` keeps an address with a leading slash inside the assets folder, where `resolve` would
  // start at the root.
  expect(named.filter((path) => !existsSync(join(assets, path)))).toEqual([]);
});

test("boards show their decors at true scale: the listed picture sizes are those of the files", async () => {
  const real = await Promise.all(
    Object.keys(assetImageSizes).map(async (path) => {
      const { width: w, height: h } = await sharp(join(assets, path)).metadata();
      return [path, { w, h }];
    }),
  );
  expect(assetImageSizes).toEqual(Object.fromEntries(real));
  // The comparison above covers listed pictures only. This finds decors whose picture lacks a size
  // or a colour; a decor without a picture passes.
  const unlisted = decorLibrary.filter(
    ({ url }) => url && !(url in assetImageSizes && url in decorColors),
  );
  expect(unlisted.map(({ url }) => url)).toEqual([]);
});
