import type { ChestItem } from "../../elements/families/chest/chestItem";
import { drawerSystemOf } from "../../elements/families/chest/chestLayout";
import { drawerFrontLayout } from "../../elements/units/drawers/drawerLayout";
import { fittedRunnerLength } from "../../elements/units/drawers/runnerLength";
import { isDrawerChest } from "../../elements/units/handles";
import { isAxisProSystem } from "../../hardware/catalogs/axisProArticles";
import type { CabinetItem } from "../../shell/project/projectRecord";
import type { CncItem } from "../cncItem";
import type { Fixing } from "../cncSettings";
import { isDrawerBottom } from "../joints/joiningPanels";
import { isBetween, roundTo } from "../measures";
import { type CarcassSide, hasFrontThickness, holds, isNamed, type PartBox } from "../partBox";
import { provisional } from "./cncMarker";
import { addSidePanelHole, type PreviewRun } from "./previewRun";

const upTo550 = { 350: 128, 400: 192, 450: 224, 500: 224, 550: 224 };

/** From the front pair of holes to the rear pair, by system and nominal length. */
export const runnerHoleOffsets: Readonly<Record<string, Record<number, number> | undefined>> = {
  antaro: { 270: 96, 300: 96, ...upTo550, 600: 256, 650: 288 },
  "fds-classic": { 270: 96, 300: 96, ...upTo550 },
  "fds-slim": { 300: 128, ...upTo550 },
};

export type RunnerFixingScheme = { system: string; length: number; positions: number[] } & (
  | { supported: false; reason: string }
  | {
      supported: true;
      diameter: number;
      fixing: Fixing;
      verifiedForMachine: false;
      reference: string;
    }
);

/** The positions are measured from the side's front edge. */
export function runnerFixingScheme({
  system = "antaro",
  length = 500,
  fixing = "drill",
}: {
  system?: string;
  length?: number;
  fixing?: Fixing;
} = {}): RunnerFixingScheme {
  const rear = runnerHoleOffsets[system]?.[length];
  if (!rear) {
    const reason = "Nema potvrđene sheme za odabranu duljinu";
    return { supported: false, system, length, positions: [], reason };
  }
  return {
    supported: true,
    system,
    length,
    positions: [37, 69, 37 + rear, 69 + rear],
    diameter: fixing === "mark" ? 2 : 5,
    fixing,
    verifiedForMachine: false,
    reference:
      system === "antaro"
        ? "BLUM ANTARO – vizualno odabrane točke iz sheme"
        : "FDS – prednja i stražnja zona prema korisničkoj shemi",
  };
}

export function addRunnerHoles(run: PreviewRun): void {
  const { item } = run;
  // Only cabinets have CNC settings. A desk's holes couldn't be left out there, so they are spots.
  const fixing = item.type === "cabinet" ? (run.settings.runnerFixing ?? "drill") : "mark";
  const system = runnerSystem(item);
  if (!runnerFixingScheme({ system, length: item.drawerLength }).supported) return;
  const drilledHeights = new Set<number>();
  drawerFronts(run).forEach((front, index) => {
    const y = front.min.y + runnerHeight(item, front.size.y, index);
    if (drilledHeights.has(roundTo(y, 1))) return;
    drilledHeights.add(roundTo(y, 1));
    // FDS Classic drawers are drawn without their boards.
    const length = drawnRunnerLength(run, front) ?? fittedRunnerLength(item as CabinetItem);
    const scheme = runnerFixingScheme({ system, length, fixing });
    for (const side of run.carcassSides) addRunner(run, side, y, scheme);
  });
}

function addRunner(
  run: PreviewRun,
  side: CarcassSide,
  y: number,
  scheme: RunnerFixingScheme,
): void {
  if (!scheme.supported || !holds(side.part, "y", y, 5)) return;
  const isMarked = scheme.fixing === "mark";
  for (const frontOffset of scheme.positions) {
    const at = { y, z: side.part.min.z + frontOffset };
    if (!holds(side.part, "z", at.z, 5)) continue;
    addSidePanelHole(run, side, at, {
      type: isMarked ? "runner_spot" : "runner_pilot_5",
      diameter: scheme.diameter,
      depth: isMarked ? null : 12,
      system: scheme.system,
      nominalLength: scheme.length,
      zone: frontOffset < 100 ? "front" : "rear",
      frontOffset,
      ...provisional,
      reference: `${scheme.reference}; visina od stvarnog donjeg ruba fronte; pozicija za provjeru prije CNC proizvodnje`,
    });
  }
}

