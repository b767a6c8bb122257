/*
 * Turns the items of a project into labelled text rows about materials and fittings. Cabinet
 * decors come first; then a lone pedestal takes a short path of its own, and everything else goes
 * through the part lists of cabinets and tables. Hardware names from those lists are sorted into
 * door connectors, drawer systems and the rest, while parts supply the backs and table materials.
 * Helpers return an empty string for nothing to say, `listed` merges equal texts, and the last
 * step drops empty rows.
 */
import type { ElementContext } from "../../elements/elementFamily";
import { familyOf } from "../../elements/families";
import type { PedestalItem } from "../../elements/families/pedestal/pedestalItem";
import type { ElementPartList } from "../../elements/partListRecords";
import { canHaveHandle } from "../../elements/units/handles";
import { isSupportLine } from "../../elements/units/supports";
import { isAxisProSystem } from "../../hardware/catalogs/axisProArticles";
import { boardMaterialLabel } from "../../materials/boardMaterialLabel";
import { elementPartList } from "../../partlists/elementPartList";
import { formatNumber } from "../../shell/numbers";
import {
  type CabinetItem,
  defaultDecor,
  type ProjectItem,
} from "../../shell/project/projectRecord";
import { sortHardwareNames } from "./sortHardwareNames";

export type SpecificationRow = readonly [label: string, value: string];

/**
 * An item without a family counts as no table.
 */
export const isTable = (item: ProjectItem): boolean => familyOf(item)?.isTable ?? false;

/** The materials and fittings of the furniture as the customer reads them; no row is empty. */
export function technicalSpecificationRows(
  items: readonly ProjectItem[],
  context: ElementContext,
): SpecificationRow[] {
  const cabinets = items.filter((item) => item.type === "cabinet");
  // The cabinet's own decor wins over the project default. Labels are compared when finished, so
  // two cabinets that reach the same label by different ways give one entry.
  const materials = (field: "corpusMaterial" | "frontMaterial") =>
    listed(
      cabinets.map((item) =>
        boardMaterialLabel(item[field] || context.project.defaults?.[field] || ""),
      ),
    );
  // Only cabinets are counted, so a mirror beside the pedestal does not change the choice.
  const isSinglePedestal = cabinets.length === 1 && cabinets[0].model === "WARDROBE_PEDESTAL";
  const rows: SpecificationRow[] = [
    ["KORPUS", materials("corpusMaterial")],
    ["FRONTE", materials("frontMaterial")],
    ...(isSinglePedestal
      ? pedestalRows(cabinets[0], handleNote(items), context)
      : projectRows(items, context)),
  ];
  return rows.filter(([, value]) => value !== "");
}

/** Each text once, in the order of its first appearance. */
const listed = (texts: readonly (string | undefined)[], separator = " / "): string =>
  [...new Set(texts.flatMap((text) => text?.trim() || []))].join(separator);

/**
 * Unlike the KORPUS row, this ends at `defaultDecor`, so a back or panel is given a decor even
 * when neither item nor project names one.
 */
const corpusDecor = (own: string | undefined, { project }: ElementContext) =>
  own || project.defaults?.corpusMaterial || defaultDecor;

function handleNote(items: readonly ProjectItem[]): string {
  // Both a missing model and the explicit "none" mean no handle. The note appears once, however
  // many items have one.
  const hasHandle = (item: ProjectItem) =>
    canHaveHandle(item) && "handleModel" in item && item.handleModel && item.handleModel !== "none";
  return items.some(hasHandle) ? "ručkica po izboru" : "";
}

function pedestalRows(
  pedestal: PedestalItem,
  handles: string,
  context: ElementContext,
): SpecificationRow[] {
  const { pedestalBase, pedestalFullBack, pedestalLock, corpusMaterial, legHeight = 0 } = pedestal;
  // Unused places hold empty strings, which `listed` removes. Legs of 100 give "Noga crna 100"; a
  // height of 0 or none gives nothing.
  const other = [
    pedestalBase === "legs" && legHeight > 0 ? `Noga crna ${legHeight}` : "",
    pedestalBase === "casters" ? "Kotači" : "",
    handles,
    pedestalLock === "central" ? "Bravica centralno zakl." : "",
    pedestalLock === "top" ? "Bravica" : "",
  ];
  return [
    [
      "LEĐA",
      pedestalFullBack ? boardMaterialLabel(corpusDecor(corpusMaterial, context)) : "Lesonit 3 mm",
    ],
    ["LADICE", pedestalDrawers(pedestal)],
    ["OSTALO", listed(other, ", ")],
  ];
}

