/**
 * Describes an appliance by its model path and dimensions; the catalogue is empty.
 */
export interface ApplianceModel {
  kind: string;
  name: string;
  category: string;
  url: string;
  width: number;
  height: number;
  depth: number;
}

export const applianceModelCatalog: readonly ApplianceModel[] = [];
