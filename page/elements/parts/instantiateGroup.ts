/*
 * Makes a concrete group out of a built-in template. The parameters are laid over the template's
 * defaults, each part is resolved from them, and then the override stored under the part's id is
 * applied. The corners, edges and faces are built last, from the changed size. Overrides for ids
 * that the template lacks have no effect.
 */
import { type Point3, point } from "../geometry";
import { builtInGroupTemplates, type GroupParameters } from "./builtInGroupTemplates";
import type { PartDefinition } from "./partTags";

interface PartTopology {
  vertices: { id: string; position: [number, number, number] }[];
  edges: { id: string; from: string; to: string }[];
  faces: { id: string; vertices: string[] }[];
}

interface GroupInstancePart extends PartDefinition {
  templateId: string;
  formulaText: string;
  /**
   * Size and position as the template gives them, before the override; the base size isn't raised
   * to the minimum of 1.
   */
  baseSize: Point3;
  basePosition: Point3;
  size: Point3;
  position: Point3;
  hidden: boolean;
  virtual: boolean;
  topology: PartTopology;
}

export interface GroupInstance {
  templateId: string;
  name: string;
  schemaVersion: number;
  parameters: GroupParameters;
  parts: GroupInstancePart[];
}

/**
 * w, h and d replace the size along x, y and z, but x, y and z are added to the position.
 */
type SizeOverride = Partial<Record<"w" | "h" | "d" | "x" | "y" | "z", number>> & {
  hidden?: boolean;
};

export function instantiateGroup(
  templateId: string,
  parameters: Partial<GroupParameters> = {},
  overrides: Record<string, SizeOverride> = {},
): GroupInstance {
  // A plain lookup would also find inherited members such as "toString" and take them for a
  // template.
  const template = Object.hasOwn(builtInGroupTemplates, templateId)
    ? builtInGroupTemplates[templateId]
    : undefined;
  if (!template) throw new Error(`Nepoznata grupa: ${templateId}`);
  // Leave a parameter out to get its default: an explicit undefined would overwrite it here and
  // make the sizes NaN.
  const all = { ...template.defaults, ...parameters };
  return {
    templateId: template.id,
    name: template.name,
    schemaVersion: template.schemaVersion,
    parameters: all,
    parts: template.parts.map((definition) => {
      const { size: baseSize, position, virtual = false } = definition.resolve(all);
      const edit = overrides[definition.id] ?? {};
      // ?? lets a typed 0 through, and the minimum then keeps a box of 1. It also catches formulas
      // that go negative: a tie in a group 30 wide would be 30 - 36 = -6.
      const size = point(
        Math.max(1, edit.w ?? baseSize.x),
        Math.max(1, edit.h ?? baseSize.y),
        Math.max(1, edit.d ?? baseSize.z),
      );
      return {
        id: definition.id,
        templateId: definition.templateId,
        name: definition.name,
        formulaText: definition.formulaText,
        baseSize,
        basePosition: position,
        size,
        position: point(
          position.x + (edit.x ?? 0),
          position.y + (edit.y ?? 0),
          position.z + (edit.z ?? 0),
        ),
        hidden: edit.hidden === true,
        virtual,
        topology: boxTopology(size),
      };
    }),
  };
}

/**
 * Two corner numbers each, counted from 1. One digit per corner is enough for eight corners, and
 * the strings are taken apart digit by digit.
 */
const boxEdges = "12 13 15 24 26 34 37 48 56 57 68 78".split(" ");
/**
 * Corners in order around the face: 1243, not 1234, which would cross over itself. All six run the
 * same way round, so a new order must be applied to all of them.
 */
const boxFaces = "1243 5786 1562 3487 1375 2684".split(" ");

/**
 * Corners are relative to the box's own middle, without the part's position.
 */
function boxTopology({ x, y, z }: Point3): PartTopology {
  const halves = [-0.5, 0.5];
  // x changes fastest, then y, then z, and both tables above rely on this order. Corner 4 is (+,
  // +, -): for a board of 764 × 18 × 540 that is (382, 9, -270).
  const corners = halves.flatMap((c) => halves.flatMap((b) => halves.map((a) => [a, b, c])));
  return {
    vertices: corners.map(([a, b, c], index) => ({
      id: `v${index + 1}`,
      position: [a! * x, b! * y, c! * z],
    })),
    edges: boxEdges.map(([from, to], index) => ({
      id: `e${index + 1}`,
      from: `v${from}`,
      to: `v${to}`,
    })),
    faces: boxFaces.map((face, index) => ({
      id: `f${index + 1}`,
      vertices: [...face].map((corner) => `v${corner}`),
    })),
  };
}
