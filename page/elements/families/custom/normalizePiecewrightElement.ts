import { isRecord } from "../../../shell/isRecord";
import {
  badGlbContent,
  checkEmbeddedGlb,
  isGlbDataUrl,
  type ModelDemand,
} from "./checkEmbeddedGlb";
import {
  defaultFormulas,
  defaultPartColor,
  type ElementPart,
  type HardwareArticle,
  type PiecewrightElement,
  partShapes,
} from "./customRecords";
import { checkCutProfile } from "./cutProfile";
import { evaluatePiecewrightElement } from "./evaluatePiecewrightElement";
import { readParameters, resolveElementParameters } from "./resolveElementParameters";

export const maxParts = 1000;
const maxModelCharacters = 60_000_000;
/** What all models of an element may need together; the pictures are twelve of 4096 × 4096. */
const limits: readonly (readonly [keyof ModelDemand, most: number, refusal: string])[] = [
  ["accessorBytes", 256 * 2 ** 20, badGlbContent],
  [
    "pictureBytes",
    768 * 2 ** 20,
    "Slike 3D modela su prevelike. Smanji ih i ponovno izvezi model.",
  ],
  ["objects", 50_000, "3D model ima previše dijelova. Pojednostavni ga i ponovno izvezi."],
];
const formulaLength = 300;

const keyPattern = /^[\w-]{1,100}$/;
const roles = ["side", "floor", "ceiling", "shelf", "back", "front"];

type Fields = Record<string, unknown>;
type RefusedModelHandler = (key: string, error: unknown) => void;

/** A text of the file, cut to its limit and then checked. */
export function limitElementText(value: unknown, limit = 120): string {
  const text = value ?? "";
  const cut = typeof text === "object" ? null : String(text).slice(0, limit);
  // biome-ignore lint/suspicious/noControlCharactersInRegex: they are what the pattern refuses
  if (cut === null || /[<>\u0000-\u0008]/.test(cut))
    throw new Error("Tekst sadrži nedopušten znak.");
  return cut;
}

/**
 * Checks a parsed element file and returns it with every default filled in. Throws at the first broken
 * rule. With `onRefusedModel`, a bad embedded model is reported there and the check goes on.
 */
export function normalizePiecewrightElement(
  file: unknown,
  onRefusedModel?: RefusedModelHandler,
): PiecewrightElement {
  if (!isRecord(file) || file.format !== "piecewright-vt-element" || file.version !== 1) {
    throw new Error("Datoteka nije podržan Piecewright VT element.");
  }
  if (!Array.isArray(file.parts) || file.parts.length > maxParts) {
    throw new Error("Element može sadržavati do 1000 dijelova.");
  }
  const id = limitElementText(file.id, 80);
  const name = limitElementText(file.name);
  if (name.trim() === "") throw new Error("Upiši naziv elementa.");
  const parameters = readParameters(file.parameters ?? []);
  resolveElementParameters(parameters);
  const assets = readAssets(file.assets ?? {}, onRefusedModel);
  const takenIds = new Set<string>();
  const parts = file.parts.map((part) => readPart(isRecord(part) ? part : {}, takenIds, assets));

  const element: PiecewrightElement = {
    format: file.format,
    version: 1,
    id,
    name,
    parameters,
    parts,
    assets,
  };
  evaluatePiecewrightElement(element);
  return element;
}

function readAssets(assets: unknown, onRefused?: RefusedModelHandler): Record<string, string> {
  const badForm = "Neispravan ugrađeni GLB model.";
  if (!isRecord(assets)) throw new Error(badForm);
  let characters = 0;
  const shown: ModelDemand = { accessorBytes: 0, pictureBytes: 0, objects: 0 };
  for (const [key, model] of Object.entries(assets)) {
    try {
      if (!keyPattern.test(key) || !isGlbDataUrl(model)) throw new Error(badForm);
      characters += model.length;
      if (characters > maxModelCharacters) throw new Error("Ugrađeni modeli prelaze 45 MB.");
      const demand = checkEmbeddedGlb(model);
      for (const [need, most, refusal] of limits) {
        if (shown[need] + demand[need] > most) throw new Error(refusal);
      }
      for (const [need] of limits) shown[need] += demand[need];
    } catch (error) {
      if (!onRefused) throw error;
      onRefused(key, error);
    }
  }
  return { ...assets } as Record<string, string>;
}