function pedestalDrawers({ pedestalLock, drawerSystem }: CabinetItem): string {
  // The central lock decides before the drawer system is looked at: "fds-slim" with a central lock
  // still reads "Blum METABOX".
  if (pedestalLock === "central") return "Blum METABOX";
  if (isAxisProSystem(drawerSystem)) return "GTV AXIS PRO";
  return drawerSystem === "fds-slim" ? "FDS Slim" : "Blum METABOX";
}

function projectRows(items: readonly ProjectItem[], context: ElementContext): SpecificationRow[] {
  const cabinets = items.filter((item) => item.type === "cabinet");
  // Support lines must go before the names are collected, or the legs would appear twice in
  // OSTALO, in two wordings.
  const cabinetLists = cabinets.flatMap((item) =>
    partListOrNone(item, context).map((list) => withoutNamedLegs(item, list)),
  );
  // The item stays beside its list because the renaming below depends on its type.
  const tables = items
    .filter(isTable)
    .map((item) => ({ item, list: elementPartList(item, context) }));
  // Cabinet names come before table names, and this order decides which of several equal names
  // stays. Names of a vanity table that begin with "SLIM DF-" are renamed before duplicates are
  // removed, so ten different ones reach the sorter as a single "FDS Slim".
  const hardware = sortHardwareNames(
    [
      ...cabinetLists.flatMap(hardwareNames),
      ...tables.flatMap(({ item, list }) =>
        hardwareNames(list).map((name) =>
          item.type === "vanityTable" && /^SLIM\s+DF-/i.test(name) ? "FDS Slim" : name,
        ),
      ),
    ].filter((name, index, names) => names.indexOf(name) === index),
    { hasRod: cabinets.some(({ accessory }) => accessory === "rod") },
  );
  // This is the order within OSTALO: mirrors and bulbs, sorted hardware, legs. The handle note is
  // added last, as the tests expect.
  const other = [...mirrorTexts(items), ...hardware.other, ...legTexts(cabinets)];
  // Items of other types give an empty string, which `listed` drops.
  const runMaterials = (type: "worktop" | "plinth") =>
    listed(items.map((item) => (item.type === type ? item.material : "")));
  return [
    ["LEĐA", backMaterials(cabinetLists)],
    ["RADNA PLOČA", runMaterials("worktop")],
    ["COKL", runMaterials("plinth")],
    ["SPOJNICE VRATA", listed(hardware.doorConnectors)],
    ["LADICE", listed(hardware.drawerSystems)],
    ...baseAndPanelRows(items, context),
    ...tableRows(tables.map(({ list }) => list)),
    ["OSTALO", listed([...other, handleNote(items)])],
  ];
}

/** One cabinet without a list does not stop the drawing of all others. */
function partListOrNone(item: ProjectItem, context: ElementContext): ElementPartList[] {
  try {
    const list = elementPartList(item, context);
    return list ? [list] : [];
  } catch (error) {
    console.warn("Tehnička specifikacija okova", error);
    return [];
  }
}

/**
 * Lines with quantity 0 or without a name are left out; a missing list gives no names.
 */
const hardwareNames = (list: ElementPartList | null): string[] =>
  (list?.hardware ?? []).filter(({ qty, name }) => qty > 0 && name).map(({ name }) => name.trim());

/** The material of most backs comes first. */
function backMaterials(lists: readonly ElementPartList[]): string {
  const counts = new Map<string, number>();
  for (const { group, name, material, qty } of lists.flatMap(({ parts }) => parts)) {
    // The back of a drawer is named after its system; only its group says "Ladice".
    const isBack =
      /^le[đd]a(\s|$)|lesonit|hdf|puna le[đd]a/i.test(name) && !/ladic|drawer/i.test(group + name);
    // A quantity below 1 still counts as one, so a line with quantity 0 keeps its material in the
    // row.
    if (isBack) counts.set(material, (counts.get(material) ?? 0) + Math.max(1, qty));
  }
  // With A counted 2 and B counted 5 the row reads "B / A". The sort is stable, so equal counts
  // keep the order of first appearance.
  return listed([...counts].sort(([, a], [, b]) => b - a).map(([material]) => material));
}

/**
 * `legTexts` and `withoutNamedLegs` must share this test: a unit whose support lines are removed
 * has to be one whose legs are named in words. Upper units and models that begin with WARDROBE_
 * keep their support lines.
 */
const standsOnKitchenLegs = ({ legHeight = 0, model = "" }: CabinetItem): boolean =>
  legHeight > 0 && !/UPPER|^WARDROBE_/.test(model);

