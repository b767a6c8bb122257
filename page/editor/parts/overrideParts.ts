/*
 * Lists the parts of a generated element and builds the form that resizes, moves or trims one of
 * them. The form shows the stored override, completed with the part's base sizes and default
 * anchors, and apply validates the texts before it stores them under the part's key. The override
 * is read when the form is built, so after tapes or cuts change elsewhere a new form is needed, or
 * apply would store the earlier ones again.
 */
import { expandedElementParts } from "../../elements/parts/expandedParts";
import { factoryFormula } from "../../elements/parts/groupTemplates";
import { resolvePartDisplayName } from "../../elements/parts/partNames";
import {
  hidePart,
  partOverrideOf,
  setPartOverride,
} from "../../elements/parts/partOverrideRecords";
import { cutAxes } from "../../elements/parts/partOverrides";
import type { PartTag } from "../../elements/parts/partTags";
import { formatNumber, readNumber } from "../../shell/numbers";
import type { PartOverride } from "../../shell/project/projectRecord";
import { partRuleText, sizeText } from "./partRuleText";
import type { EditedItem, PartEntry, PartField, PartForm, PartSource } from "./partSource";

/** Generated elements: their rules stay as they are, and each change is stored under the part's key. */
export const overrideParts: PartSource = {
  serves: () => true,
  note: "Grupne formule ostaju zaključane. Promjene se spremaju samo na ovoj instanci dijela.",
  entries,
  form(edited, partKey) {
    const part = edited.parts.find((tag) => tag.partKey === partKey);
    return part ? overrideForm(edited, part) : null;
  },
};

function entries({ item, parts, context }: EditedItem): PartEntry[] {
  // Expanded once for the whole list; each part finds its piece by calculation index, and a part
  // that is in no list finds none.
  const pieces = expandedElementParts(item, context);
  return parts.map((part, index) => {
    const { partKey, partBase: base, partFormulaText, partCalculationIndex } = part;
    const piece = pieces[partCalculationIndex];
    // A part that is in no list is better described by its sizes than by the general sentence.
    const formula = piece || partFormulaText !== factoryFormula ? partFormulaText : undefined;
    const [x, y, z] = [base.x, base.y, base.z].map(formatNumber);
    // The name falls back from the part's own to the piece's, and then to a number: the third part
    // becomes "Dio 3".
    return {
      partKey,
      name: resolvePartDisplayName(part) || piece?.displayName || `Dio ${index + 1}`,
      lines: [
        formula ?? partRuleText(piece, item, base),
        `Položaj: X ${x}, Y ${y}, Z ${z} mm`,
        `3D mjera: ${sizeText(base.w, base.h, base.d)}`,
      ],
    };
  });
}

/**
 * The x and z entries have no label, since the wording depends on which end is on the left or in
 * front. The form supplies it.
 */
const numberFields = {
  w: { id: "partW", label: "Širina" },
  h: { id: "partH", label: "Visina" },
  d: { id: "partD", label: "Dubina" },
  x: { id: "partX" },
  y: { id: "partY", label: "Dolje/gore" },
  z: { id: "partZ" },
};
type NumberName = keyof typeof numberFields;

/**
 * The value names the edge that stays, so the opposite one is trimmed: "max" on Y holds the top
 * and cuts at the bottom.
 */
const anchorFields = {
  anchorX: { id: "partAnchorX" },
  anchorY: {
    id: "partAnchorY",
    options: { max: "Krati dolje · gornji brid ostaje", min: "Krati gore · donji brid ostaje" },
  },
  anchorZ: { id: "partAnchorZ" },
};
type AnchorName = keyof typeof anchorFields;

/**
 * Whether one of these texts belongs to "min" or "max" depends on the part's orientation. If left
 * is at max, keeping min holds the right edge and trims the left.
 */
const trimsLeft = "Krati lijevo · desni brid ostaje";
const trimsRight = "Krati desno · lijevi brid ostaje";
const trimsFront = "Krati sprijeda · stražnji brid ostaje";
const trimsRear = "Krati straga · prednji brid ostaje";

/** By the end that is on the left or in front. A place is named by its negative direction first. */
const acrossTexts = {
  max: { label: "Desno/lijevo", options: { min: trimsLeft, max: trimsRight } },
  min: { label: "Lijevo/desno", options: { max: trimsLeft, min: trimsRight } },
};
const depthTexts = {
  min: { label: "Naprijed/natrag", options: { max: trimsFront, min: trimsRear } },
  max: { label: "Natrag/naprijed", options: { min: trimsFront, max: trimsRear } },
};

/**
 * Unlike a stored override, it has a value for every field, so the form and the checks need no
 * fallbacks.
 */
type Placement = Record<NumberName, number> & Record<AnchorName, string>;

