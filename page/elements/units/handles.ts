import { handleCatalog } from "../../hardware/catalogs/handleCatalog";
import { clamp } from "../../shell/arithmetic";
import { formatNumber } from "../../shell/numbers";
import type { HandleChoice, ProjectItem } from "../../shell/project/projectRecord";
import type { Shortage } from "../elementFamily";
import type { HardwareLine, PartLine } from "../partListRecords";

export interface HandleModel {
  id: string;
  name: string;
  /** Sunk into the front, which gets a hole of its outline. */
  recessed?: boolean;
  width?: number;
  height?: number;
  /** A profile on the front's edge. */
  edge?: boolean;
}

export const handleModels: readonly HandleModel[] = [
  { id: "gumb", name: "Gumb" },
  { id: "reling", name: "Reling ručka" },
  { id: "ukopna-square", name: "Ukopna četvrtasta", recessed: true, width: 134, height: 34 },
  { id: "ukopna-round", name: "Ukopna okrugla", recessed: true, width: 80, height: 80 },
  { id: "ukopna-oval", name: "Ukopna ovalna", recessed: true },
  { id: "milano", name: "Milano" },
  { id: "madrid", name: "Madrid" },
  { id: "torino", name: "Torino", edge: true },
];

const legacyHandleModelIds: Readonly<Record<string, string>> = {
  sira: "madrid",
  ukopna: "ukopna-square",
  lprofil: "torino",
};

export const handleColors: Readonly<Record<string, string>> = {
  chrome: "#cbd0d5",
  inox: "#aab2b5",
  black: "#222426",
  white: "#f0f0eb",
  gold: "#c7a052",
  anthracite: "#50545a",
};

/** The fields of an item that its handles and locks need. */
export interface HandleFields extends HandleChoice {
  type: ProjectItem["type"];
  model?: string;
  opening?: string;
  openingType?: string;
  drawerSystem?: string;
  fdsOpening?: string;
  accessory?: string;
}

export function handleModelId({ handleModel }: Pick<HandleFields, "handleModel">): string {
  const id = handleModel || "none";
  return Object.hasOwn(legacyHandleModelIds, id) ? legacyHandleModelIds[id] : id;
}

export function findHandleModel(item: HandleFields): HandleModel | undefined {
  const id = handleModelId(item);
  return handleModels.find((model) => model.id === id);
}

function handleArticlesFor(item: HandleFields) {
  const id = handleModelId(item);
  return handleCatalog.filter(({ model }) => model === id);
}

/** The article that the item's choice means; recessed handles have one each. */
export function handleArticleFor(item: HandleFields) {
  const id = handleModelId(item);
  const articles = handleArticlesFor(item);
  if (id.startsWith("ukopna-")) return articles[0] ?? null;
  const color = item.handleColor || "chrome";
  const spacing = Number(item.handleSpacing || 128);
  const fits = (article: (typeof articles)[number]) =>
    article.color === color && (id === "gumb" || article.spacing === spacing);
  return articles.find(fits) ?? null;
}

export function handleSpacingsFor(item: HandleFields): number[] {
  const spacings = handleArticlesFor(item).map(({ spacing }) => spacing);
  return [...new Set(spacings)].filter((spacing) => spacing > 0).sort((a, b) => a - b);
}

export function handleColorsFor(item: HandleFields): string[] {
  return [...new Set(handleArticlesFor(item).map(({ color }) => color))];
}

/** After a change of model, colour or spacing: leaves a choice that can be bought. */
export function normalizeHandleChoice(item: HandleFields): void {
  const id = handleModelId(item);
  if (id === "none" || id === "gumb" || id === "reling") return;
  item.handleModel = id;
  const colors = handleColorsFor(item);
  if (colors.length > 0 && !colors.includes(item.handleColor ?? "")) item.handleColor = colors[0];
  const spacings = handleSpacingsFor(item);
  if (spacings.length > 0 && !spacings.includes(Number(item.handleSpacing))) {
    item.handleSpacing = spacings.includes(128) ? 128 : spacings[0];
  }
}

export const isDrawerChest = ({ model }: { model?: string }): boolean =>
  model === "KOMODA_LADICE" || model === "KUPAONSKA_BAZA";
const isGolaModel = ({ model }: HandleFields) => /gola/i.test(model ?? "");

export function canHaveHandle(item: HandleFields): boolean {
  if (item.type === "vanityTable" || item.type === "tableWithPedestal") return true;
  return (
    item.type === "cabinet" &&
    !isGolaModel(item) &&
    (!isDrawerChest(item) || item.drawerSystem === "fds-slim")
  );
}

export const canHaveLock = ({ type, model }: HandleFields): boolean =>
  type === "tableWithPedestal" || (type === "cabinet" && (model?.startsWith("WARDROBE") ?? false));

/** METABOX, which a central lock needs, has no runners that open at a push. */
const hasPushRunners = ({ drawerSystem, fdsOpening, pedestalLock }: HandleFields): boolean =>
  (drawerSystem === "axis-pro-tipon" && pedestalLock !== "central") ||
  (drawerSystem === "fds" && fdsOpening === "push");

/** A front that opens at a push carries no handle. What slides out needs runners that do so. */
export const opensAtPush = (item: HandleFields, isDoor: boolean): boolean =>
  item.openingType === "tipon" && (isDoor || hasPushRunners(item));

export const hasRoomForHandle = ({ w, h }: Pick<FrontSize, "w" | "h">): boolean => w > 70 && h > 55;

