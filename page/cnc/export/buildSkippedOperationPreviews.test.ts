import { expect, test } from "vitest";
import { sampleCncJob, slot } from "../../../tests/samples/sampleCncJob";
import { buildSkippedOperationPreviews } from "./buildSkippedOperationPreviews";
import { planCncPrograms } from "./planCncPrograms";

const job = sampleCncJob("X+", slot, { ...slot, uvFromMinEdgeMm: [300, 20] });
const { skipped } = planCncPrograms(job, "homag");

test("the drawing shows the skipped slot, not the carried one before it", () => {
  const [{ name, content }] = buildSkippedOperationPreviews(job, skipped);
  expect(name).toBe("PREGLED-side-Xplus.svg");
  // The scale is 640 / 560, and v grows upwards.
  expect(content).toContain('<line x1="379.86" y1="699.14" x2="393.86" y2="699.14"');
  expect(`${content}`.match(/biscuit_slot[^<]*/g)).toEqual(["biscuit_slot (300,20) Z=12.3"]);
});

test("entries without an index are counted, and all must be found", () => {
  const counted = { ...skipped[0], sourceIndex: undefined };
  expect(buildSkippedOperationPreviews(job, [counted])[0].content).toContain("(9,65)");
  expect(() => buildSkippedOperationPreviews(job, [counted, counted, counted])).toThrow(
    "Neizvezene operacije nisu sve pronađene u neutralnom nalogu",
  );
});
