import type { PartOverride, ProjectItem } from "../../shell/project/projectRecord";
import type { DrawingGroup, DrawingNode, ElementDrawing, Panel } from "../elementDrawing";
import type { ElementContext, ElementFamily } from "../elementFamily";
import { familyOf } from "../families";
import type { Point3 } from "../geometry";
import type { ExpandedPartLine, PartLine } from "../partListRecords";
import { seenEnds } from "../sides";
import { metaboxPanels } from "../units/drawers/metabox";
import { ledBar } from "../units/ledNodes";
import { buildElementPartList } from "./buildElementPartList";
import { expandPartLines } from "./expandedParts";
import { autoGroupTemplate, factoryFormula } from "./groupTemplates";
import { nameCornerParts } from "./partNames";
import { anchoredPartPosition, defaultPartAnchors, panelBox } from "./partPlacement";
import type { PartBase, PartDefinition, PartSlot, PartTag } from "./partTags";

/** A panel with its identity and, after the user's changes, its size and place. */
export interface PlacedPart {
  /** Absent on panels outside any element part, such as mirrors. */
  tag?: PartTag;
  edit: PartOverride;
  size: { w: number; h: number; d: number };
  centre: Point3;
}

export interface PartSlots {
  /**
   * Call it once for each panel in drawing order: it takes the next slot. `turn` is that of the frame
   * in which the panel lies, in degrees.
   */
  place(panel: Panel, turn?: number): PlacedPart;
  /** Slots used up without a panel. */
  skip(count: number): void;
}

/** Elements whose parts the part editor binds to their lines by name; hidden parts stay listed there. */
export const isFxAssemblyItem = (item: Pick<ProjectItem, "type" | "model">): boolean =>
  familyOf(item)?.isAssembly === true;

/** Gives the item its template's name and returns the definitions that its panels take in order. */
function assignGroupTemplate(
  item: ProjectItem,
  lines: readonly Partial<Pick<ExpandedPartLine, "name" | "displayName">>[],
): readonly PartDefinition[] {
  if (familyOf(item)?.hasNoTemplate) return [];
  if (item.type === "cabinet" && item.model === "D3L" && item.corpusConstruction !== "B") {
    item.groupTemplateId = "D3L";
    item.groupSchemaVersion = 1;
    return [];
  }
  const template = autoGroupTemplate(item, lines);
  item.groupTemplateId = template.id;
  item.groupSchemaVersion = template.schemaVersion;
  return template.parts;
}

/**
 * Hands out the slots of one element. A panel's key comes from its slot; the line that it is cut from
 * comes from the name it states.
 */
export function createPartSlots(
  item: ProjectItem,
  lines: readonly ExpandedPartLine[],
  template: readonly PartDefinition[],
): PartSlots {
  let slotCounter = 0;
  const assembly = isFxAssemblyItem(item);
  const freeLines = new Map<string, number[]>();
  lines.forEach((line, index) => {
    const indices = freeLines.get(line.name);
    if (indices) indices.push(index);
    else freeLines.set(line.name, [index]);
  });

  const nextSlot = (given?: PartDefinition): Required<PartSlot> => {
    const index = ++slotCounter;
    const definition = given ??
      template[index - 1] ?? {
        id: `renderirani-dio-${index}`,
        templateId: "GENERIC_PART",
        name: `Dio ${index}`,
        formulaText: factoryFormula,
      };
    const legacyKey = `part-${index}`;
    const partKey = definition.id || legacyKey;
    const stored = item.partOverrides?.[partKey] ?? item.partOverrides?.[legacyKey] ?? {};
    // A worktop's thickness is chosen for the whole top.
    const edit = item.type === "worktop" ? { ...stored, h: undefined } : stored;
    return { index, legacyKey, definition, partKey, edit };
  };

  const takeLine = (panel: Panel, base: PartBase): number => {
    const free = panel.line === undefined ? undefined : freeLines.get(panel.line);
    if (!free || free.length === 0) return -1;
    const [index] = free.splice(bestFit(free, lines, base), 1);
    return index;
  };

  const place = (panel: Panel, turn?: number): PlacedPart => {
    const { base, centre } = panelBox(panel);
    if (panel.untagged) return { edit: {}, size: base, centre };
    const { index, legacyKey, definition, partKey, edit } = nextSlot(panel.definition);
    const lineIndex = panel.lineIndex ?? takeLine(panel, base);
    // A profile may shrink below a millimetre's worth of its section; boards may not.
    const least = panel.type === "golaProfile" ? Number.NEGATIVE_INFINITY : 1;
    const size = {
      w: Math.max(least, edit.w ?? base.w),
      h: Math.max(least, edit.h ?? base.h),
      d: Math.max(least, edit.d ?? base.d),
    };
    const named =
      panel.displayName ??
      (panel.definition || panel.partName ? undefined : lines[lineIndex]?.displayName);
    const tag: PartTag = {
      partKey,
      partIndex: index,
      partLegacyKey: legacyKey,
      partName: panel.partName ?? definition.name ?? null,
      partTemplateId: definition.templateId ?? null,
      groupTemplateId: item.groupTemplateId ?? null,
      partBase: base,
      partSeenEnds: seenEnds(item, turn),
      partDefaultAnchors: defaultPartAnchors(base),
      partFormula: partFormula(base),
      partCalculationIndex: lineIndex,
      ...(definition.formulaText && { partFormulaText: definition.formulaText }),
      ...(assembly && lineIndex >= 0 && { fxAssemblyPanel: true }),
      ...(named && { fxPartName: named }),
    };
    return { tag, edit, size, centre: anchoredPartPosition(base, centre, size, edit) };
  };

  return {
    place,
    skip(count) {
      slotCounter += count;
    },
  };
}

