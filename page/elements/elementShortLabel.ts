import type { ProjectItem } from "../shell/project/projectRecord";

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
  return front ? `D${width % 10 === 0 ? width / 10 : width} ${front}` : null;
}

/** A name that was made from width and fronts follows them; a name of the user's own stays. */
export function followUnitLabel(item: ProjectItem): void {
  const label = unitLabel(item);
  const madeName = /^D\d+\s+(?:1V|2V|3L|2D)(\s*·\s*\d+)?$/i.exec(item.name?.trim() ?? "");
  if (label && (madeName || !item.name?.trim())) item.name = label + (madeName?.[1] ?? "");
}
