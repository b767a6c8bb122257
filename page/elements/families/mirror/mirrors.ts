/*
 * Defines three wall mirrors from one table that holds a name, an outline and a fill share per
 * kind. The table's keys become the element families, and the same keys decide which project items
 * count as mirrors. Drawing, area and form all take their sizes through one helper, so a missing
 * or zero size means the same 600 mm in each of them.
 */
import type { ItemFields, ProjectItem } from "../../../shell/project/projectRecord";
import { is } from "../../../shell/valueChecks";
import type { ElementDrawing, ShapedPanel } from "../../elementDrawing";
import type { ElementFamily } from "../../elementFamily";
import { choiceField, type FieldGroups, type FieldOption, sizeField } from "../../fields/formField";
import { point } from "../../geometry";

/** A mirror's `y` is the height of its middle. */
interface MirrorItem extends ItemFields {
  type: "mirrorRectangle" | "mirrorRound" | "mirrorSemi";
  /** Turns the half-round mirror in its own plane; at 0 the straight edge is below. */
  faceAngle?: number;
}

declare module "../../../shell/project/projectRecord" {
  interface ItemRecords {
    mirrorRectangle: MirrorItem;
    mirrorRound: MirrorItem;
    mirrorSemi: MirrorItem;
  }
}

type Outline = ShapedPanel["outline"];

interface MirrorShape {
  name: string;
  /** The share of its box that the glass fills. */
  fill: number;
  /**
   * Gives the corner points around the middle of the box, counter-clockwise, in millimetres.
   */
  outline(width: number, height: number): Outline;
}

const shapes: Readonly<Record<MirrorItem["type"], MirrorShape>> = {
  mirrorRectangle: {
    name: "Pravokutno ogledalo",
    fill: 1,
    outline: (w, h) => [
      [-w / 2, -h / 2],
      [w / 2, -h / 2],
      [w / 2, h / 2],
      [-w / 2, h / 2],
    ],
  },
  mirrorRound: {
    name: "Okruglo ogledalo",
    fill: Math.PI / 4,
    // The 128 points stop one step short of the full turn, so the first point is not repeated at
    // the end.
    outline: (w, h) => ellipsePoints(2 * stepsPerHalfTurn, w / 2, h / 2, 0),
  },
  mirrorSemi: {
    name: "Polukružno ogledalo",
    fill: Math.PI / 4,
    // The extra point closes the half turn at exactly 180°. With a height of 300 the centre lies
    // at -150 and the arc rises to 150, so the half ellipse fills its box and its straight edge is
    // the bottom of the box.
    outline: (w, h) => ellipsePoints(stepsPerHalfTurn + 1, w / 2, h, -h / 2),
  },
};

const stepsPerHalfTurn = 64;
const glassThickness = 4;

function ellipsePoints(count: number, radiusX: number, radiusY: number, centreY: number): Outline {
  return Array.from({ length: count }, (_, step) => {
    const angleRad = (Math.PI * step) / stepsPerHalfTurn;
    return [radiusX * Math.cos(angleRad), centreY + radiusY * Math.sin(angleRad)];
  });
}

export const mirrors = (Object.keys(shapes) as MirrorItem["type"][]).map(
  (type): ElementFamily<MirrorItem> => ({
    type,
    hasNoTemplate: true,
    isMeasured: true,
    liesOnWall: "on",
    stored: { faceAngle: is.number },
    panels: mirrorPanels,
    parts: () => null,
    kinds: {
      [type]: { name: shapes[type].name, width: 600, height: 600, depth: glassThickness, y: 1000 },
    },
    fields: mirrorFields,
  }),
);

/**
 * Tests own keys only, so a type such as "toString" does not pass as a mirror.
 */
const isMirror = (item: ProjectItem): item is MirrorItem => Object.hasOwn(shapes, item.type);

/**
 * Zero or a missing size becomes 600; a size below 1 becomes 1, so an outline has no zero or
 * negative side.
 */
const mirrorSize = ({ width, height }: MirrorItem) => ({
  width: Math.max(1, width || 600),
  height: Math.max(1, height || 600),
});

/** 0 for an item that is no mirror. */
export function mirrorAreaM2(item: ProjectItem): number {
  if (!isMirror(item)) return 0;
  const { width, height } = mirrorSize(item);
  // From mm² to m²: a 600 × 600 rectangle gives 0.36, a round or half-round mirror of that box
  // about 0.283. Half an ellipse of radii w/2 and h covers the same π/4 of its box as a full one.
  return (shapes[item.type].fill * width * height) / 1_000_000;
}

function mirrorPanels(item: MirrorItem): ElementDrawing {
  const { width, height } = mirrorSize(item);
  const glass: ShapedPanel = {
    type: "shape",
    plane: "front",
    outline: shapes[item.type].outline(width, height),
    thickness: glassThickness,
    from: 0,
    material: { color: "#b8d0d9", metalness: 0.56, roughness: 0.16, doubleSided: true },
    untagged: true,
  };
  // A `faceAngle` stored on another kind is ignored.
  const turnZ = item.type === "mirrorSemi" ? item.faceAngle : 0;
  return { nodes: [{ type: "group", at: point(0, 0, 0), turnZ, children: [glass] }] };
}

const straightEdges: readonly FieldOption[] = [
  [0, "Dolje"],
  [90, "Lijevo"],
  [180, "Gore"],
  [270, "Desno"],
];

function mirrorFields(item: MirrorItem): FieldGroups<MirrorItem> {
  // The size fields get the sizes that are really drawn, not the raw stored ones.
  const shown = { ...item, ...mirrorSize(item) };
  const fields = [
    sizeField(shown, "eWidth", "X – širina (mm)", "width", { min: 1, step: 1 }),
    sizeField(shown, "eHeight", "Y – visina (mm)", "height", { min: 1, step: 1 }),
  ];
  if (item.type !== "mirrorSemi") return [fields];
  return [
    [
      ...fields,
      choiceField(item, "eFaceAngle", "Ravna strana ogledala", "faceAngle", straightEdges, 0),
    ],
  ];
}
