/*
 * Works out which LED lines must be added to an element's hardware. Side lights are counted in the
 * element's drawing, less those already in the list, and profiles are counted from their
 * placements on boards that are still shown. Lines whose quantity isn't positive are dropped, so
 * an element without lights gets an empty array.
 */
import type { ElementContext } from "../elements/elementFamily";
import { unlinkedLine } from "../elements/lines/legLines";
import type { ElementPartList, HardwareLine } from "../elements/partListRecords";
import { readLedPlacements } from "../elements/parts/ledPlacements";
import { elementPartTags, isFxAssemblyItem } from "../elements/parts/partTagging";
import type { ProjectItem } from "../shell/project/projectRecord";

const sideLight = "LED rasvjeta u boku elementa";

/** The lights that the element shows and `list` doesn't name yet. */
export function ledLines(
  item: ProjectItem,
  context: ElementContext,
  list: ElementPartList | null,
): HardwareLine[] {
  // Two drawn lights with one listed leave one to add. The line is found by its exact name, so
  // another spelling would count its lights twice.
  const listed = list?.hardware.find(({ name }) => name === sideLight)?.qty ?? 0;
  return [
    unlinkedLine(sideLight, sideLightCount(item, context) - listed),
    unlinkedLine("LED rasvjeta", profileCount(item, context)),
  ].filter(({ qty }) => qty > 0);
}

function sideLightCount(item: ProjectItem, context: ElementContext): number {
  if (item.type !== "cabinet" || (item.ledSide ?? "none") === "none") return 0;
  const { nodes } = context.familyOf(item)!.panels(item, context);
  return nodes.filter(({ type }) => type === "led").length;
}

/** A profile whose board was removed, or no longer exists, is not shown either. */
function profileCount(item: ProjectItem, context: ElementContext): number {
  const placements = readLedPlacements(item);
  if (placements.length === 0) return 0;
  const { partOverrides = {} } = item;
  // An override under the current key wins; the legacy key is read only when there is none.
  const shown = elementPartTags(item, context)
    .filter(({ fxAssemblyPanel }) => fxAssemblyPanel || !isFxAssemblyItem(item))
    .filter((tag) => !(partOverrides[tag.partKey] ?? partOverrides[tag.partLegacyKey])?.hidden)
    .map(({ partKey }) => partKey);
  // Counts placements, not boards: two profiles on one board give 2.
  return placements.filter(({ partKey }) => shown.includes(partKey)).length;
}
