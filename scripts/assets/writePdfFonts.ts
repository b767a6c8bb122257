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

async function reducedFont(name: string): Promise<string> {
  const font = await readFile(find(`dejavu-fonts-ttf/ttf/${name}.ttf`));
  const reduced = await subsetFont(font, documentCharacters(), { targetFormat: "truetype" });
  return reduced.toString("base64");
}

/** The two fonts that PDF documents embed, as a module of base64 texts. */
export async function writePdfFonts(target: string): Promise<void> {
  const regular = await reducedFont("DejaVuSans");
  const bold = await reducedFont("DejaVuSans-Bold");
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
