import { writeFile } from "node:fs/promises";
import { join } from "node:path";
import sharp from "sharp";
import { listBoardDecors } from "../../page/materials/decors/decorLibrary";

/** Writes the mean colour of every decor picture under its request path, for swatches in documents. */
export async function writeDecorColors(folder: string, target: string): Promise<void> {
  const paths = new Set(listBoardDecors().flatMap(({ url }) => url ?? []));
  const lines = await Promise.all(
    [...paths].sort().map(async (path) => {
      const { channels } = await sharp(join(folder, path)).stats();
      const digits = channels
        .slice(0, 3)
        .map(({ mean }) => Math.round(mean).toString(16).padStart(2, "0"));
      return `  ${JSON.stringify(path)}: "#${digits.join("")}"`;
    }),
  );
  await writeFile(target, `{\n${lines.join(",\n")}\n}\n`);
}
