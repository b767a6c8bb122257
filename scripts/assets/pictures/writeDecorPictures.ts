/*
 * Paints each decor picture in memory from its own colour function, encodes it with sharp and
 * saves it at its relative path under the given folder, one picture after another.
 */
import { mkdir, writeFile } from "node:fs/promises";
import { dirname, join } from "node:path";
import sharp from "sharp";
import { type DecorPicture, decorPictures } from "./decorPictures";

function paint({ width, height, period, surface }: DecorPicture): Uint8Array {
  const pixels = new Uint8Array(width * height * 3);
  let index = 0;
  for (let y = 0; y < height; y++)
    for (let x = 0; x < width; x++) {
      // Sampled at pixel centres. With a period of 100, pixel 150 asks for 1.505, so a surface
      // must accept coordinates above 1 when its period is shorter than the picture.
      const color = surface((x + 0.5) / (period ?? width), (y + 0.5) / (period ?? height));
      for (const channel of color)
        pixels[index++] = Math.max(0, Math.min(255, Math.round(channel)));
    }
  return pixels;
}

export async function writeDecorPictures(folder: string): Promise<void> {
  for (const picture of decorPictures()) {
    const { width, height } = picture;
    const image = sharp(paint(picture), { raw: { width, height, channels: 3 } });
    const bytes = picture.path.endsWith(".png")
      ? await image.png({ palette: true, compressionLevel: 9 }).toBuffer()
      : await image.jpeg({ quality: 88, mozjpeg: true }).toBuffer();
    const file = join(folder, picture.path);
    await mkdir(dirname(file), { recursive: true });
    await writeFile(file, bytes);
  }
}
