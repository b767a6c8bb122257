import { isAxisProSystem } from "../../../hardware/catalogs/axisProArticles";
import type { CabinetItem } from "../../../shell/project/projectRecord";
import type { LayoutNode } from "../../listedBoards";
import type { HardwareLine } from "../../partListRecords";
import { drawerBoxNodes } from "../../units/drawers/drawerBox";
import { drawerFinishColor } from "../../units/drawers/drawerFinish";
import {
  type DrawerFrontSpec,
  highestDrawerClass,
  slimRunnerLengths,
} from "../../units/drawers/drawerLayout";
import { metaboxArticle, metaboxHeightTypeOf } from "../../units/drawers/metabox";

/** One drawer's metal as it is bought, and what it requires of the drawer's boards. */
export interface DrawerMetal {
  system: "FDS SLIM" | "AXIS PRO" | "METABOX";
  /** The height class, for systems whose backs are named by it. */
  drawerClass?: string;
  /** The one length of model, boards and runners. */
  length: number;
  backHeight: number;
  /** How much narrower than the carcass' inside the bottom and the back are cut. */
  allowance: { bottom: number; back: number };
  hardware: HardwareLine[];
  /** `baseY` is the front's lower edge, `z` the middle of the drawer's bottom. */
  nodes(inside: number, baseY: number, z: number): LayoutNode[];
}

/** The runners on sale that the carcass allows; the shortest one must fit. */
export const fittingSlimLengths = ({ depth }: CabinetItem): number[] =>
  slimRunnerLengths.filter((length, index) => index === 0 || length <= depth - 45);

const runnerLength = (item: CabinetItem, chosen: number): number =>
  fittingSlimLengths(item).findLast((length) => length <= chosen) ?? slimRunnerLengths[0];

/** FDS Slim or AXIS PRO, depending on the item. */
export function slimDrawer(
  item: CabinetItem,
  { front, depth, headroom }: DrawerFrontSpec,
): DrawerMetal {
  const { drawerSystem, drawerColor } = item;
  const length = runnerLength(item, depth);
  const axis = isAxisProSystem(drawerSystem);
  // FDS Slim sides end further below their front's upper edge, and the back can be set lower.
  const {
    type: drawerClass,
    classHeight: frontHeight,
    drawerBackHeight: backHeight,
  } = highestDrawerClass(axis, front, axis ? headroom : Number.POSITIVE_INFINITY);
  const nodes: DrawerMetal["nodes"] = (inside, baseY, z) =>
    drawerBoxNodes({ inside, length, frontHeight, baseY, z, drawerSystem, drawerColor });
  const runners = (supplier: string, name: string, status: string) => [
    { supplier, code: "", name: `${name} ${length} mm`, qty: 1, unit: "set", status },
  ];
  if (axis) {
    const name = `GTV AXIS PRO${drawerSystem === "axis-pro-tipon" ? " Push to Open" : ""} ${drawerClass}`;
    return {
      system: "AXIS PRO",
      drawerClass,
      length,
      backHeight,
      allowance: { bottom: 75, back: 87 },
      hardware: runners("GTV", name, "Šifra, dobavljač i cijena nisu potvrđeni"),
      nodes,
    };
  }
  const status = "Šifra i sastavnica SLIM seta nisu potvrđene u bazi";
  return {
    system: "FDS SLIM",
    drawerClass,
    length,
    backHeight,
    allowance: { bottom: 86, back: 97 },
    hardware: runners("Forest Agram", `FDS SLIM ${drawerClass}`, status),
    nodes,
  };
}

export function metaboxDrawer(
  item: CabinetItem & { metaboxHeightType?: string },
  { depth }: DrawerFrontSpec,
): DrawerMetal {
  const { length, type, sideHeight } = metaboxArticle({
    length: runnerLength(item, depth),
    heightType: metaboxHeightTypeOf(item),
  });
  const finish = drawerFinishColor(item);
  return {
    system: "METABOX",
    length,
    backHeight: sideHeight,
    allowance: { bottom: 31, back: 31 },
    hardware: metaboxLines(type, length),
    nodes: (inside, baseY, z) => [
      { type: "metabox", inside, length, baseY: baseY + 25, z, heightType: type, finish },
    ],
  };
}

export function iverpanLine(
  code: string,
  name: string,
  status: string,
  unit = "kom",
): HardwareLine {
  return { supplier: "Iverpan", code, name, qty: 1, unit, status };
}

function metaboxLines(type: string, length: number): HardwareLine[] {
  const confirmed = (price: string) =>
    `MPC ${price} € prema korisnički potvrđenoj cijeni; ručno izmjenjivo`;
  const sides = iverpanLine(
    `320${type}${length}0C`,
    `BLUM METABOX 320${type} ${length} mm, par stranica/vodilica`,
    "MPC za ovu izvedbu nije potvrđena",
    "set",
  );
  return [
    sides.code === "320M5000C" ? { ...sides, unitPrice: 9.49, status: confirmed("9,49") } : sides,
    {
      ...iverpanLine("ZSF.1700LI", "BLUM METABOX prihvat fronte lijevi", confirmed("0,59")),
      unitPrice: 0.59,
    },
    iverpanLine(
      "ZSF.1700",
      "BLUM METABOX prihvat fronte desni",
      "Cijena desnog prihvata nije potvrđena",
    ),
  ];
}
