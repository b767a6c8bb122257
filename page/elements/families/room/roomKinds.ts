/*
 * Holds starting values for walls, windows, room doors, appliances and catalogue accessories, as
 * tables from a kind to a partial item. The first three are written out; the other two are derived
 * from the model catalogues when the module loads, so a model added there needs no change here.
 */
import { applianceModelCatalog } from "../../../hardware/catalogs/applianceModelCatalog";
import { basketModelCatalog } from "../../../hardware/catalogs/basketModelCatalog";
import type {
  ApplianceItem,
  CatalogAccessoryItem,
  OpeningItem,
  WallItem,
} from "../../../shell/project/projectRecord";

/** The items that the palette's other entries create. */

export const wallKinds: Readonly<Record<string, Partial<WallItem>>> = {
  projectWall: { name: "Zid", width: 3000, height: 2600, depth: 100, elevation: 0 },
};

export const windowKinds: Readonly<Record<string, Partial<OpeningItem>>> = {
  projectWindow: { name: "Prozor", width: 1200, height: 1200, depth: 35, elevation: 900 },
};

export const roomDoorKinds: Readonly<Record<string, Partial<OpeningItem>>> = {
  projectDoor: { name: "Vrata", width: 900, height: 2100, depth: 80, elevation: 0 },
};

/**
 * The kind is both the key and the applianceId; of two models with the same kind the later one
 * would win.
 */
export const applianceKinds: Readonly<Record<string, Partial<ApplianceItem>>> = Object.fromEntries(
  applianceModelCatalog.map(({ kind, name, width, height, depth }) => [
    kind,
    { applianceId: kind, name, width, height, depth },
  ]),
);

export const catalogAccessoryKinds: Readonly<Record<string, Partial<CatalogAccessoryItem>>> =
  Object.fromEntries(
    basketModelCatalog.map(({ kind, name, width, height, depth, ...article }) => {
      // The supplier fields come together or not at all: with an empty or undefined supplierCode
      // the spread below adds nothing.
      const { supplier, supplierCode, geometryRole } = article;
      return [
        kind,
        {
          catalogModelId: kind,
          name,
          width,
          height,
          depth,
          ...(supplierCode && { supplier, supplierCode, geometryRole }),
        },
      ];
    }),
  );
