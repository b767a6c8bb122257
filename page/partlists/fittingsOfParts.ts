import type { ElementPartList, HardwareLine } from "../elements/partListRecords";
import type { DrawnPart } from "../elements/parts/partTagging";
import type { PartOverride } from "../shell/project/projectRecord";

/**
 * An element's fittings without those of the parts that the user removed: hinges and lifts go with
 * their front, runners only with the whole drawer.
 */
export function fittingsOfParts(
  { parts, hardware }: ElementPartList,
  drawn: readonly DrawnPart[],
  overrides: Readonly<Record<string, PartOverride>>,
): HardwareLine[] {
  const names = parts.flatMap(({ name, qty }) => Array<string>(qty).fill(name.toLowerCase()));
  const pieces = drawn.map(({ tag, groups }) => {
    const name = names[tag.partCalculationIndex] ?? "";
    const edit = overrides[tag.partKey] ?? overrides[tag.partLegacyKey];
    return { name, isRemoved: edit?.hidden === true, drawer: drawerOf(name, groups) };
  });
  if (!pieces.some(({ isRemoved }) => isRemoved)) return hardware;

  const isWhole = (drawer: unknown) => {
    const box = pieces.filter((piece) => piece.drawer === drawer);
    // The boards of some drawers are cut but not drawn, so they can't be removed.
    return (
      box.every(({ isRemoved }) => isRemoved) && box.some(({ name }) => name.startsWith("dno"))
    );
  };
  const removed = pieces
    .filter(({ isRemoved, drawer }) => isRemoved && (drawer === null || isWhole(drawer)))
    .map(({ name }) => name);
  return hardware.flatMap((line) => {
    const isMoved = (name: string) => name.includes(line.moves!.toLowerCase());
    const gone = line.moves ? removed.filter(isMoved).length : 0;
    if (gone === 0) return line;
    const total = names.filter(isMoved).length;
    // Multiplied first: 30 * (1 - 1 / 3) is a little more than 20.
    const qty = Math.ceil((line.qty * (total - gone)) / total);
    return qty > 0 ? { ...line, qty } : [];
  });
}

/** Drawers are numbered in their parts' names, or drawn as groups; null for other parts. */
function drawerOf(name: string, groups: DrawnPart["groups"]): unknown {
  const number = /^(fronta|dno|leđa) .*\b(\d+)$/.exec(name)?.[2];
  return number ?? groups.findLast(({ movement }) => movement?.kind === "drawer") ?? null;
}
