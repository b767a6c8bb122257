import appliances from "../../../data/hardware/appliances.json";

/** A kitchen appliance that can stand in a room. It is shown, not sold. */
interface ApplianceModel {
  kind: string;
  name: string;
  category: string;
  url: string;
  width: number;
  height: number;
  depth: number;
}

export const applianceModelCatalog: readonly ApplianceModel[] = appliances;