function oneOf<Choice>(value: unknown, choices: readonly Choice[], refusal: string): Choice {
  if (!choices.includes(value as Choice)) throw new Error(refusal);
  return value as Choice;
}

function readPart(
  part: Fields,
  takenIds: Set<string>,
  assets: Record<string, string>,
): ElementPart {
  const id = limitElementText(part.id, 100);
  if (!keyPattern.test(id) || takenIds.has(id)) throw new Error("Dio nema jedinstven identitet.");
  takenIds.add(id);
  const kind = oneOf(part.kind, ["panel", "hardware"] as const, "Nepoznata vrsta dijela.");
  const name = limitElementText(part.name);
  const material = limitElementText(part.material);
  if (name.trim() === "") throw new Error("Svaki dio mora imati naziv.");

  const badLay = "Neispravan položaj ploče ili smjer goda.";
  const formula = (field: string, fallback: string) =>
    limitElementText(part[field] ?? fallback, formulaLength);
  const edges = Array.isArray(part.edges) ? part.edges : [];
  const { color } = part;
  // The members are read in the order in which their errors are reported.
  return {
    id,
    name,
    role: roles.find((role) => role === part.role) ?? "",
    autoName: Boolean(part.autoName),
    kind,
    material,
    orientation: oneOf(
      part.orientation || "side",
      ["side", "horizontal", "front"] as const,
      badLay,
    ),
    grain: oneOf(part.grain || "first", ["first", "second", "none"] as const, badLay),
    color: typeof color === "string" && /^#[\da-f]{6}$/i.test(color) ? color : defaultPartColor,
    ...(Object.fromEntries(
      Object.entries(defaultFormulas).map(([field, fallback]) => [field, formula(field, fallback)]),
    ) as typeof defaultFormulas),
    hidden: Boolean(part.hidden),
    radius: formula("radius", ""),
    cutAngle: formula("cutAngle", "0"),
    radiusHeight: formula("radiusHeight", "0"),
    curveDimensions: part.curveDimensions === "envelope" ? "envelope" : "arc",
    ...(part.cutProfile ? { cutProfile: checkCutProfile(part.cutProfile) } : {}),
    profileDepth: formula("profileDepth", "D"),
    shape: oneOf(part.shape || "rectangle", partShapes, "Nepoznat oblik ploče."),
    edges: [0, 1, 2, 3].map((index) => limitElementText(edges[index], 100)),
    ...(kind === "hardware" && readHardware(part, name, assets)),
  };
}

function readHardware(
  part: Fields,
  name: string,
  assets: Record<string, string>,
): Partial<ElementPart> {
  const { asset } = part;
  if (typeof asset !== "string" || !Object.hasOwn(assets, asset)) {
    throw new Error(`Nedostaje 3D model okova: ${name}`);
  }
  const components = (Array.isArray(part.components) ? part.components : [])
    .slice(0, maxParts)
    .map(readComponent);
  const article = readArticle(part);
  const unitPrice = readPrice(part.unitPrice);
  if (Number.isNaN(unitPrice)) throw new Error("Cijena okova nije ispravna.");
  return { asset, components, ...article, unitPrice };
}

const readArticle = ({ code, supplier, unit }: Fields) => ({
  code: limitElementText(code),
  supplier: limitElementText(supplier),
  unit: limitElementText(unit || "kom", 20),
});

function readComponent(value: unknown): HardwareArticle {
  const component = isRecord(value) ? value : {};
  const unitPrice = readPrice(component.unitPrice);
  return {
    name: limitElementText(component.name),
    ...readArticle(component),
    qty: 1,
    ...(unitPrice !== null && unitPrice >= 0 && { unitPrice }),
  };
}

/** Null for no price, NaN for an unreadable one. */
function readPrice(value: unknown): number | null {
  if (value === undefined || value === null || value === "") return null;
  const price = typeof value === "number" || typeof value === "string" ? Number(value) : Number.NaN;
  return Number.isFinite(price) && price >= 0 ? price : Number.NaN;
}
