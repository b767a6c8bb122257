import type { ProjectItem } from "../../shell/project/projectRecord";
import { withoutAccents } from "../../shell/withoutAccents";
import { type Point3, point } from "../geometry";
import type { ExpandedPartLine } from "../partListRecords";
import type { PartDefinition } from "./partTags";

/**
 * An element as a named group of parts. The panels of an element take their keys from its template in
 * drawing order, and changes of single parts are stored under these keys: they must never shift.
 */
export interface GroupTemplate<Part extends PartDefinition = PartDefinition> {
  readonly id: string;
  readonly name: string;
  readonly schemaVersion: number;
  readonly parts: readonly Part[];
}

interface GroupParameters {
  width: number;
  height: number;
  depth: number;
  legHeight: number;
  thickness: number;
}

interface ResolvedPart {
  size: Point3;
  position: Point3;
  /** Listed with the group, but drawn elsewhere by the drawer rules. */
  virtual?: boolean;
}

interface BuiltInPart extends PartDefinition {
  readonly templateId: string;
  readonly formulaText: string;
  resolve(parameters: GroupParameters): ResolvedPart;
}

interface BuiltInTemplate extends GroupTemplate<BuiltInPart> {
  readonly defaults: GroupParameters;
}

interface PartTopology {
  vertices: { id: string; position: [number, number, number] }[];
  edges: { id: string; from: string; to: string }[];
  faces: { id: string; vertices: string[] }[];
}

