import { readFile, writeFile } from "node:fs/promises";
import { createRequire } from "node:module";
import subsetFont from "subset-font";

const find = createRequire(import.meta.url).resolve;

/** Latin with all Croatian and neighbouring letters, and the signs that documents print. */
const signs = "–—‘’‚“”„†•…‰‹›€™−×÷·Ø°²³½¼¾≤≥≈→←↑↓↔√∅□■▪▲▼○●✓✔";

function documentCharacters(): string {
  const letters: number[] = [];
  for (let code = 0x20; code <= 0x17f; code++) if (code < 0x7f || code > 0x9f) letters.push(code);
  return String.fromCodePoint(...letters) + signs;
}

async function reducedFont(name: string, targetFormat: "truetype" | "woff2"): Promise<string> {
  const font = await readFile(find(`dejavu-fonts-ttf/ttf/${name}.ttf`));
  const reduced = await subsetFont(font, documentCharacters(), { targetFormat });
  return reduced.toString("base64");
}

/** The two fonts that PDF documents embed, as a module of base64 texts. */
export async function writePdfFonts(target: string): Promise<void> {
  const regular = await reducedFont("DejaVuSans", "truetype");
  const bold = await reducedFont("DejaVuSans-Bold", "truetype");
  await writeFile(
    target,
    `// Made by \`npm run assets -- fonts\` from DejaVu Sans; do not edit by hand.
export const pdfFontRegular =
  "${regular}";
export const pdfFontBold =
  "${bold}";
`,
  );
}

/** The font of the papers that a browser prints, as a module with the two faces' style rules. */
export async function writePaperFont(target: string): Promise<void> {
  const face = async (weight: number, name: string) =>
    `@font-face{font-family:"VT Paper";font-weight:${weight};src:url(data:font/woff2;base64,${await reducedFont(name, "woff2")})}`;
  const regular = await face(400, "DejaVuSansCondensed");
  const bold = await face(700, "DejaVuSansCondensed-Bold");
  await writeFile(
    target,
    `// Made by \`npm run assets -- fonts\` from DejaVu Sans Condensed; do not edit by hand.
export const paperFontCss =
  '${regular}${bold}';
`,
  );
}
