import type { HardwareLine } from "../../elements/partListRecords";
import { asList } from "../asList";
import { computeProjectSignature } from "./computeProjectSignature";
import type { ProjectItem, ProjectRecord } from "./projectRecord";
import { cutDepth } from "./worktopSegments";

/** An offer's details about a project besides its price; a project file carries it along. */
export interface ProjectSummary {
  version: 1;
  signature: string;
  dimensions: { width: number; height: number; depth: number } | null;
  corpus: string[];
  front: string[];
  hardware: string[];
}

/** The box around the models of these items with their doors shut; null when one has nothing to measure. */
export type MeasureModels = (
  itemIds: readonly string[],
) => { width: number; height: number; depth: number } | null;

export function furnitureItems({ items }: ProjectRecord): ProjectItem[] {
  return items.filter(({ type }) => type !== "wall" && type !== "window" && type !== "roomdoor");
}

export function buildProjectSummary(
  project: ProjectRecord,
  measure: MeasureModels,
  hardware: readonly Pick<HardwareLine, "name" | "qty">[] = [],
): ProjectSummary {
  const furniture = furnitureItems(project);
  const measured = furniture.length > 0 ? measure(furniture.map(({ id }) => id)) : null;
  const nominal = projectNominalSize(project);
  return {
    version: 1,
    signature: computeProjectSignature(project),
    dimensions: measured && {
      width: nominal.width ?? measured.width,
      height: measured.height,
      depth: nominal.depth ?? measured.depth,
    },
    corpus: corpusDecors(project),
    front: frontDecors(project),
    hardware: distinctTexts(hardware.filter(({ qty }) => Number(qty) > 0).map(({ name }) => name)),
  };
}

/** With every field that any kind of furniture has. */
const anyFurniture = (project: ProjectRecord): Record<string, unknown>[] =>
  furnitureItems(project).map((item) => ({ ...item }));

/** Sizes as the workshop names them: the run of base cabinets with their side panels, and the deepest unit. */
function projectNominalSize(project: ProjectRecord): {
  width: number | null;
  depth: number | null;
} {
  const furniture = anyFurniture(project);
  // Sliding doors bring side panels of their own, so their width replaces that of the wardrobes they cover.
  const coveredIds = (item: Record<string, unknown>) => asList(item.sourceIds as unknown[]);
  const covered = new Set(furniture.filter(isSlidingDoors).flatMap(coveredIds));
  const widths = furniture
    .filter((item) =>
      isSlidingDoors(item)
        ? coveredIds(item).length > 0
        : isBaseCabinet(item) && !covered.has(item.id),
    )
    .map((item) => {
      const width = positive(item.nominalWidth || item.width);
      const panel = positive(item.dbsThickness) ?? 18;
      const panels = item.dbsSide === "both" ? 2 : item.dbsSide && item.dbsSide !== "none" ? 1 : 0;
      return width && width + panels * panel;
    });
  const depths = furnitureItems(project)
    .map((item) => positive(("nominalDepth" in item && item.nominalDepth) || cutDepth(item)))
    .filter((depth) => depth !== null);
  return {
    width:
      widths.length > 0 && !widths.includes(null)
        ? widths.reduce<number>((sum, width) => sum + width!, 0)
        : null,
    depth: depths.length > 0 ? Math.max(...depths) : null,
  };
}

const isSlidingDoors = ({ type }: Record<string, unknown>) => type === "slidingDoors";

const isBaseCabinet = ({ type, model }: Record<string, unknown>) =>
  type === "cabinet" && !/UPPER|WARDROBE_TOP/.test(String(model));

function positive(value: unknown): number | null {
  const number = Number(value);
  return Number.isFinite(number) && number > 0 ? number : null;
}

function corpusDecors(project: ProjectRecord): string[] {
  const items = anyFurniture(project);
  return distinctTexts(
    items.flatMap((item) => [item.corpusMaterial, item.topMaterial, item.material]),
  );
}

/** A `frontStyle` of "none" takes away the doors only: drawers keep their fronts. */
function frontDecors(project: ProjectRecord): string[] {
  const items = anyFurniture(project);
  return distinctTexts(
    items
      .filter(({ frontStyle, drawerCount }) => frontStyle !== "none" || positive(drawerCount))
      .map(({ frontMaterial }) => frontMaterial),
  );
}

function distinctTexts(values: readonly unknown[]): string[] {
  return [...new Set(values.map((value) => String(value ?? "").trim()))].filter(
    (text) => text !== "",
  );
}

/** The offer line's text. A summary of another state of the project gives no sizes and no hardware. */
export function describeProjectForOffer(
  project: ProjectRecord,
  summary: ProjectSummary | null | undefined,
): { name: string; dimensionsAvailable: boolean } {
  const current =
    summary?.version === 1 && summary.signature === computeProjectSignature(project)
      ? summary
      : null;
  const size = current?.dimensions;
  const sizes = size ? [size.width, size.height, size.depth] : [];
  const named = (label: string, texts: readonly string[]) =>
    texts.length > 0 ? [`${label}: ${texts.join(", ")}`] : [];
  const lines = [
    project.name || "Projekt",
    ...(size && sizes.every((value) => positive(value))
      ? [`Š/V/D: ${sizes.map(Math.round).join(" / ")} mm`]
      : []),
    ...named("Korpus", current?.corpus ?? corpusDecors(project)),
    ...named("Fronta", current?.front ?? frontDecors(project)),
    ...named("Okovi", current?.hardware ?? []),
  ];
  return { name: lines.join("\n"), dimensionsAvailable: Boolean(size) };
}
