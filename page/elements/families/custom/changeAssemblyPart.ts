/*
 * Edits parts of an assembly item by replacing its definition as a whole. Hiding, restoring and
 * moving all go through one function, which checks and evaluates the edited definition before it
 * assigns anything to the item.
 */
import { sixDecimals } from "../../../shell/arithmetic";
import { axes, type Point3 } from "../../geometry";
import { type CustomAssemblyItem, type ElementPart, partKeyOf } from "./customRecords";
import { checkedDefinition, evaluateAssembly } from "./evaluateAssembly";

/** Changes one part of the item's own definition. Throws, and changes nothing, when it no longer evaluates. */
export function changeAssemblyPart(
  item: CustomAssemblyItem,
  partKey: string,
  change: (part: ElementPart) => ElementPart,
): void {
  const { element } = checkedDefinition(item.piecewright);
  const parts = element.parts.map((part) => (partKeyOf(part) === partKey ? change(part) : part));
  const piecewright = checkedDefinition({ ...element, parts }).element;
  // Evaluates a copy that holds the new definition; an error here leaves both fields of the item
  // untouched.
  evaluateAssembly({ ...item, piecewright });
  // Filled by the first edit alone, so that later edits can't overwrite the parts that a restore
  // needs.
  item.piecewrightOriginalParts ??= element.parts;
  item.piecewright = piecewright;
}

export function hideAssemblyPart(item: CustomAssemblyItem, partKey: string): void {
  changeAssemblyPart(item, partKey, (part) => ({ ...part, hidden: true }));
}

export function restoreAssemblyPart(item: CustomAssemblyItem, partKey: string): void {
  const originals = item.piecewrightOriginalParts ?? [];
  // A restore undoes every edit of the part, not just the hiding. A part without an original is
  // merely shown again.
  changeAssemblyPart(
    item,
    partKey,
    (part) => originals.find(({ id }) => id === part.id) ?? { ...part, hidden: false },
  );
}

/** On each axis along which the part moved, a number replaces its formula. */
export function moveAssemblyPart(item: CustomAssemblyItem, partKey: string, delta: Point3): void {
  const place = evaluateAssembly(item).parts.find((part) => partKeyOf(part) === partKey);
  if (!place) return;
  // An axis that moves by 0.000001 or less keeps its formula.
  const formulas = axes
    .filter((axis) => Math.abs(delta[axis]) > 1e-6)
    .map((axis) => [axis, String(sixDecimals(place[axis] + delta[axis]))]);
  changeAssemblyPart(item, partKey, (part) => ({ ...part, ...Object.fromEntries(formulas) }));
}