/** Parts with equal names may differ in size, such as the fronts of uneven drawers. */
function bestFit(
  free: readonly number[],
  lines: readonly ExpandedPartLine[],
  { w, h, d }: PartBase,
): number {
  if (free.length === 1) return 0;
  const misfit = (index: number) => {
    const line = lines[index];
    const pairs = [
      [w, h],
      [d, h],
      [w, d],
    ] as const;
    return Math.min(
      ...pairs.map(([a, b]) =>
        Math.min(
          Math.abs(line.w - a) + Math.abs(line.h - b),
          Math.abs(line.w - b) + Math.abs(line.h - a),
        ),
      ),
    );
  };
  let best = 0;
  for (let at = 1; at < free.length; at++) {
    if (misfit(free[at]) < misfit(free[best]) - 0.5) best = at;
  }
  return best;
}

const partFormula = ({ w, h, d, x, y, z }: PartBase): PartTag["partFormula"] => ({
  w: `gotova širina = ${w} mm`,
  h: `gotova visina = ${h} mm`,
  d: `gotova dubina = ${d} mm`,
  x: `X = ${x} mm`,
  y: `Y = ${y} mm`,
  z: `Z = ${z} mm`,
});

/** The panels that a node draws itself and that take slots; groups are walked by the caller. */
export function ownPanels(node: DrawingNode): Panel[] {
  switch (node.type) {
    case "box":
    case "corner":
    case "shape":
    case "notchedSide":
    case "golaProfile":
      return [node];
    case "led":
      return [ledBar(node)];
    case "metabox":
      return metaboxPanels(node);
    default:
      return [];
  }
}

export const reservedSlots = (node: DrawingNode): number =>
  node.type === "slots" ? node.count : node.type === "axisPro" ? 8 : 0;

/**
 * The tags of all parts of an element, hidden ones included: the same that its 3D model carries, so
 * that part lists need no model.
 */
export const elementPartTags = (item: ProjectItem, context: ElementContext): PartTag[] =>
  elementDrawnParts(item, context).map(({ tag }) => tag);

export function elementDrawnParts(item: ProjectItem, context: ElementContext): DrawnPart[] {
  const family = familyOf(item);
  if (!family) return [];
  const drawing = family.panels(item, context);
  const slots = elementPartSlots(item, slotLinesOf(item, family, context));
  return drawnParts(item, drawing, slots);
}

/** The source of the keys and lines of an element's panels. */
export interface SlotLines {
  parts: readonly PartLine[];
  keyNames?: readonly string[];
}

/** Call it after drawing: runs are laid out while they are drawn. */
export const slotLinesOf = (
  item: ProjectItem,
  family: ElementFamily,
  context: ElementContext,
): SlotLines => ({
  parts: buildElementPartList(item, context)?.parts ?? [],
  keyNames: family.keyNames?.(item, context),
});

/** The slots for an element's drawing. */
export function elementPartSlots(item: ProjectItem, { parts, keyNames }: SlotLines): PartSlots {
  const keyed = keyNames?.map((name) => ({ name })) ?? expandPartLines(parts.map(asKeyed));
  return createPartSlots(item, expandPartLines(parts), assignGroupTemplate(item, keyed));
}

const asKeyed = (line: PartLine): PartLine => ({
  ...line,
  name: line.keyName ?? line.name,
  qty: line.keyedQty ?? line.qty,
});

/** A part with the panel that it is, and the drawing's groups that hold it, outermost first. */
export interface DrawnPart {
  tag: PartTag;
  panel: Panel;
  groups: readonly DrawingGroup[];
}

export function drawnParts(
  item: ProjectItem,
  drawing: ElementDrawing,
  slots: PartSlots,
): DrawnPart[] {
  const parts: DrawnPart[] = [];
  const walk = (nodes: readonly DrawingNode[], groups: readonly DrawingGroup[]) => {
    for (const node of nodes) {
      if (node.type === "group") walk(node.children, [...groups, node]);
      else {
        slots.skip(reservedSlots(node));
        for (const panel of ownPanels(node)) {
          const turn = groups.reduce((sum, group) => sum + (group.turn ?? 0), 0);
          const { tag } = slots.place(panel, turn);
          if (tag) parts.push({ tag, panel, groups });
        }
      }
    }
  };
  walk(drawing.nodes, []);
  const tags = parts.map(({ tag }) => tag);
  nameCornerParts(item, tags);
  return parts;
}