/** The legs of kitchen units, once for each height: of the first unit that has it. */
function legTexts(cabinets: readonly CabinetItem[]): string[] {
  const units = new Map<number | undefined, CabinetItem>();
  for (const unit of cabinets.filter(standsOnKitchenLegs)) {
    if (!units.has(unit.legHeight)) units.set(unit.legHeight, unit);
  }
  return [...units.values()].map((unit) => {
    // The diagonal model matters only for a corner family: 5 legs if diagonal, otherwise 6. Every
    // other unit gets 4, as in "Nogice 100 mm (4 kom/element)".
    const cornerLegs = unit.model?.includes("DIAGONAL") ? 5 : 6;
    return `Nogice ${unit.legHeight} mm (${familyOf(unit)?.isCorner ? cornerLegs : 4} kom/element)`;
  });
}

/** `legTexts` names them already. */
const withoutNamedLegs = (item: CabinetItem, list: ElementPartList): ElementPartList =>
  standsOnKitchenLegs(item)
    ? { ...list, hardware: list.hardware.filter((line) => !isSupportLine(line)) }
    : list;

/**
 * The keys also decide which items count as mirrors, so a further kind needs only an entry here.
 */
const mirrorKinds: Partial<Record<ProjectItem["type"], string>> = {
  mirrorRectangle: "Pravokutno ogledalo",
  mirrorRound: "Okruglo ogledalo",
  mirrorSemi: "Polukružno ogledalo",
};

function mirrorTexts(items: readonly ProjectItem[]): string[] {
  // Height stands before width. Mirrors carry no count, so two equal ones merge into one text in
  // `listed`.
  const mirrors = items
    .filter(({ type }) => type in mirrorKinds)
    .map(
      ({ type, height = 0, width = 0 }) =>
        `${mirrorKinds[type]} ${formatNumber(height)} × ${formatNumber(width)} mm`,
    );
  // Bulbs are counted over all items and named once: three of them give "(3 kom)".
  const bulbs = items.filter(({ type }) => type === "vanityBulb").length;
  return bulbs > 0 ? [...mirrors, `Žarulja Ø50 mm (${bulbs} kom)`] : mirrors;
}

/**
 * Keys must be lower case, because the family is lowered before the lookup. A family not found
 * here falls back to the item's name.
 */
const baseFamilies: Record<string, string> = {
  mihap: "MIHA PLUS",
  miha: "MIHA",
  lea: "LEA",
  bor: "BOR",
};

function baseAndPanelRows(
  items: readonly ProjectItem[],
  context: ElementContext,
): SpecificationRow[] {
  const bases = items.flatMap((item) => {
    if (item.type !== "tableBase") return [];
    // "Blažič MAX Ø300" becomes "MAX Ø300", and the row then reads "Metalno postolje MAX Ø300".
    const name = (item.name || "Metalno postolje").replace(/^Blažič\s*/i, "");
    return `Metalno postolje ${baseFamilies[item.baseFamily?.toLowerCase() ?? ""] ?? name}`;
  });
  // A missing or zero thickness is taken as 18 mm.
  const panels = items.flatMap((item) =>
    item.type === "singlePanel"
      ? boardMaterialLabel(corpusDecor(item.material, context), item.panelThickness || 18)
      : [],
  );
  // One base among the items is enough for all panels to be labelled as table tops.
  return [
    ["METALNO POSTOLJE", listed(bases)],
    [bases.length > 0 ? "PLOČA STOLA" : "PLOČE", listed(panels)],
  ];
}

/**
 * The first matching pattern wins, so the order counts. "Ploča stola" must be the whole name:
 * "Ploča stola lijeva" matches nothing and falls under the construction, while "Stranica ladice"
 * reaches the last row.
 */
const tablePartRows = [
  ["PLOČA STOLA", /^Ploča (stola|stolića)$/i],
  ["FRONTA LADICE", /^Fronta/i],
  ["DNO I LEĐA LADICE", /FDS SLIM|(dno|stranica|leđa) ladice/i],
] as const;
const tableConstruction = "KONSTRUKCIJA STOLA";

function tableRows(lists: readonly (ElementPartList | null)[]): SpecificationRow[] {
  const parts = lists.flatMap((list) => list?.parts ?? []);
  const rowOf = (name: string) =>
    tablePartRows.find(([, names]) => names.test(name))?.[0] ?? tableConstruction;
  // The construction label is put in front because it has no pattern. A label without parts gets
  // an empty text, and its row is dropped by the caller.
  return [tableConstruction, ...tablePartRows.map(([label]) => label)].map((label) => [
    label,
    listed(
      parts
        .filter(({ name }) => rowOf(name) === label)
        .map(({ material }) => boardMaterialLabel(material)),
    ),
  ]);
}
