import { join } from "node:path";
import sharp from "sharp";

/** The logo as documents embed it: sharp at 50 mm width on paper, on transparent ground. */
export async function writeLogo(folder: string): Promise<void> {
  await sharp(join(folder, "logo.svg"), { density: 320 })
    .resize({ width: 2078, height: 368, fit: "fill" })
    .png({ compressionLevel: 9, palette: true })
    .toFile(join(folder, "veltrano-logo.png"));
}
