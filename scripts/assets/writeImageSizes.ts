import { readdir, writeFile } from "node:fs/promises";
import { join, relative, sep } from "node:path";
import sharp from "sharp";

/**
 * Writes the pixel size of every picture in the folder under its request path: the page lays a
 * decor on its boards at true scale before the picture itself has arrived.
 */
export async function writeImageSizes(folder: string, target: string): Promise<void> {
  const entries = await readdir(folder, { recursive: true, withFileTypes: true });
  const files = entries
    .filter((entry) => entry.isFile() && /\.(png|jpe?g)$/i.test(entry.name))
    .map((entry) => join(entry.parentPath, entry.name));
  const sizes = await Promise.all(
    files.map(async (file) => {
      const { width: w, height: h } = await sharp(file).metadata();
      return [`/${relative(folder, file).split(sep).join("/")}`, { w, h }] as const;
    }),
  );
  sizes.sort(([a], [b]) => (a < b ? -1 : 1));
  const lines = sizes.map(
    ([path, size]) => `  ${JSON.stringify(path)}: { "w": ${size.w}, "h": ${size.h} }`,
  );
  await writeFile(target, `{\n${lines.join(",\n")}\n}\n`);
}
