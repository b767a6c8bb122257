/*
 * Runs both orientation migrations twice over one item for each case, and compares the whole item
 * after each pass, so a stray change to another field fails too.
 */
import { expect, test } from "vitest";
import { migrateCornerOrientation, migrateDbsOrientation } from "./migrations";
import type { CabinetItem, ProjectItem } from "./projectRecord";

const cabinet = {
  id: "a",
  type: "cabinet",
  x: 0,
  z: 0,
  width: 900,
  height: 720,
  depth: 560,
} as const;

// A missing rotation counts as 0, and so does -360, a full turn; both become 180. At 90 the
// rotation stays, but the version is still set.
for (const [change, result] of [
  [{ dbsSide: "left" }, { dbsSide: "right", dbsOrientationVersion: 2 }],
  [{ dbsSide: "both" }, { dbsSide: "both", dbsOrientationVersion: 2 }],
  [{ dbsSide: "none" }, { dbsSide: "none" }],
  [{ model: "LOWER_CORNER_90" }, { rotation: 180, cornerOrientationVersion: 2 }],
  [
    { model: "UPPER_DIAGONAL", rotation: -360 },
    { rotation: 180, cornerOrientationVersion: 2 },
  ],
  [
    { model: "UPPER_DIAGONAL", rotation: 90 },
    { rotation: 90, cornerOrientationVersion: 2 },
  ],
  [{ model: "DOOR", rotation: 0 }, { rotation: 0 }],
] as const) {
  test(`an older item with ${JSON.stringify(change)} turns once`, () => {
    const item: CabinetItem = { ...cabinet, ...change };
    const items: ProjectItem[] = [item];
    // Without the version mark, the second pass would turn "right" back into "left".
    for (let start = 0; start < 2; start++) {
      migrateCornerOrientation({ name: "", selected: null, items });
      migrateDbsOrientation(item);
      expect(item).toEqual({ ...cabinet, ...change, ...result });
    }
  });
}
