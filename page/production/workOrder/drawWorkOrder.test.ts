/*
 * Checks where things land on the printed pages by recording the drawing calls. The mocked
 * `createPdf` hands out the recording document, so `drawWorkOrder` runs unchanged, and one edge of
 * known length makes the expected positions easy to work out.
 */
import { expect, test, vi } from "vitest";
import { recordPdf } from "../../../tests/inspection/recordPdf";
import { unitAt } from "../../../tests/samples/sampleKitchen";
import { sampleLetterhead } from "../../../tests/samples/sampleLetterhead";
import { contextOf } from "../../../tests/samples/sampleUnits";
import { boundsOf, type Segment } from "../models/modelRecords";
import { createPdf } from "../pdf/createPdf";
import { drawWorkOrder } from "./drawWorkOrder";

// With `spy`, the real function stays in place until a test overrides a call.
vi.mock("../pdf/createPdf", { spy: true });

/** One edge from +x, where the left of an element is, to -x. */
const edge: Segment = [
  { x: 300, y: 0, z: 0 },
  { x: -300, y: 0, z: 0 },
];
const edges = { segments: [edge], bounds: boundsOf(edge) };

test("the pages show +x on the left, with the hinges there, and print each size after its letter", async () => {
  const { document, texts } = recordPdf("landscape");
  const lines = vi.spyOn(document, "line");
  vi.mocked(createPdf).mockReturnValueOnce(document);
  const unit = {
    item: unitAt("Čošak", 500),
    sizes: { width: 600, height: 820, depth: 580 },
    doors: [{ middle: { x: 0, y: 0, z: 0 }, cups: [{ x: 270, y: 0, z: 0 }] }],
    list: { parts: [], hardware: [] },
  };
  const { project } = contextOf(unit.item);
  await drawWorkOrder(
    { overview: { project, edges }, elements: [{ ...unit, edges }] },
    sampleLetterhead,
  );
  // Only the x values matter. The edge fills both boxes: 18 + 261 = 279 in the overview and 42 +
  // 126 = 168 on the element's page. Starting at the smaller x proves that +x is on the left.
  const drawn = lines.mock.calls.map(([x1, , x2]) => `${x1} ${x2}`);
  expect(drawn).toEqual(expect.arrayContaining(["18 279", "42 168"]));
  const printed = texts.filter(({ page }) => page === 2);
  const textAt = (text: string) => printed.find((found) => found.text === text);
  // 600 mm take 126 on paper, so the cup, 30 mm from the edge, is at 48.3 and its label at 51.5.
  expect(textAt("Ø35/13")?.x).toBeLessThan(55);
  // The height is the one beside the drawing.
  expect(textAt("S 600 mm")?.x).toBe(105);
  expect(textAt("D 580 mm")?.x).toBe(105);
  expect(textAt("V 820 mm")?.x).toBeLessThan(42);
});
