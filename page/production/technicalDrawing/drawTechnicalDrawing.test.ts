import { expect, test, vi } from "vitest";
import { sampleLetterhead } from "../../../tests/samples/sampleLetterhead";
import { createPdf } from "../pdf/createPdf";
import { drawTechnicalDrawing } from "./drawTechnicalDrawing";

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
