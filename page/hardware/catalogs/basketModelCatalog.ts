import baskets from "../../../data/hardware/baskets.json";
import type { Point3 } from "../../elements/geometry";
import type { ElementPartList, HardwareLine } from "../../elements/partListRecords";
import type { CatalogAccessoryItem } from "../../shell/project/projectRecord";
import { resolveForestCatalogCode } from "../prices/resolveForestCatalogCode";

/** A kitchen basket, or a piece of Forest Agram's HOME BOX range for wardrobes. */
export interface BasketModel {
  kind: string;
  name: string;
  category: "kitchen" | "wardrobe";
  url: string;
  width: number;
  height: number;
  depth: number;
  /** Shown in stored projects and in frames, but not offered by itself. */
  libraryOnly?: boolean;
  // HOME BOX
  supplier?: string;
  supplierCode?: string;
  unit?: string;
  homeboxRole?: "frame" | "jewellery" | "rod" | "rattan" | "wire" | "shoe";
  /** The carcass width for which it is made. */
  cabinetType?: number;
  /** Code of the frame in which a basket sits. */
  compatibleFrameCode?: string;
  /** Trouser holders: pieces for each carcass width. */
  recommendedQtyByFrame?: Readonly<Record<string, number>>;
  geometryRole?: string;
}

export const basketModelCatalog = baskets as readonly BasketModel[];

function catalogAccessoryModel(item: CatalogAccessoryItem): BasketModel | undefined {
  return basketModelCatalog.find(({ kind }) => kind === item.catalogModelId);
}

export interface HomeboxInsertOption {
  code: string;
  label: string;
  model: BasketModel;
}

const insertLabels: Readonly<Record<string, string>> = {
  rattan: "Ratanska košara",
  wire: "Rešetkasta košara",
  shoe: "Košara za cipele",
  rod: "Držači hlača",
};

/** The inserts that fit into a HOME BOX frame; none for any other accessory. */
export function homeboxInsertOptions(item: CatalogAccessoryItem): HomeboxInsertOption[] {
  const frame = catalogAccessoryModel(item);
  if (frame?.homeboxRole !== "frame") return [];
  return basketModelCatalog
    .filter(
      ({ compatibleFrameCode, homeboxRole }) =>
        compatibleFrameCode === frame.supplierCode || homeboxRole === "rod",
    )
    .map((model) => ({
      code: model.supplierCode ?? "",
      label: insertLabels[model.homeboxRole ?? ""],
      model,
    }));
}

function homeboxChosenInsert(
  item: CatalogAccessoryItem,
): { model: BasketModel; qty: number } | null {
  const { frameInsertCode } = item;
  const chosen = homeboxInsertOptions(item).find(({ code }) => code === frameInsertCode);
  if (!chosen) return null;
  const width = String(catalogAccessoryModel(item)?.cabinetType);
  return { model: chosen.model, qty: chosen.model.recommendedQtyByFrame?.[width] ?? 1 };
}

export function homeboxAccessoryHeight(item: CatalogAccessoryItem): number {
  return Math.max(
    catalogAccessoryModel(item)?.height ?? 0,
    homeboxChosenInsert(item)?.model.height ?? 0,
  );
}

export interface HomeboxPlacement {
  model: BasketModel;
  size: Point3;
  center: Point3;
}

/** Free space beside the first and the last trouser holder. */
const holderMargin = 32;

/** The frame hangs at the top of the item's height, its insert in it. Null for other accessories. */
export function homeboxFrameLayout(item: CatalogAccessoryItem): HomeboxPlacement[] | null {
  const frame = catalogAccessoryModel(item);
  if (frame?.homeboxRole !== "frame") return null;
  const { width = frame.width, depth = frame.depth } = item;
  const height = item.height || homeboxAccessoryHeight(item);
  const hung = (model: BasketModel, size: Point3, x: number): HomeboxPlacement => ({
    model,
    size,
    center: { x, y: height - size.y / 2, z: 0 },
  });

  const insert = homeboxChosenInsert(item);
  const inserts = Array.from({ length: insert?.qty ?? 0 }, (_, place) => {
    const { model, qty } = insert!;
    const spread = model.homeboxRole === "rod" ? width - 2 * holderMargin : 0;
    const size = { x: model.width, y: model.height, z: model.depth };
    return hung(model, size, ((place + 0.5) / qty - 0.5) * spread);
  });
  return [hung(frame, { x: width, y: frame.height, z: depth }, 0), ...inserts];
}

/** The purchase list of an accessory; a kitchen basket has only its name. */
export function buildCatalogAccessoryPartList(item: CatalogAccessoryItem): ElementPartList | null {
  const model = catalogAccessoryModel(item);
  if (!model) return null;
  const insert = homeboxChosenInsert(item);
  const { width, height, depth } = item;
  return {
    code: model.supplierCode ?? model.name,
    width,
    height,
    depth,
    parts: [],
    hardware: [
      accessoryLine(model, 1),
      ...(insert ? [accessoryLine(insert.model, insert.qty)] : []),
    ],
  };
}

function accessoryLine(model: BasketModel, qty: number): HardwareLine {
  const { supplier = "", supplierCode = "", unit = "kom" } = model;
  const [name] = model.name.split(" · ");
  return resolveForestCatalogCode({ supplier, code: supplierCode, name, qty, unit });
}
