import type { CncSettings } from "../../cnc/cncSettings";
import type { HardwareLine } from "../partListRecords";

const hangerNames = {
  lama: "LAMA nosač",
  camar807: "Camar 807 · nosač donjih elemenata",
  camar806: "Nosač gornjih elemenata Camar",
} as const;

/** The pair of hangers on which a carcass hangs; none without a choice. */
export function hangerLines(hanger: CncSettings["hanger"]): HardwareLine[] {
  if (!hanger || hanger === "none") return [];
  return [
    {
      ...{ supplier: "", code: "", name: hangerNames[hanger], qty: 2, unit: "kom" },
      status: "Potvrditi katalošku šifru i montažne mjere",
    },
  ];
}
