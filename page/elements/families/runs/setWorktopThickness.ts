import type { WorktopItem } from "../../../shell/project/projectRecord";
import { migrateWorktopOverrideKeys } from "../../parts/groupTemplates";

/** All worktops of a project have one thickness; parts that were changed by hand take it too. */
export function setWorktopThickness(item: WorktopItem, thickness: number): void {
  migrateWorktopOverrideKeys(item);
  item.thickness = thickness;
  item.height = thickness;
  item.name = `Radna ploča ${thickness} mm`;
  for (const override of Object.values(item.partOverrides ?? {})) delete override.h;
}
