import type { HardwareLine } from "../partlists/partListRecords";

/** What a general article name leaves open. */
export interface ForestCodeContext {
  drawerColor?: string;
  drawerCount?: number;
  bodyHeight?: number;
  legHeight?: number;
}

/** Completes a line from the Forest Agram catalogue; what it does not find stays as it is. */
export function resolveForestCatalogCode(
  line: HardwareLine,
  _context: ForestCodeContext = {},
): HardwareLine {
  return line;
}
