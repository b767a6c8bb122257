/*
 * Draws an SVG for each face that has skipped operations. The skipped entries are first matched
 * with the job's operations, each entry being used up once, and any left over stops the export. A
 * drawing then shows the face to scale with v upwards, a cross at each operation, a number beside
 * the cross and a numbered list below. Coordinates are checked while the marks are made, before
 * numbers are placed.
 */
import { escapeHtml } from "../../shell/escapeHtml";
import { plainNumber } from "../../shell/numbers";
import { faceKey, faceSize, faceWord, isFace, isOnFace, isUv, type Uv } from "../faces";
import type { CncFaceSetup, JobOperation, NeutralCncJob } from "../job/jobRecords";
import { isPositive } from "../measures";
import type { ArchiveEntry } from "./buildStoredZip";
import type { SkippedOperation } from "./planCncPrograms";

const margin = 44;
const titleHeight = 38;
const red = "#c21";
/** Of a letter, as a share of its font's size; wide enough for every computer's font. */
const letterWidth = 0.65;
const listLine = 14;

/** One drawing for each face with operations that are in no program, for doing them by hand. */
export function buildSkippedOperationPreviews(
  { setups }: Pick<NeutralCncJob, "setups">,
  skipped: readonly SkippedOperation[],
): ArchiveEntry[] {
  // A copy, because matching removes entries and the caller's list must stay whole.
  const notFound = [...skipped];
  const takeSkipped = (setup: CncFaceSetup, { type, sourceIndex }: JobOperation) => {
    // An entry without a sourceIndex borrows the operation's own, so face and type alone decide.
    // Such entries are therefore used up in the order of the operations.
    const at = notFound.findIndex(
      (entry) =>
        faceKey(entry) === faceKey(setup) &&
        entry.type === type &&
        (entry.sourceIndex ?? sourceIndex) === sourceIndex,
    );
    // The check for -1 is needed, since splice(-1, 1) would remove the last entry. A match returns
    // a one-element array, which the filter takes as true.
    return at >= 0 && notFound.splice(at, 1);
  };
  const previews = setups.flatMap((setup) => {
    // This filter changes notFound, so it must run just once for each operation.
    const operations = setup.operations.filter((operation) => takeSkipped(setup, operation));
    if (operations.length === 0) return [];
    const content = faceDrawing(setup, operations);
    return [{ name: `PREGLED-${setup.partId}-${faceWord(setup.face)}.svg`, content }];
  });
  if (notFound.length > 0)
    throw new Error("Neizvezene operacije nisu sve pronađene u neutralnom nalogu");
  return previews;
}

/**
 * Content goes in as it is, because nested tags pass through here; label() escapes plain text
 * beforehand.
 */
function tag(name: string, attributes: Record<string, string | number>, content?: string): string {
  const written = Object.entries(attributes).map(
    ([key, value]) => ` ${key}="${typeof value === "number" ? plainNumber(value) : value}"`,
  );
  return `<${name}${written.join("")}${content === undefined ? "/>" : `>${content}</${name}>`}`;
}

const label = ([x, y]: Uv, size: number, text: string, style = {}) =>
  tag("text", { x, y, "font-family": "sans-serif", "font-size": size, ...style }, escapeHtml(text));

const line = ([x1, y1]: Uv, [x2, y2]: Uv, style = {}) =>
  tag("line", { x1, y1, x2, y2, stroke: red, ...style });

function faceDrawing(setup: CncFaceSetup, operations: readonly JobOperation[]): string {
  const { partId, face } = setup;
  if (!isFace(face)) throw new Error("Nepoznata ploha u CNC pregledu");
  const size = faceSize(setup.partDimensionsMm, face);
  if (!size.every(isPositive)) throw new Error("Neispravne dimenzije plohe");
  // The board fits into 920 x 640 and is enlarged at most twice. A face of 18 x 720 gets 640 / 720
  // = 0.889 and is drawn 16 x 640.
  const scale = Math.min(920 / size[0], 640 / size[1], 2);
  const board = {
    x: margin,
    y: margin + titleHeight,
    width: size[0] * scale,
    height: size[1] * scale,
  };
  // SVG counts y downwards, so v is subtracted from the height: v = 0 lands on the bottom edge of
  // the board.
  const onPaper = ([u, v]: Uv): Uv => [board.x + u * scale, board.y + (size[1] - v) * scale];
  const marks = operations.flatMap((operation) => operationMarks(operation, size, onPaper));
  const title = `${partId} / ${face} - ${size.map(plainNumber).join(" x ")} mm - neizvezenih obrada: ${operations.length}`;
  const entries = operations.map((operation, index) => `${index + 1}: ${operationText(operation)}`);
  // Sized for the longest entry: 30 letters take 30 * 11 * 0.65 + 16 = 230.5, of which 16 is the
  // gap to the next column.
  const entryWidth = Math.max(...entries.map(({ length }) => length)) * 11 * letterWidth + 16;
  // The width covers the board, one list entry and the title. Since it is at least entryWidth +
  // 12, there is at least one column below and no division by zero.
  const width = Math.ceil(
    Math.max(board.width + 2 * margin, entryWidth + 12, 24 + title.length * 14 * letterWidth),
  );
  const columns = Math.floor((width - 12) / entryWidth);
  const listTop = board.y + board.height + margin;
  // Twelve entries in five columns need three rows, so 42 is added under listTop.
  const height = Math.ceil(listTop + Math.ceil(entries.length / columns) * listLine);

  // SVG paints later elements over earlier ones, so the background and board must come first and
  // the numbers after the marks.
  const content = [
    tag("rect", { width, height, fill: "#fafafa" }),
    label([12, 20], 14, title, { "font-weight": "bold" }),
    label([12, 36], 11, "PREGLED ZA KONTROLU - NIJE STROJNI PROGRAM NI PUTANJA ALATA"),
    tag("rect", { ...board, fill: "white", stroke: "#222", "stroke-width": 1.5 }),
    ...marks,
    ...markNumbers(
      operations.map(({ uvFromMinEdgeMm }) => onPaper(uvFromMinEdgeMm)),
      { width, top: margin, bottom: listTop - listLine },
    ),
    ...entries.map((entry, index) =>
      label(
        [12 + (index % columns) * entryWidth, listTop + Math.floor(index / columns) * listLine],
        11,
        entry,
      ),
    ),
  ];
  const root = {
    xmlns: "http://www.w3.org/2000/svg",
    viewBox: `0 0 ${width} ${height}`,
    width,
    height,
  };
  return tag("svg", root, `\n${content.join("\n")}\n`);
}