/** The drawers that are bought for the element: a row of `runnerHoleOffsets`, or a name without one. */
function drawerSystem(item: CncItem): string {
  if (item.drawerSystem === "fds") return "fds-classic";
  const isDesk = item.type === "tableWithPedestal";
  const kind = `${item.group ?? ""} ${item.model ?? ""}`;
  if (!isDesk && !/ormar|komod|kupaon|chest|wardrobe|bathroom/i.test(kind)) return "antaro";
  const isPedestal = isDesk || item.model === "WARDROBE_PEDESTAL";
  if (isPedestal && item.pedestalLock === "central") return "METABOX";
  const chosen = isDrawerChest(item) ? drawerSystemOf(item as ChestItem) : item.drawerSystem;
  return isAxisProSystem(chosen) ? "AXIS PRO" : "fds-slim";
}

/** Drawers without a pattern of their own borrow one; `runnerCaution` tells the user. */
function runnerSystem(item: CncItem): string {
  const system = drawerSystem(item);
  if (runnerHoleOffsets[system]) return system;
  return system === "AXIS PRO" && hasDrawerStack(item) ? "fds-classic" : "fds-slim";
}

/** A warning that this element's runner holes are a guess; null when it has a rule of its own. */
export function runnerCaution(item: CncItem): string | null {
  const system = drawerSystem(item);
  const doubts = [
    !runnerHoleOffsets[system] && `ladice su ${system}, a raspored rupa je za FDS`,
    !raisedRunners[item.model ?? ""] &&
      `visina je okvirna (do ${roughHeight} mm iznad donjeg ruba fronte) i može biti preniska`,
  ].filter(Boolean);
  if (doubts.length === 0) return null;
  return `Rupe vodilica nisu potvrđene: ${doubts.join("; ")}. Prije bušenja ih usporedi s uputom proizvođača.`;
}

const nominalLengths = [270, 300, 350, 400, 450, 500, 550, 600, 650];

/**
 * A shallow carcass gets a shorter runner than the chosen one, and a chest picks its own, so the
 * length is taken from the drawer's bottom, which is up to 30 mm shorter than its runner.
 */
function drawnRunnerLength({ boxes }: PreviewRun, front: PartBox): number | undefined {
  const bottom = boxes.find((box) => isDrawerBottom(box) && holds(front, "y", box.max.y));
  return bottom && nominalLengths.find((length) => isBetween(length - bottom.size.z, 0, 30));
}

const hasDrawerStack = ({ model }: CncItem) =>
  model === "WARDROBE_LOWER_DRAWERS" || model === "WARDROBE_PEDESTAL";

/** The lowest first. */
function drawerFronts({ item, boxes }: PreviewRun): PartBox[] {
  // The frame of a glass door has no name of its own and may carry a drawer front's.
  const boards = boxes
    .filter((box) => hasFrontThickness(box) && (box.movesWith ?? "drawer") === "drawer")
    .sort((a, b) => a.min.y - b.min.y);
  if (hasDrawerStack(item)) {
    return boards
      .filter((box) => isNamed(box, /^\s*fronta ladice\s*\d+\s*$/))
      .slice(0, drawerFrontLayout(item).length);
  }
  const leastWidth = (item.width ?? 0) - 45;
  return boards.filter(
    (box) =>
      isNamed(box, /fronta ladice/) ||
      (box.movesWith === "drawer" && box.size.x >= leastWidth && box.size.y >= 60),
  );
}

type IsRaised = (drawer: { item: CncItem; frontHeight: number; index: number }) => boolean;

/** The models whose runner heights are known. `index` counts the drawers from the lowest. */
const raisedRunners: Readonly<Record<string, IsRaised | undefined>> = {
  D3L: ({ frontHeight }) => frontHeight >= 249,
  // Both of its drawers are the D3L's deep drawer.
  D2D: () => true,
  GOLA_D3L: ({ index }) => index < 2,
  GOLA_D2L: () => true,
  WARDROBE_LOWER_DRAWERS: ({ index }) => index === 0,
  HIGH_OVEN({ item, frontHeight, index }) {
    const hasProfile = !!item.ovenHorizontalGola && item.ovenHorizontalGola !== "none";
    return frontHeight >= 300 || (hasProfile && item.drawerCount === 3 && index === 1);
  },
};

const roughHeight = 35;

/** Above the lower edge of the front. */
function runnerHeight(item: CncItem, frontHeight: number, index: number): number {
  const isRaised = raisedRunners[item.model ?? ""];
  if (!isRaised) return Math.min(roughHeight, frontHeight / 3);
  return isRaised({ item, frontHeight, index }) ? 65 : 45;
}