function overrideForm(edited: EditedItem, part: PartTag): PartForm {
  const { item } = edited;
  const { partKey, partLegacyKey } = part;
  const override = partOverrideOf(item, part);
  const shown = placementOf(part, override);
  const across = acrossTexts[part.partSeenEnds.left];
  const depth = depthTexts[part.partSeenEnds.front];
  // The fixed label is spread after the passed one and wins where it exists; only x and z use the
  // argument.
  const numberField = (name: NumberName, label = ""): PartField => ({
    label,
    ...numberFields[name],
    text: formatNumber(shown[name]),
    isNumber: true,
  });
  // Only Y has options of its own, and they replace the undefined argument; X and Z keep what is
  // passed.
  const anchorField = (name: AnchorName, options?: PartField["options"]): PartField => ({
    options,
    ...anchorFields[name],
    label: "Brid koji ostaje",
    text: shown[name],
  });
  return {
    name: resolvePartDisplayName(part) || partKey.replace("part-", "dio "),
    rows: [
      [numberField("w"), anchorField("anchorX", across.options)],
      [numberField("h"), anchorField("anchorY")],
      [numberField("d"), anchorField("anchorZ", depth.options)],
      [numberField("x", across.label), numberField("y"), numberField("z", depth.label)],
    ],
    offersLed: true,
    apply(texts) {
      // Throws on invalid numbers before anything is stored, so a refused form leaves the item as
      // it was.
      const typed = readPlacement(texts, shown);
      const { edgeTapes, fxHoles } = override;
      // The typed values cover sizes, offsets and anchors only, so edge tapes and cuts are carried
      // over into the new record.
      const kept = { ...(edgeTapes && { edgeTapes }), ...(fxHoles && { fxHoles }) };
      setPartOverride(item, partKey, { ...kept, ...typed });
      const thickness = thicknessAxis(edited, part);
      // Going back to the base thickness, or leaving the shown one, gives no warning. With base 18
      // and shown 19, typing 18 or 19 is silent and 20 warns. A part without a piece has no
      // thickness to compare.
      const isThicknessChanged =
        thickness && ![shown[thickness], part.partBase[thickness]].includes(typed[thickness]);
      const warning = isThicknessChanged ? " Debljina se ne mijenja u krojnoj listi." : "";
      return `FX promjena dijela je primijenjena samo na ovu instancu.${warning}`;
    },
    hide: () => hidePart(item, part),
    reset() {
      // Clears the legacy key as well, so that an override kept under it doesn't outlive the
      // reset. Without any overrides nothing happens.
      for (const key of [partKey, partLegacyKey]) delete item.partOverrides?.[key];
    },
  };
}

/**
 * A stored 0 counts as a value, because only null and undefined fall back. The x, y and z here are
 * offsets, so they start at 0 and not at the part's own position.
 */
function placementOf({ partBase, partDefaultAnchors }: PartTag, override: PartOverride): Placement {
  return {
    w: override.w ?? partBase.w,
    h: override.h ?? partBase.h,
    d: override.d ?? partBase.d,
    x: override.x ?? 0,
    y: override.y ?? 0,
    z: override.z ?? 0,
    anchorX: override.anchorX ?? partDefaultAnchors.x,
    anchorY: override.anchorY ?? partDefaultAnchors.y,
    anchorZ: override.anchorZ ?? partDefaultAnchors.z,
  };
}

function readPlacement(texts: Readonly<Record<string, string>>, shown: Placement): Placement {
  // A copy, because the form still compares with the shown values after reading.
  const typed = { ...shown };
  for (const name of Object.keys(numberFields) as NumberName[]) {
    const text = texts[numberFields[name].id];
    // A field shows two decimals; an untouched one must not round the size that is cut.
    if (text !== formatNumber(shown[name])) typed[name] = readNumber(text);
  }
  for (const name of Object.keys(anchorFields) as AnchorName[]) {
    // Anchors are taken as chosen, without a check of their own.
    typed[name] = texts[anchorFields[name].id];
  }
  const { w, h, d, x, y, z } = typed;
  // Sizes must be above zero, which also rejects NaN. Offsets may be zero or negative but must be
  // finite.
  if (![w, h, d].every((size) => size > 0) || ![x, y, z].every(Number.isFinite)) {
    throw new Error("Upiši ispravne brojčane mjere u milimetrima.");
  }
  return typed;
}

/** The size of a part that its piece doesn't list; undefined for a part that isn't cut. */
function thicknessAxis({ item, context }: EditedItem, part: PartTag) {
  const piece = expandedElementParts(item, context)[part.partCalculationIndex];
  if (!piece) return undefined;
  // A piece lists two of the three sizes, so the remaining one is the thickness: with w and h
  // listed, it is d.
  const listed = Object.values(cutAxes(piece, part.partBase));
  return (["w", "h", "d"] as const).find((axis) => !listed.includes(axis));
}