type FrontLine = Pick<PartLine, "group" | "name" | "qty" | "w" | "h">;

/** The lines of the fronts that take a handle, as `attachFrontHardware` shows it. */
export function linesWithHandle(item: HandleFields, parts: readonly FrontLine[]): FrontLine[] {
  if (!canHaveHandle(item)) return [];
  const isPullOut =
    item.model === "DOOR" && (item.accessory === "basket" || item.accessory === "column");
  return parts
    .filter(({ group, name }) => group === "Fronte" || /^(fronta|vrata)(?![\p{L}\d])/iu.test(name))
    .filter(({ name }) => !/fiksna/i.test(name))
    .filter(({ name }) => !opensAtPush(item, !isPullOut && !/^fronta/i.test(name)))
    .filter((part) => part.qty > 0 && hasRoomForHandle(part));
}

/** The hardware line of an element's handles; null without any. */
export function handleHardwareLine(
  item: HandleFields,
  parts: readonly FrontLine[] = [],
): HardwareLine | null {
  const model = findHandleModel(item);
  const qty = linesWithHandle(item, parts).reduce((sum, part) => sum + part.qty, 0);
  if (!model || qty === 0) return null;
  const article = handleArticleFor(item);
  return {
    name: article?.name ?? model.name,
    qty,
    unit: "kom",
    supplier: article ? "Forest Agram" : "",
    code: article?.code ?? "",
    catalogConfirmed: Boolean(article?.code),
    priceKind: `handle:${article?.code || handleModelId(item)}`,
  };
}

export interface FrontSize {
  w: number;
  h: number;
  t: number;
}

/** Where a handle sits on its front, from the front's middle. */
export interface HandlePlacement {
  model: HandleModel;
  x: number;
  y: number;
  spacing: number;
  vertical: boolean;
  /** Space that it takes across and up. */
  footprint: { x: number; y: number };
}

const edgeDistance = 50;

/**
 * `pairedSide`: the side of the element on which a door of a pair stands, else 0. The doors of a pair
 * mirror each other: "left" means the edge at which they meet.
 */
export function placeHandle(
  item: HandleFields,
  { w, h, t }: FrontSize,
  pairedSide: -1 | 0 | 1 = 0,
): HandlePlacement | null {
  const model = findHandleModel(item);
  if (!model || w < 65 || h < 50 || t > 35) return null;
  const spacing = Math.max(15, Number(item.handleSpacing) || 128);
  const vertical = item.handleOrientation === "vertical";
  const long = spacing + 16;
  const footprint =
    model.id === "gumb" ? { x: 18, y: 18 } : vertical ? { x: 12, y: long } : { x: long, y: 12 };

  const mirrored = pairedSide === -1;
  const across = { left: -1, center: 0, right: 1 }[item.handleHPosition ?? "center"] ?? 0;
  const up = { bottom: -1, center: 0, top: 1 }[item.handleVPosition ?? "top"] ?? 0;
  const sign = mirrored ? -1 : 1;
  let x = sign * (across * (w / 2 - edgeDistance - footprint.x / 2) + (item.handleOffsetX || 0));
  let y = up * (h / 2 - edgeDistance - footprint.y / 2) + (item.handleOffsetY || 0);
  if (model.edge && vertical) x = ((item.handleHPosition === "left" ? -1 : 1) * w) / 2;
  if (model.edge && !vertical) y = ((item.handleVPosition === "bottom" ? -1 : 1) * h) / 2;
  return { model, x, y, spacing, vertical, footprint };
}

/** Width and, where it is fixed, height to which a recessed, bar or edge handle is scaled. */
export function handleModelSize({ model, spacing }: Pick<HandlePlacement, "model" | "spacing">): {
  width: number;
  height?: number;
} {
  if (model.id === "ukopna-oval") return { width: 80 };
  return { width: model.width ?? (model.edge ? spacing : spacing + 16), height: model.height };
}

/** It fits nearly every front, and where it doesn't, it can still be turned. */
const usualSpacing = 128;

/** Set when the chosen handle is longer than the shortest front that would carry it. */
export function tooLongHandle(item: HandleFields, parts: readonly FrontLine[]): Shortage | null {
  const model = findHandleModel(item);
  const spacing = Number(item.handleSpacing) || usualSpacing;
  if (!model || model.id === "gumb" || model.recessed || spacing <= usualSpacing) return null;
  const length = handleModelSize({ model, spacing }).width;
  const fronts = linesWithHandle(item, parts).map(({ w, h }) =>
    item.handleOrientation === "vertical" ? h : w,
  );
  const shortest = Math.min(...fronts);
  if (length <= shortest) return null;
  const refusal = `Ručkica duljine ${length} mm ne stane na frontu od ${formatNumber(shortest)} mm.`;
  // The handle's own length, so that a stored unit with such a handle can still be resized.
  return { missing: length, refusal };
}

/** Keeps a lock's disc inside the front. */
const lockMargin = 9;

/** `floorY`: the element's lower edge, from the front's middle. */
export function placeLock(
  item: HandleFields,
  { w, h, t }: FrontSize,
  floorY: number,
  central = false,
): { x: number; y: number } | null {
  if (w < 65 || h < 50 || t > 35) return null;
  if (central) return { x: -w / 2 + 44, y: h / 2 - 44 };
  const side = item.opening === "right" ? -1 : 1;
  const limit = h / 2 - lockMargin;
  const y = h > 280 ? clamp(floorY + 900, -limit, limit) : h / 2 - 44;
  return { x: side * (w / 2 - 34), y };
}