function operationMarks(operation: JobOperation, size: Uv, onPaper: (uv: Uv) => Uv): string[] {
  const uv = operation.uvFromMinEdgeMm;
  if (!isUv(uv)) throw new Error("Nedostaju koordinate utora");
  // A point off the face throws, so a wrong position is not drawn beside the board.
  if (!isOnFace(uv, size)) throw new Error("Utor izvan plohe");
  const [x, y] = onPaper(uv);
  const groove = grooveEnds(operation, size)?.map(onPaper);
  // The cross has arms of 7 in drawing units, so it keeps its size at any scale. It is also drawn
  // on a groove, at the groove's centre.
  return [
    ...(groove ? [line(groove[0], groove[1], { "stroke-width": 3 })] : []),
    line([x - 7, y], [x + 7, y]),
    line([x, y - 7], [x, y + 7]),
  ];
}

const operationText = ({ type, uvFromMinEdgeMm: uv, depthMm }: JobOperation) =>
  `${type} (${uv.map(plainNumber)}) Z=${plainNumber(depthMm ?? 0)}`;

/**
 * Six steps around a mark, tried from the upper right: (16, -12), (-16, -12), (16, 0), (-16, 0),
 * (16, 12), (-16, 12).
 */
const directions = [-1, 0, 1].flatMap((y) => [1, -1].map((x) => [16 * x, 12 * y] as const));

/** Operations can lie close together: each number takes a free place, far from its mark with a line to it. */
function markNumbers(
  marks: readonly Uv[],
  { width, top, bottom }: { width: number; top: number; bottom: number },
): string[] {
  // Starts with all the marks, so that no number is put over the cross of a later operation while
  // a free place exists.
  const taken = [...marks];
  const distance = ([x, y]: Uv, [u, v]: Uv) => Math.hypot(x - u, y - v);
  const isFree = ([x, y]: Uv) =>
    x > 10 &&
    x < width - 10 &&
    y > top &&
    y < bottom &&
    taken.every(([u, v]) => Math.abs(u - x) >= 16 || Math.abs(v - y) >= 12);
  return marks.flatMap(([x, y], index) => {
    // Twenty rings of six places, nearest first: the step (16, 0) becomes (32, 0) in the second
    // ring.
    const places = Array.from({ length: 20 }, (_, ring) =>
      directions.map(([u, v]): Uv => [x + u * (ring + 1), y + v * (ring + 1)]),
    ).flat();
    // No other mark may be nearer to the place than its own; a tie still counts as clear.
    const isUnambiguous = (place: Uv) =>
      marks.every((mark) => distance(place, mark) >= distance(place, [x, y]));
    const free = places.filter(isFree);
    // A free, clear place is preferred, then any free one. If all 120 are taken, the first is used
    // even though it overlaps.
    const place = free.find(isUnambiguous) ?? free[0] ?? places[0];
    taken.push(place);
    // The first ring lies 16 or 20 from its mark and the second 32 or 40, so numbers farther out
    // get a line, as do those nearer to another mark. The text moves down by 4 because y is its
    // baseline.
    return [
      ...(isUnambiguous(place) && distance(place, [x, y]) <= 20
        ? []
        : [line([x, y], place, { "stroke-width": 0.4 })]),
      label([place[0], place[1] + 4], 11, `${index + 1}`, {
        "text-anchor": "middle",
        "font-weight": "bold",
        stroke: "white",
        "stroke-width": 3,
        "paint-order": "stroke",
      }),
    ];
  });
}

/** A groove runs along the longer side of its face. */
function grooveEnds(
  { type, lengthMm, uvFromMinEdgeMm: [u, v] }: JobOperation,
  size: Uv,
): Uv[] | null {
  if (type !== "rear_groove" || !isPositive(lengthMm)) return null;
  // On a face of 720 x 560 a groove of 700 centred at (360, 10) runs from (10, 10) to (710, 10). A
  // square face counts as longer along u.
  const ends = [-lengthMm / 2, lengthMm / 2].map(
    (half): Uv => (size[0] >= size[1] ? [u + half, v] : [u, v + half]),
  );
  // If either end leaves the face, no groove is drawn and the cross alone marks the operation.
  return ends.every((end) => isOnFace(end, size)) ? ends : null;
}
