import type { ProjectItem } from "../../../shell/project/projectRecord";

const runNames = { plinth: "Cokl", worktop: "Radna ploča" };

/**
 * Ends the automatic layout of a worktop or plinth; call it before the item is moved or turned. Only the
 * longest board remains, and the item takes that board's place and turn, so it stays where it lay.
 * Returns a warning for the user when other boards were lost, else "".
 */
export function leaveAutoLayout(item: ProjectItem): string {
  if ((item.type !== "worktop" && item.type !== "plinth") || item.autoLayout === false) return "";
  item.autoLayout = false;
  const [longest, ...lost] = (item.segments ?? []).toSorted((a, b) => b.length - a.length);
  if (longest) Object.assign(item, { x: longest.x, z: longest.z, rotation: longest.rotation });
  return lost.length > 0
    ? `${runNames[item.type]} više ne prati elemente i sada je jedna ploča.`
    : "";
}
