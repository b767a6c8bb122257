/*
 * Checks which settings a cabinet model is offered and what is stored when the dialog is saved
 * without a change. Both go through settingsControls, whose values chosenSettings then merges into
 * the stored record.
 */
import { expect, test } from "vitest";
import type { CncItem } from "../cncItem";
import { chosenSettings, settingsControls } from "./settingsControls";

const common = ["left", "right", "shelfMode", "hingeFixing"];
const cabinet = (model: string, more = {}): CncItem => ({
  id: "1",
  type: "cabinet",
  model,
  ...more,
});

// Only the fields beyond the common four are listed, in the order in which the dialog shows them.
test.each([
  ["DOOR", ["hanger"]],
  ["D3L", ["runnerFixing", "hanger"]],
  ["KOMODA_LADICE", ["runnerFixing", "hanger"]],
  ["HIGH_PANTRY", []],
  ["LOWER_CORNER_90", []],
  ["LOWER_CORNER_SINK", ["blindSideJoin", "blindFloorJoin", "blindFillerJoin"]],
  ["UPPER_CORNER", ["blindSideJoin", "blindFloorJoin", "hanger"]],
  ["GOLA_UPPER_DIAGONAL", ["solidBackFloorJoin", "solidBackSideJoin", "hanger"]],
])("%s is also offered %j", (model, fields) => {
  const offered = settingsControls(cabinet(model)).map(({ field }) => field);
  expect(offered.filter((field) => !common.includes(field))).toEqual(fields);
});

// A stored value that isn't among the offered options gives way to the fallback: "none" on an
// upper cabinet becomes "camar806". Fields without a control, such as "own", pass through
// unchanged.
test.each([
  ["UPPER_1", { hanger: "none" }, { hanger: "camar806" }],
  ["LOWER_CORNER", { hanger: "lama", own: 1 }, { hanger: "lama", own: 1 }],
  [
    "DOOR",
    { left: "glue" },
    { left: "standard", hingeFixing: "mark", runnerFixing: "drill", hanger: "none" },
  ],
  ["UPPER_DIAGONAL", { blindFloorJoin: "dowel_cam" }, { solidBackFloorJoin: "dowel_cam" }],
])("saving %s with %j untouched stores %j", (model, cncSettings, stored) => {
  const item = cabinet(model, { cncSettings });
  // toMatchObject ignores further fields, so each row names only what matters to it.
  expect(chosenSettings(item, settingsControls(item))).toMatchObject(stored);
});

test("saving keeps the filler joint that the element's form has chosen", () => {
  const item = cabinet("LOWER_CORNER", { cornerFillerCarcassJoin: "dowel_minifix" });
  expect(chosenSettings(item, settingsControls(item)).blindFillerJoin).toBe("dowel_cam");
});
