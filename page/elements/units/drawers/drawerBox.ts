import { isAxisProSystem } from "../../../hardware/catalogs/axisProArticles";
import { axisProModelFor } from "../../../hardware/catalogs/axisProModels";
import { clamp } from "../../../shell/arithmetic";
import { board, drawBoard } from "../../boards";
import type { DrawingNode } from "../../elementDrawing";
import { drawerBoxMaterial } from "./drawerFinish";
import { axisProClass, fdsSlimBackHeight, fdsSlimClass } from "./drawerLayout";

/** Metal of one drawer of a wardrobe, pedestal or chest. */
interface DrawerBox {
  /** Inside width of the carcass. */
  inside: number;
  /** Nominal drawer length. */
  length?: number;
  frontHeight: number;
  baseY: number;
  /** Middle of the drawer's depth. */
  z: number;
  drawerSystem?: string;
  drawerColor?: string;
  motion?: "soft" | "push";
  baseUnderside?: number;
  frontZ?: number;
}

/** Models are drawn for AXIS PRO; FDS Slim drawers of about the same height show them too. */
const modelOfSlimClass = { A: "A", "A+": "B", B: "C", C: "D" } as const;

/** The catalogue's model, else plain sides and runners. Both use up eight slots. */
export function drawerBoxNodes(drawer: DrawerBox): DrawingNode[] {
  const { inside, length = 450, frontHeight, baseY, z, drawerSystem } = drawer;
  const axisPro = isAxisProSystem(drawerSystem);
  const slimClass = fdsSlimClass(frontHeight);
  const drawerType = axisPro ? axisProClass(frontHeight) : modelOfSlimClass[slimClass];
  const motion = drawer.motion ?? (drawerSystem === "axis-pro-tipon" ? "push" : "soft");
  const finish = { drawerColor: drawer.drawerColor || (axisPro ? "white" : undefined) };
  if (axisProModelFor(drawerType, length, motion)) {
    return [
      {
        type: "axisPro",
        drawerType,
        length,
        motion,
        inside,
        baseUnderside: drawer.baseUnderside ?? baseY + 27,
        frontZ: drawer.frontZ ?? z - (length - 24) / 2,
        paint: drawerBoxMaterial(finish, 0.5, 0.38),
      },
    ];
  }

  const backHeight = axisPro
    ? { A: 86, B: 120, C: 168, D: 200 }[axisProClass(frontHeight)]
    : fdsSlimBackHeight(slimClass);
  const run = clamp(length, 240, 550);
  const x = Math.max(20, (inside - 25) / 2);
  const sides = drawerBoxMaterial(drawer, 0.5, 0.38);
  const sideLength = Math.max(80, run - 25);
  return [-1, 1].flatMap((s) => [
    drawBoard(
      board(12, Math.max(50, backHeight - 18), sideLength, s * x, baseY + backHeight / 2, z),
      sides,
    ),
    drawBoard(board(19, 4, sideLength, s * x, baseY + backHeight - 7, z), sides),
    drawBoard(
      board(18, 12, Math.max(80, run - 12), s * (x + 6), baseY + 9, z + 7),
      drawerBoxMaterial(drawer, 0.55, 0.35),
    ),
    drawBoard(
      board(17, 26, 20, s * x, baseY + backHeight - 25, z - run / 2 + 20),
      drawerBoxMaterial(drawer, 0.38, 0.45),
    ),
  ]);
}
