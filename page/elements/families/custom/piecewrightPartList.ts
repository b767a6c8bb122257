/*
 * Turns an evaluated custom element into the lines of its part list. The element is evaluated
 * once; its visible panels become board lines and its visible fittings become hardware lines. For
 * a panel, the lengths of the edges are worked out per shape in the order of the part's `edges`,
 * paired with their tapes, and only then moved to the edge slots by the direction of the grain.
 * Those two orders have to change together, or a tape ends up on the wrong edge.
 */
import { toRadians } from "../../../shell/arithmetic";
import { plainNumber } from "../../../shell/numbers";
import {
  type EdgeSlot,
  type ElementPartList,
  edgeSlots,
  type HardwareLine,
  type PartLine,
} from "../../partListRecords";
import { overallSize } from "./customAssemblyFromFile";
import type { CustomAssemblyItem, EvaluatedPart } from "./customRecords";
import { evaluateAssembly } from "./evaluateAssembly";
import { slopeDrop } from "./evaluatePiecewrightElement";

/** The panels and fittings of a custom element, in the materials that its file names. */
export function piecewrightPartList(item: CustomAssemblyItem): ElementPartList {
  // Hidden parts get no line, but the overall size is taken from the whole evaluation, before they
  // are filtered out.
  const evaluated = evaluateAssembly(item);
  const shown = evaluated.parts.filter(({ hidden }) => !hidden);
  return {
    code: item.name ?? evaluated.name,
    ...overallSize(evaluated),
    parts: shown.filter(({ kind }) => kind === "panel").map(panelLine),
    hardware: shown.filter(({ kind }) => kind === "hardware").flatMap(hardwareLines),
  };
}

/** A fitting without a code of its own is bought as its components. */
function hardwareLines(part: EvaluatedPart): HardwareLine[] {
  // Components replace the fitting entirely, so its own name, supplier and price are dropped.
  // Without components it keeps its line, even with an empty code.
  const { name, code = "", supplier = "", unit = "kom", unitPrice = null, components = [] } = part;
  const lines =
    code === "" && components.length > 0
      ? components
      : [{ name, code, supplier, unit, qty: 1, ...(unitPrice !== null && { unitPrice }) }];
  // A price of 0 counts as an own price too; only a line without `unitPrice` stays unmarked.
  return lines.map((line) => ({
    ...line,
    ...(line.unitPrice !== undefined && { hasOwnPrice: true }),
  }));
}

/**
 * The flat size where the part has one, otherwise the finished size, decided for each direction
 * separately.
 */
const developedSizes = (part: EvaluatedPart) => ({
  first: part.developedFirst ?? part.first,
  second: part.developedSecond ?? part.second,
});

function panelLine(part: EvaluatedPart): PartLine {
  const { name, shape, first, second, thickness, radius, radiusHeight, cutAngle, axes } = part;
  // Board sizes and edge lengths both start from the developed sizes, while the contour further
  // down keeps the finished `first` and `second`.
  const sizes = developedSizes(part);
  const edges = shapeEdgeLengths(part);
  // The grain of a line runs along `h`, and the first two edge slots lie along the grain.
  const [across, along] =
    part.grain === "second" ? (["first", "second"] as const) : (["second", "first"] as const);
  // The first two edges run along `first`, the last two along `second`, so a grain along `second`
  // swaps the pairs. A rectangle of 600 × 400 with that grain has w 600 and h 400, and its edges
  // 600, 600, 400, 400 fill the slots as 400, 400, 600, 600.
  const slotEdges = along === "first" ? edges : [...edges.slice(2), ...edges.slice(0, 2)];
  const bySlot = <Value>(values: Value[]) =>
    Object.fromEntries(edgeSlots.map((slot, index) => [slot, values[index]])) as Record<
      EdgeSlot,
      Value
    >;
  return {
    group: "Piecewright",
    name,
    constructionRole: part.role,
    qty: 1,
    w: sizes[across],
    h: sizes[along],
    grain: "Okomito",
    thickness,
    material: `${part.material} ${plainNumber(thickness)} mm`,
    edges: edges.flatMap(({ tape }) => tape || []).join("; "),
    edgeTapes: bySlot(slotEdges.map(({ tape }) => tape)),
    edgeLengths: bySlot(slotEdges.map(({ length }) => length)),
    shape,
    ...(shape !== "rectangle" && {
      piecewrightContour: { shape, first, second, thickness, radius, radiusHeight, cutAngle },
    }),
    requiresSecondaryMachining: shape !== "rectangle",
    requiresBlankValidation: part.doubleCurved === true || shape === "profileDoor",
    ...(shape === "profileDoor" && {
      blankValidationReason: `Dio „${name}” prati nacrtani rub. Mjere pripremka treba potvrditi prema postupku izrade.`,
    }),
    piecewrightPartId: part.id,
    piecewrightAxes: { w: axes[across], h: axes[along] },
  };
}

/** The four edges of a panel, in the order of its `edges`. An edge that the shape lacks has no tape. */
export function shapeEdgeLengths(part: EvaluatedPart): { length: number; tape: string }[] {
  // A tape named for an edge of length 0 is dropped here, so the three spare entries of a circle
  // never reach the list.
  return edgeLengths(part).map((length, index) => ({
    length,
    tape: length > 0 ? part.edges[index] : "",
  }));
}

/**
 * For a semicircle `first` is the radius, for a circle the diameter, hence the same formula. An
 * arch of 2000 × 800 gives an arc of 1256.6, a bottom of 800 and two sides of 1600.
 */
function edgeLengths(part: EvaluatedPart): number[] {
  const { first, second } = developedSizes(part);
  switch (part.shape) {
    case "circle":
      return [Math.PI * first, 0, 0, 0];
    case "semicircle": // arc, straight edge
      return [Math.PI * first, second, 0, 0];
    case "arch": // arc, bottom, left, right
      return [(Math.PI * second) / 2, second, first - second / 2, first - second / 2];
    case "angled": {
      // `first` is the longer side. A negative angle puts the shorter one on the left, matching
      // the drawn outline; the slope and the bottom follow. Over a width of 500, a slope of 30° is
      // 577.4 long.
      const short = first - slopeDrop(part);
      const sides = part.cutAngle < 0 ? [short, first] : [first, short];
      return [...sides, second / Math.cos(toRadians(part.cutAngle)), second];
    }
    case "cut":
      return borderLengths(part);
    case "rectangle":
    case "curved":
    case "profileDoor":
      return [first, first, second, second];
  }
}

/** The remaining lengths of the blank's left, right, bottom and top border. The drawn cut gets no tape. */
function borderLengths({ cutContour = [], blank, ...kept }: EvaluatedPart): number[] {
  // The contour is stored in fractions of the blank, from -0.5 to 0.5, so lengths must be scaled
  // with the blank's sizes where there is one. Without a contour all four sums are 0.
  const { first, second } = blank ?? kept;
  return ([0, 1] as const).flatMap((axis) =>
    [-0.5, 0.5].map((border) =>
      cutContour.reduce((sum, from, index) => {
        // The last point connects back to the first, which closes the contour.
        const to = cutContour[(index + 1) % cutContour.length];
        // A stretch counts only if both its ends lie on the same border. With a blank 600 wide, a
        // bottom stretch from -0.5 to 0.2 adds 0.7 × 600 = 420.
        const isOnBorder = [from, to].every((point) => Math.abs(point[axis] - border) <= 1e-6);
        return isOnBorder
          ? sum + Math.hypot((to[0] - from[0]) * second, (to[1] - from[1]) * first)
          : sum;
      }, 0),
    ),
  );
}
