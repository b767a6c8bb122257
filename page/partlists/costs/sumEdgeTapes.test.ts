/*
 * Checks tape totals on two pieces of equal size, one of which has its own length for one edge.
 */
import { expect, test } from "vitest";
import { layInStrips } from "../../../tests/samples/layInStrips";
import { noTapes } from "../../elements/parts/splitEdgeTapes";
import { sumEdgeTapes } from "./sumEdgeTapes";

test("tapes add up along their edges, whatever their capitals", () => {
  const edgeTape = {
    ...noTapes,
    "Prva mjera 1": "ABS 1",
    "Prva mjera 2": "abs 1",
    "Druga mjera 1": "MEL 0,4",
    "Druga mjera 2": "PVC 2",
  };
  const size = { first: 720, second: 560, edgeTape };
  const shaped = { ...size, edgeLengths: { "Druga mjera 1": 800 } };
  // ABS runs along 720 twice on both pieces, 2.88 m; MEL takes 560 and 800, 1.36 m; PVC is left
  // out.
  const totals = sumEdgeTapes([layInStrips({ material: "Hrast" }, [size, shaped])]);
  expect(totals.map(({ name, metres }) => `${name}: ${metres.toFixed(2)}`)).toEqual([
    "ABS 1: 2.88",
    "MEL 0,4: 1.36",
  ]);
});
