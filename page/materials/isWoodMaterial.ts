import { findDecorIgnoringCase } from "./decors/decorLibrary";
import { withoutThickness } from "./materialText";

/** EGGER numbers its woods H1145, Pfleiderer R20027. */
const woodCode = /(^|\s)(H\d{3,4}|R[2-5]\d{4})\b/i;
const woodName =
  /\b(drv[no]|hrast|orah|bukva|jasen|javor|brijest|breza|bor\b|ariš|kesten|akacija|trešnja|sanremo)/i;

/** Whether a material such as "H1145 ST10 18 mm" has a wood decor, by its code, name or category. */
export function isWoodMaterial(material: string): boolean {
  const code = withoutThickness(material);
  const { name = "", category = "" } = findDecorIgnoringCase(code) ?? {};
  return woodCode.test(code) || woodName.test(`${code} ${name} ${category}`);
}
