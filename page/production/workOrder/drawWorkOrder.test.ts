import { readFileSync } from "node:fs";
import { expect, test, vi } from "vitest";
import { sampleRoom } from "../../../tests/samples/sampleKitchen";
import { boundsOf, type Segment } from "../models/modelRecords";
import { drawLine } from "../pdf/paper";
import { drawWorkOrder } from "./drawWorkOrder";

vi.mock("../pdf/paper", { spy: true });

test("the overview is no mirror image: the corner at x = 0 is on the right, as in the 3D view", async () => {
  const wall: Segment = [
    { x: 0, y: 0, z: 0 },
    { x: 4000, y: 0, z: 0 },
  ];
  const edges = { segments: [wall], bounds: boundsOf(wall) };
  const logo = readFileSync("assets/veltrano-logo.png", "base64");
  await drawWorkOrder(
    { overview: { project: sampleRoom([]), edges }, elements: [] },
    {
      business: {},
      projectName: "",
      programLogo: `data:image/png;base64,${logo}`,
      today: new Date(),
    },
  );
  const [[, corner, end]] = vi.mocked(drawLine).mock.calls;
  expect([corner.x, end.x]).toEqual([279, 18]);
});
