import type { ProjectItem } from "../shell/project/projectRecord";
import { familyOf } from "./families";

/** An element's short label: "D60 1V" for a door unit, else its name without the running number. */
export function elementShortLabel(item: ProjectItem | null | undefined): string {
  if (!item) return "";
  return unitLabel(item) ?? (item.name ?? "").replace(/\s*·\s*\d+$/, "").trim();
}

/** Of base units with doors or drawers, whose label follows from their width. */
function unitLabel(item: ProjectItem): string | null {
  const width = Math.round(item.width ?? 0);
  if (item.type !== "cabinet" || width <= 0) return null;
  const fronts: Record<string, string> = {
    DOOR: item.doorCount === 2 ? "2V" : "1V",
    D3L: "3L",
    D2D: "2D",
  };
  const front = fronts[item.model ?? ""];
  return front ? `D${inTens(width)} ${front}` : null;
}

/** The running number and the marks of copies, which stand behind a name. */
const nameEnding = /(?:\s*·\s*(?:\d+|kopija))*$/;

/** A name that the program gave follows the element's sizes and doors; a name of the user's own stays. */
export function followSizes(item: ProjectItem): void {
  const name = item.name?.trim() ?? "";
  const ending = nameEnding.exec(name)![0];
  const stem = name.slice(0, name.length - ending.length);
  const label = unitLabel(item);
  if (label && (name === "" || /^D\d+ (1V|2V|3L|2D)$/i.test(stem))) {
    item.name = label + ending;
    return;
  }
  const shape = (text: string | undefined) => text?.replace(/\d+/g, "#");
  const kind = Object.values<Partial<ProjectItem>>(familyOf(item)?.kinds ?? {}).find(
    (fields) => fields.model === item.model && shape(fields.name) === shape(stem),
  );
  if (kind?.name) item.name = nameOfSize(kind.name, kind, item) + ending;
}

/** A kind's name with the numbers of this element: "G60 1V" of a unit 900 wide with two doors is "G90 2V". */
function nameOfSize(
  name: string,
  { width = 600, depth = 560 }: Partial<ProjectItem>,
  item: ProjectItem,
): string {
  const wider = Math.round((item.width ?? width) - width);
  const deeper = Math.round((item.depth ?? depth) - depth);
  const doors = item.type === "cabinet" && item.doorCount === 2 ? 2 : 1;
  return name
    .replace(/\b([DGV])(\d+)/, (_, letter, tens) => letter + inTens(Number(tens) * 10 + wider))
    .replace(/\b([DG]K) (\d+)/, (_, letters, whole) => `${letters} ${Number(whole) + wider}`)
    .replace(/(\d+) × (\d+)/, (_, w, d) => `${Number(w) + wider} × ${Number(d) + deeper}`)
    .replace(/\b[12]V\b/, `${doors}V`);
}

/** 900 is "90", 645 stays "645". */
const inTens = (width: number) => (width % 10 === 0 ? width / 10 : width);