interface GroupInstancePart extends PartDefinition {
  templateId: string;
  formulaText: string;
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

type SizeOverride = Partial<Record<"w" | "h" | "d" | "x" | "y" | "z", number>> & {
  hidden?: boolean;
};

const part = (
  id: string,
  templateId: string,
  name: string,
  formulaText: string,
  resolve: BuiltInPart["resolve"],
): BuiltInPart => ({ id, templateId, name, formulaText, resolve });

const side = (id: string, name: string, sign: -1 | 1) =>
  part(id, "SIDE_PANEL", name, "T=18; H=visina grupe; D=dubina grupe", (p) => ({
    size: point(p.thickness, p.height, p.depth),
    position: point(sign * (p.width / 2 - p.thickness / 2), p.legHeight + p.height / 2, 0),
  }));

const tie = (id: string, name: string, z: (depth: number) => number) =>
  part(id, "TIE", name, "W=širina grupe−2×18; H=18; D=100", (p) => ({
    size: point(p.width - 2 * p.thickness, p.thickness, 100),
    position: point(0, p.legHeight + p.height - p.thickness / 2, z(p.depth)),
  }));

const topFront = (id: string, name: string, below: number) =>
  part(id, "DRAWER_FRONT", name, "W=širina grupe−4; H=176", (p) => ({
    size: point(p.width - 4, 176, 18),
    position: point(0, p.legHeight + p.height - below, -p.depth / 2 - 11),
  }));

const drawerPart = (id: string, name: string, backHeight?: number) =>
  backHeight === undefined
    ? part(
        id,
        "DRAWER_BOTTOM",
        name,
        "W=unutarnja širina−75; D=dubina grupe−84; T=16",
        ({ width, depth, thickness }) => ({
          size: point(width - 2 * thickness - 75, 16, depth - 84),
          position: point(0, 0, 0),
          virtual: true,
        }),
      )
    : part(
        id,
        "DRAWER_BACK",
        name,
        `W=unutarnja širina−87; H=${backHeight}; T=16`,
        ({ width, thickness }) => ({
          size: point(width - 2 * thickness - 87, backHeight, 16),
          position: point(0, 0, 0),
          virtual: true,
        }),
      );

/** The base unit with three drawers, whose carcass keeps the keys that older projects stored. */
const threeDrawerUnit: BuiltInTemplate = {
  id: "D3L",
  name: "D60 3L",
  schemaVersion: 1,
  defaults: { width: 600, height: 720, depth: 560, legHeight: 100, thickness: 18 },
  parts: [
    side("side-left", "Lijeva stranica", -1),
    side("side-right", "Desna stranica", 1),
    part(
      "cabinet-bottom",
      "CABINET_BOTTOM",
      "Pod elementa",
      "W=širina grupe−2×18; D=dubina grupe−20; prednji brid poravnan sa stranicama",
      (p) => ({
        size: point(p.width - 2 * p.thickness, p.thickness, p.depth - 20),
        position: point(0, p.legHeight + p.thickness / 2, -10),
      }),
    ),
    tie("tie-front", "Prednji veznik", (depth) => -depth / 2 + 50),
    tie("tie-rear", "Stražnji veznik", (depth) => depth / 2 - 70),
    part(
      "back",
      "HARDBOARD_BACK",
      "Leđa elementa",
      "W=širina grupe−15; H=visina grupe−5; T=3; uvučenje 20",
      (p) => ({
        size: point(p.width - 15, p.height - 5, 3),
        position: point(0, p.legHeight + p.height / 2, p.depth / 2 - 20),
      }),
    ),
    topFront("drawer-front-top", "Gornja fronta ladice", 91),
    topFront("drawer-front-middle", "Srednja fronta ladice", 270),
    part(
      "drawer-front-bottom",
      "DRAWER_FRONT",
      "Donja fronta ladice",
      "W=širina grupe−4; H=visina grupe−364",
      (p) => ({
        size: point(p.width - 4, p.height - 364, 18),
        position: point(0, p.legHeight + (p.height - 364) / 2 + 3, -p.depth / 2 - 11),
      }),
    ),
    drawerPart("drawer-bottom-top", "Dno ladice 1"),
    drawerPart("drawer-bottom-middle", "Dno ladice 2"),
    drawerPart("drawer-bottom-bottom", "Dno ladice 3"),
    drawerPart("drawer-back-top", "Leđa gornje ladice", 84),
    drawerPart("drawer-back-middle", "Leđa srednje ladice", 84),
    drawerPart("drawer-back-bottom", "Leđa donje ladice", 199),
  ],
};

export const builtInGroupTemplates: Readonly<Record<string, BuiltInTemplate>> = deepFreeze({
  D3L: threeDrawerUnit,
});

export function instantiateGroup(
  templateId: string,
  parameters: Partial<GroupParameters> = {},
  overrides: Record<string, SizeOverride> = {},
): GroupInstance {
  const template = Object.hasOwn(builtInGroupTemplates, templateId)
    ? builtInGroupTemplates[templateId]
    : undefined;
  if (!template) throw new Error(`Nepoznata grupa: ${templateId}`);
  const all = { ...template.defaults, ...parameters };
  return {
    templateId: template.id,
    name: template.name,
    schemaVersion: template.schemaVersion,
    parameters: all,
    parts: template.parts.map((definition) => {
      const { size: baseSize, position, virtual = false } = definition.resolve(all);
      const edit = overrides[definition.id] ?? {};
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

const boxEdges = "12 13 15 24 26 34 37 48 56 57 68 78".split(" ");
const boxFaces = "1243 5786 1562 3487 1375 2684".split(" ");

function boxTopology({ x, y, z }: Point3): PartTopology {
  const halves = [-0.5, 0.5];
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

export const factoryFormula = "Mjere i položaj određuje tvornička formula grupe.";

/** The template of every element without a built-in one: its parts are the lines of its part list. */
export function autoGroupTemplate(
  item: Pick<ProjectItem, "type" | "name" | "model">,
  lines: readonly Partial<Pick<ExpandedPartLine, "name" | "displayName">>[] = [],
): GroupTemplate {
  const counts = new Map<string, number>();
  const named = lines.length > 0 ? lines : [{ name: item.name || "Gotovi dio" }];
  return deepFreeze({
    id: `AUTO:${partSlug(item.model || item.type || "element")}`,
    name: item.name || item.model || item.type || "Element",
    schemaVersion: 1,
    parts: named.map((line, index) => {
      const name = line.displayName || line.name || `Dio ${index + 1}`;
      // A worktop keeps its changes when its thickness changes.
      const base = partSlug(
        item.type === "worktop" ? name.replace(/Radna ploča\s+(20|38)\s*mm/i, "Radna ploča") : name,
      );
      const count = (counts.get(base) ?? 0) + 1;
      counts.set(base, count);
      return {
        id: `${base}-${count}`,
        templateId: partTypeFromName(name),
        name,
        formulaText: factoryFormula,
      };
    }),
  });
}

/** Part keys are made of it, so letters without a base letter, such as "đ", stay hyphens. */
export function partSlug(text = "dio"): string {
  return (
    withoutAccents(text)
      .toLowerCase()
      .replace(/[^a-z0-9]+/g, "-")
      .replace(/^-|-$/g, "") || "dio"
  );
}

const partTypes: readonly [RegExp, string][] = [
  [/stranic|bočn/, "SIDE_PANEL"],
  [/pod/, "CABINET_BOTTOM"],
  [/veznik/, "TIE"],
  [/leđa/, "HARDBOARD_BACK"],
  [/front|vrata/, "DRAWER_FRONT"],
  [/noga/, "LEG"],
];

export function partTypeFromName(name: string): string {
  const lower = name.toLowerCase();
  return partTypes.find(([pattern]) => pattern.test(lower))?.[1] ?? "GENERIC_PART";
}

/** Older projects keyed a worktop's parts by its thickness. */
export function migrateWorktopOverrideKeys<Item extends ProjectItem>(item: Item): Item {
  const overrides = item.partOverrides;
  if (item.type !== "worktop" || !overrides) return item;
  for (const [key, override] of Object.entries(overrides)) {
    const newKey = key.replace(/^radna-ploca-(20|38)-mm(?=-krak-)/, "radna-ploca");
    if (newKey === key) continue;
    overrides[newKey] ??= override;
    delete overrides[key];
  }
  return item;
}

function deepFreeze<Value>(value: Value): Value {
  if (typeof value === "object" && value !== null && !Object.isFrozen(value)) {
    Object.values(Object.freeze(value)).forEach(deepFreeze);
  }
  return value;
}
