/*
 * Checks finished drawings in both formats by what reaches the PDF document. Each test prepares
 * its own document and has the mocked `createPdf` hand it to the drawing code once. The first test
 * then reads the recorded line calls, the second the recorded texts with their positions.
 */
import { expect, test, vi } from "vitest";
import { recordPdf } from "../../../tests/inspection/recordPdf";
import { unitAt } from "../../../tests/samples/sampleKitchen";
import { sampleLetterhead } from "../../../tests/samples/sampleLetterhead";
import { createPdf } from "../pdf/createPdf";
import { drawTechnicalDrawing } from "./drawTechnicalDrawing";

// With `spy` the real function still runs, so a test can create a true document before it sets the
// one returned next.
vi.mock("../pdf/createPdf", { spy: true });

test.each(["a3", "a4"] as const)(
  "on %s the plan lies below the front view as it is seen",
  async (format) => {
    const document = createPdf(format, "landscape");
    const lines = vi.spyOn(document, "line");
    vi.mocked(createPdf).mockReturnValueOnce(document);
    // From the front's lower left corner to the right, up and back.
    const slanted = [
      { x: 300, y: 0, z: -280 },
      { x: 200, y: 100, z: -180 },
    ] as const;
    const bounds = { min: { x: -300, y: 0, z: -280 }, max: { x: 300, y: 720, z: 280 } };
    const drawing = {
      ...{ items: [], constructionParts: [], specification: [] },
      ...{ edges: { segments: [slanted], bounds }, image: null },
    };
    await drawTechnicalDrawing(drawing, format, sampleLetterhead);
    // Frames and other level or upright lines drop out; the slanted edge remains, once per view.
    // Since y grows downwards on the page, [1, -1] rises to the right and [1, 1] falls.
    const directions = lines.mock.calls
      .filter(([x1, y1, x2, y2]) => x1 !== x2 && y1 !== y2)
      .map(([x1, y1, x2, y2]) => [Math.sign(x2 - x1), Math.sign(y2 - y1)]);
    // Front, plan, and the side, whose front is on the right.
    expect(directions).toEqual([
      [1, -1],
      [1, -1],
      [1, 1],
    ]);
  },
);

test.each(["a3", "a4"] as const)(
  "on %s a specification of many materials ends above the foot, and heights count from the feet",
  async (format) => {
    const { document, texts } = recordPdf("landscape");
    vi.mocked(createPdf).mockReturnValueOnce(document);
    const decors = Array(24).fill("H1145 ST10 18mm - Egger").join(" / ");
    const edge = [
      { x: 0, y: 100, z: 0 },
      { x: 600, y: 820, z: 580 },
    ] as const;
    // The edges span only 720 in height, from 100 to 820. The 820 expected below comes from
    // counting from the unit's feet.
    const drawing = {
      items: [unitAt("A", 300)],
      ...{ constructionParts: [], image: null },
      specification: ["KORPUS", "FRONTE", "RADNA PLOČA", "OSTALO"].map((label) => [label, decors]),
      edges: { segments: [edge], bounds: { min: edge[0], max: edge[1] } },
    } as unknown as Parameters<typeof drawTechnicalDrawing>[0];
    await drawTechnicalDrawing(drawing, format, sampleLetterhead);
    const lastLines = texts.filter(({ text }) => text.endsWith("Egger"));
    // The limits are the lower ends of the table boxes: 165.5 + 113.5 = 279 on A3 and 45 + 143 =
    // 188 on A4.
    expect(Math.max(...lastLines.map(({ y }) => y))).toBeLessThan(format === "a3" ? 279 : 188);
    if (format === "a4") {
      expect(texts.map(({ text }) => text)).toContain("Ukupni gabarit S/V/D: 600/820/580 mm");
    }
  },
);
