/*
 * Plans a job with a single operation and checks whether it lands in a program or in the skipped
 * list, and with which reason.
 */
import { expect, test } from "vitest";
import {
  groove,
  hole,
  type SampleOperation,
  sampleCncJob,
  slot,
} from "../../../tests/samples/sampleCncJob";
import type { Face } from "../faces";
import { planCncPrograms } from "./planCncPrograms";

// On the broad face X+ a hole may go 2 mm beyond the board, so 20 passes and 20.5 doesn't. On the
// edge Y- the limit is the board's whole size along y, so 27 passes.
test.each<[string, Face, SampleOperation, string | undefined]>([
  ["homag", "X+", { ...hole, depthMm: 20 }, undefined],
  ["homag", "X+", { ...hole, depthMm: 20.5 }, "DEPTH_OUTSIDE_STOCK"],
  ["homag", "X+", { ...hole, type: "blum_cup_35" }, "UNSUPPORTED_TYPE"],
  ["homag", "X+", { ...hole, uvFromMinEdgeMm: [721, 9] }, "UNSUPPORTED_GEOMETRY"],
  ["biesse", "Y-", { ...hole, depthMm: 27 }, undefined],
  ["mach3", "Y-", hole, "EDGE_DRILL_UNSUPPORTED"],
  ["mach3", "Y-", slot, undefined],
  ["homag", "X+", { ...slot, uvFromMinEdgeMm: [9, 532] }, undefined],
  ["homag", "X+", { ...slot, uvFromMinEdgeMm: [9, 533] }, "MISSING_TOOLPATH_GEOMETRY"],
  ["homag", "X+", { ...slot, slotDirection: "u" }, "MISSING_TOOLPATH_GEOMETRY"],
  ["mach4", "X+", groove, undefined],
  ["mach4", "X+", { ...groove, lengthMm: undefined }, "MISSING_TOOLPATH_GEOMETRY"],
  ["mach4", "X+", { ...groove, depthMm: 19 }, "UNSUPPORTED_TYPE"],
])("%s on %s: %j is skipped as %s", (format, face, operation, reason) => {
  const { programs, skipped } = planCncPrograms(sampleCncJob(face, operation), format);
  // An expected reason means no program at all, as nothing else is in the job; without one,
  // `skipped[0]` is undefined and so is its reason.
  expect([programs.length, skipped[0]?.reason]).toEqual([reason ? 0 : 1, reason]);
});

test("a job with an error is never planned", () => {
  const job = { ...sampleCncJob("X+", hole), errors: [{ issue: "INVALID_UV" }] };
  expect(() => planCncPrograms(job, "homag")).toThrow("CNC nalog nije geometrijski potvrđen");
});
