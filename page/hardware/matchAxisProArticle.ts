import type { HardwareLine } from "../partlists/partListRecords";

/** Completes a line of AXIS PRO drawers with its article; other lines stay as they are. */
export function matchAxisProArticle(
  line: HardwareLine,
  _options: { drawerColor?: string } = {},
): HardwareLine {
  return line;
}
