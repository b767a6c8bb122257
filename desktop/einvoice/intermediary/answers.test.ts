/*
 * Checks how readProgress combines an invoice's delivery status with its fiscalisation reports.
 * Each row gives a status, the reports and the expected fields; toMatchObject ignores fields that
 * a row omits.
 */
import { expect, test } from "vitest";
import { readProgress } from "./answers";

const accepted = { type: 1, success: true, createdOn: "1", referenceId: "ref" };
const refused = {
  type: 1,
  success: false,
  createdOn: "2",
  errorCode: "S8",
  errorDescription: "Ne",
};

// The report created at "3" is listed first but sorts after the refusal of "2"; as it has no
// success yet, the result is waiting.
test.each([
  [4, [accepted], { type: "confirmed", reference: "ref" }],
  [5, [accepted], { type: "confirmed" }],
  [7, [accepted], { type: "confirmed" }],
  [8, [accepted, refused], { type: "confirmed" }], // a refused duplicate changes nothing
  [3, [accepted], { type: "waiting" }],
  [4, [{ ...accepted, type: 4 }], { type: "waiting" }], // a payment's report
  [4, [{ type: 1, createdOn: "3" }, refused], { type: "waiting" }], // being reported again
  [4, [refused], { type: "failed", reason: "S8 · Ne", isFinal: false }],
  [4, [{ ...refused, completedOn: "2" }], { type: "failed", isFinal: true }],
  [6, [accepted], { reason: expect.stringMatching("Kupac je odbio") }],
  [9, undefined, { reason: expect.stringMatching("Isporuka računa kupcu nije uspjela") }],
])("status %i with %j", (status, eReportingRequests, progress) => {
  expect(readProgress({ status, eReportingRequests })).toMatchObject(progress);
});
