/*
 * Lets the panels of a custom assembly be edited as formula texts. The panels are read from the
 * item's checked definition, labelRows decides which formulas a panel's shape offers, and apply
 * sends the typed texts back into that definition. Items of another type yield no entries and no
 * form.
 */
import {
  changeAssemblyPart,
  hideAssemblyPart,
  restoreAssemblyPart,
} from "../../elements/families/custom/changeAssemblyPart";
import {
  type ElementPart,
  type FormulaName,
  partKeyOf,
  type ShapeFormulaName,
} from "../../elements/families/custom/customRecords";
import { checkedDefinition } from "../../elements/families/custom/evaluateAssembly";
import type { ProjectItem } from "../../shell/project/projectRecord";
import type { PartSource } from "./partSource";

/**
 * The keys do double duty: they name the formulas to read and write, and their order is the order
 * of the fields in a row.
 */
type Labels = Partial<Record<FormulaName | ShapeFormulaName, string>>;

/** The parts of a custom element are edited as formulas, in the item's own definition. */
export const assemblyParts: PartSource = {
  serves: ({ type }) => type === "customAssembly",
  // Hidden panels stay in the list with a mark, so that their form, and with it the reset, can
  // still be reached.
  entries: ({ item }) =>
    panelsOf(item).map((part) => ({
      partKey: partKeyOf(part),
      name: part.hidden ? `${part.name} · skriveno` : part.name,
      lines: [],
    })),
  form({ item }, partKey) {
    const part = panelsOf(item).find((panel) => partKeyOf(panel) === partKey);
    if (!part || item.type !== "customAssembly") return null;
    // An absent or empty formula is shown as "0", and that text is stored if it is applied
    // unchanged.
    const rows = labelRows(part).map((labels) =>
      (Object.keys(labels) as (keyof Labels)[]).map((name) => ({
        name,
        id: `qzPart-${name}`,
        label: labels[name]!,
        text: part[name] || "0",
      })),
    );
    return {
      name: part.name,
      rows,
      offersLed: false,
      apply(texts) {
        // Maps the field ids back to formula names, so the text under "qzPart-first" becomes
        // `first`.
        const formulas = Object.fromEntries(rows.flat().map(({ name, id }) => [name, texts[id]]));
        // The stored part is spread first, so whatever the form doesn't offer, such as the cut
        // angle of a part that isn't angled, keeps its value.
        changeAssemblyPart(item, partKey, (stored) => ({ ...stored, ...formulas }));
        return `Dio „${part.name}” je promijenjen.`;
      },
      hide: () => hideAssemblyPart(item, partKey),
      reset: () => restoreAssemblyPart(item, partKey),
    };
  },
};

function panelsOf(item: ProjectItem): ElementPart[] {
  if (item.type !== "customAssembly") return [];
  return checkedDefinition(item.piecewright).element.parts.filter(({ kind }) => kind === "panel");
}

function labelRows({ shape, curveDimensions }: ElementPart): Labels[] {
  const isCurved = shape === "curved";
  // Unless the dimensions describe the envelope, a curved part's height and width are labelled as
  // measured along the curve.
  const along = curveDimensions === "envelope" ? "" : " po luku";
  return [
    isCurved ? { first: `Visina${along}` } : { first: "Prva mjera" },
    isCurved ? { second: `Širina${along}` } : { second: "Druga mjera" },
    { thickness: "Debljina" },
    { x: "X", y: "Y", z: "Z" },
    { rx: "Zakretanje X", ry: "Zakretanje Y", rz: "Zakretanje Z" },
    ...(isCurved
      ? [{ radius: "Unutarnji radijus po širini" }, { radiusHeight: "Unutarnji radijus po visini" }]
      : []),
    ...(shape === "angled" ? [{ cutAngle: "Kut kosine" }] : []),
  ];
}
