/**
 * Makes everything the program serves besides its page: decor pictures, 3D models, the document
 * logo, workbook templates and the fonts of printed documents. Run it with `npm run assets` after a
 * change in this folder and commit the results. `npm run assets -- models` makes one kind alone.
 */
import { join } from "node:path";
import { fileURLToPath } from "node:url";
import { writeModels } from "./models/writeModels";
import { writeDecorPictures } from "./pictures/writeDecorPictures";
import { writeDecorColors } from "./writeDecorColors";
import { writeImageSizes } from "./writeImageSizes";
import { writeLogo } from "./writeLogo";
import { writePaperFont, writePdfFonts } from "./writePdfFonts";
import { writeTemplates } from "./writeTemplates";

const root = fileURLToPath(new URL("../..", import.meta.url));
const assets = join(root, "assets");

const kinds: Record<string, () => Promise<void>> = {
  decors: () => writeDecorPictures(assets),
  models: () => writeModels(assets),
  logo: () => writeLogo(assets),
  fonts: async () => {
    await writePdfFonts(join(root, "page/shell/pdfFonts.ts"));
    await writePaperFont(join(root, "page/shell/paperFontCss.ts"));
  },
  templates: () => writeTemplates(assets),
  colors: () => writeDecorColors(assets, join(root, "data/decorColors.json")),
  sizes: () => writeImageSizes(assets, join(root, "data/assetImageSizes.json")),
};

async function makeAssets(wanted: readonly string[]): Promise<void> {
  for (const [kind, make] of Object.entries(kinds))
    if (wanted.length === 0 || wanted.includes(kind)) {
      const start = performance.now();
      await make();
      console.log(`${kind}: ${Math.round(performance.now() - start)} ms`);
    }
}

makeAssets(process.argv.slice(2)).catch((error) => {
  console.error(error);
  process.exitCode = 1;
});
