import type { CncModel } from "../audit/auditRecords";
import { type CncItem, hasRunners } from "../cncItem";
import { findCarcass } from "../joints/joiningPanels";
import { gapTo, isNamed, overlap, type PartBox } from "../partBox";

export const hasRunnerHoles = ({ markers }: CncModel): boolean =>
  markers.some(({ operation }) => operation.type.startsWith("runner_"));

/** Machining that the element needs and no marker rule provides, as findings for the user. */
export function missingMachining(item: CncItem, model: CncModel): string[] {
  return [
    ...unjoinedBoards(item, model).map(({ name }) => `${name}: nema spoja sa stranicama`),
    ...(item.type === "tableWithPedestal" ? ["Ploča, noga i veznik stola: nema spojeva"] : []),
    ...(hasRunners(item) && !hasRunnerHoles(model) ? ["Vodilice: nema sheme bušenja"] : []),
  ];
}

/** The boards that aren't plain rectangles: programs drill and groove a blank, but don't cut its outline. */
export function missingShapes({ boxes }: CncModel): string[] {
  const names = boxes.filter(({ isShaped }) => isShaped).map(({ name }) => name);
  return names.length > 0 ? [`${names.join(", ")}: izrez ili kosi rub`] : [];
}

/** Fixed boards between the two sides that get no connectors, such as a wardrobe's full back. */
function unjoinedBoards(item: CncItem, { boxes, markers }: CncModel): PartBox[] {
  const { panels, selected } = findCarcass(item, boxes);
  const { left, right } = selected ?? {};
  if (!left || !right) return [];
  const isJoined = (box: PartBox) =>
    panels.includes(box) ||
    markers.some(
      ({ operation }) => operation.partName === box.name && !/groove/.test(operation.type),
    );
  return boxes.filter(
    (box) =>
      gapTo(left, "x", 1, box) < 0.1 &&
      gapTo(right, "x", -1, box) < 0.1 &&
      Math.min(overlap(left, box, "y"), overlap(left, box, "z")) >= 12 &&
      !isNamed(box, /polic/) &&
      !isJoined(box),
  );
}
