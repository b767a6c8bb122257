import type { Board } from "../boards";
import { axes, planAxes, point } from "../geometry";
import type { ExpandedPartLine, PartLine } from "../partListRecords";
import type { DrawnPart } from "./partTagging";
import type { PartTag } from "./partTags";

/** A part with what makes it the same board after its element was changed. */
export interface KnownBoard {
  tag: PartTag;
  /** What kind of board it is, and in which drawer. */
  kind: string;
  /** Absent for a part that isn't cut. */
  line?: PartLine;
  /** In the element's frame, or in the room for boards along rows of units. */
  body: Board;
}

export function knownBoards(
  parts: readonly DrawnPart[],
  lines: readonly ExpandedPartLine[],
): KnownBoard[] {
  const drawers = [...new Set(parts.map(drawerOf).filter((drawer) => drawer !== undefined))];
  return parts.map((part) => {
    const drawer = drawerOf(part);
    const number = drawer === undefined ? "" : `${drawers.indexOf(drawer)} `;
    const line = lines[part.tag.partCalculationIndex];
    const isOfDrawer = drawer !== undefined || line?.group === "Ladice";
    // "Flip" exchanges the names of left and right, but not the boards.
    const kind = line?.keyName ?? kindOf(part, isOfDrawer);
    return { tag: part.tag, kind: number + kind, line, body: bodyOf(part) };
  });
}

/** Some drawers are drawn in several groups with one index. */
function drawerOf({ groups }: DrawnPart) {
  const group = groups.find(({ movement }) => movement?.kind === "drawer");
  const { movement } = group ?? {};
  return movement?.kind === "drawer" ? (movement.drawerIndex ?? group) : undefined;
}

function kindOf({ panel, tag }: DrawnPart, isOfDrawer: boolean): string {
  const { kind, line, definition, type } = panel;
  if (line === undefined) {
    if (definition) return definition.id;
    // Profiles and bars have no name of their own, but each sort has its section.
    const { w, h, d } = tag.partBase;
    return [type, ...[w, h, d].sort((a, b) => a - b).slice(0, 2)].join(" ");
  }
  if (!isOfDrawer) return kind ?? line;
  // A drawer's boards are also named after its system and height, which the form changes.
  const [, noun, number] = /^(\S+).*?(\d*)$/.exec(line)!;
  return `${noun} ${number}`;
}

function bodyOf({ tag, groups }: DrawnPart): Board {
  const { w, h, d, ...centre } = tag.partBase;
  return groups.toReversed().reduce<Board>(
    (body, { at, turn = 0 }) => {
      const { x, z } = planAxes(turn);
      const { size, centre } = body;
      return {
        size: point(
          Math.abs(x.x * size.x) + Math.abs(z.x * size.z),
          size.y,
          Math.abs(x.z * size.x) + Math.abs(z.z * size.z),
        ),
        centre: point(
          at.x + x.x * centre.x + z.x * centre.z,
          at.y + centre.y,
          at.z + x.z * centre.x + z.z * centre.z,
        ),
      };
    },
    { size: point(w, h, d), centre },
  );
}

/**
 * Shelves and drawers are counted from below: the second stays the second. Doors and side panels
 * of another number keep their change only on the side where they were.
 */
export function twinInOrder(
  board: KnownBoard,
  before: readonly KnownBoard[],
  after: readonly KnownBoard[],
): KnownBoard | undefined {
  const isAlike = ({ kind }: KnownBoard) => kind === board.kind;
  const [old, now] = [before.filter(isAlike), after.filter(isAlike)];
  if (old.length === now.length) return now[old.indexOf(board)];
  const isBeside = ({ body }: KnownBoard) => sideOf(body) === sideOf(board.body);
  return now.filter(isBeside)[old.filter(isBeside).indexOf(board)];
}

/** -1 or 1 for a board that lies wholly on that side of the element's middle. */
const sideOf = ({ size, centre }: Board): number =>
  Math.abs(centre.x) >= size.x / 2 ? Math.sign(centre.x) : 0;

/** The boards of a run are numbered anew whenever a row of units comes or goes. */
export function nearestTwin(
  board: KnownBoard,
  before: readonly KnownBoard[],
  after: readonly KnownBoard[],
): KnownBoard | undefined {
  const twin = nearest(board, after);
  return twin && nearest(twin, before) === board ? twin : undefined;
}

function nearest({ body }: KnownBoard, boards: readonly KnownBoard[]): KnownBoard | undefined {
  const misfit = ({ body: other }: KnownBoard) =>
    axes.reduce(
      (sum, axis) =>
        sum +
        Math.abs(body.size[axis] - other.size[axis]) +
        Math.abs(body.centre[axis] - other.centre[axis]),
      0,
    );
  return boards.toSorted((a, b) => misfit(a) - misfit(b))[0];
}
