/*
 * Words the sentence that tells the user how a part got its sizes. Without a piece it prints the
 * measures of the model's part; for sliding doors it prints the piece's two sizes with a thickness
 * of 18. Otherwise the piece's name picks a rule, into which the item's own sizes are worked.
 */
import type { PartLine } from "../../elements/partListRecords";
import type { PartBase } from "../../elements/parts/partTags";
import { formatNumber } from "../../shell/numbers";
import type { ProjectItem } from "../../shell/project/projectRecord";

export const sizeText = (...sizes: number[]): string => `${sizes.map(formatNumber).join(" × ")} mm`;

/** Explains to the user where a part's sizes come from, based on the name of its piece. */
export function partRuleText(
  piece: Pick<PartLine, "name" | "w" | "h"> | undefined,
  item: ProjectItem,
  base: PartBase,
): string {
  if (!piece) return `Gotove mjere: ${sizeText(base.w, base.h, base.d)}`;
  if (item.type === "slidingDoors") return `Gotova mjera: ${sizeText(piece.w, piece.h, 18)}`;
  const { width = 0, height = 0, depth = 0 } = item;
  // The first match wins, so order matters: "Leđa fronte" fits both /leđa/ and /front/ and gets
  // the rule for backs. The anchors in ^pod$ keep "Podnica" out of the second rule.
  const rules: [RegExp, string][] = [
    [/bočna/i, `visina = H (${height}); dubina = D (${depth}); debljina = 18`],
    [/^pod$|strop|pregrad/i, `širina = W − 2×18 = ${width - 36}; dubina = D − 20 = ${depth - 20}`],
    [/leđa/i, `širina = W − 15 = ${width - 15}; visina prema pripadajućoj zoni`],
    [/veznik/i, `širina = W − 36 = ${width - 36}; visina = 100`],
    [/front|vrata/i, "gotova mjera fronte vezana uz W i H elementa; razmaci su uključeni"],
    [/polica/i, "širina = pod − 1 mm; dubina = pod − 20 mm"],
  ];
  // A name that fits no pattern gets the general sentence, with height before width: w 200 and h
  // 300 read "300 × 200 mm".
  return (
    rules.find(([name]) => name.test(piece.name))?.[1] ??
    `gotova mjera prema pravilu elementa: ${sizeText(piece.h, piece.w)}`
  );
}
