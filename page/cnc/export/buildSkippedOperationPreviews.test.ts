/*
 * Checks the drawings of skipped operations by reading the SVG text: which operations are drawn
 * and where, how entries are matched to the job, and whether labels stay apart on a crowded face.
 */
import { expect, test } from "vitest";
import { sampleCncJob, slot } from "../../../tests/samples/sampleCncJob";
import { buildSkippedOperationPreviews } from "./buildSkippedOperationPreviews";
import { planCncPrograms } from "./planCncPrograms";

const job = sampleCncJob("X+", slot, { ...slot, uvFromMinEdgeMm: [300, 20] });
const { skipped } = planCncPrograms(job, "homag");

test("the drawing shows the skipped slot, not the carried one before it", () => {
  // Traced for (300, 20): x is 44 + 300 * 640 / 560 = 386.86, and y is 82 + (560 - 20) * 640 / 560
  // = 699.14. The line reaches 7 to each side.
  const [{ name, content }] = buildSkippedOperationPreviews(job, skipped);
  expect(name).toBe("PREGLED-side-Xplus.svg");
  // The scale is 640 / 560, and v grows upwards.
  expect(content).toContain('<line x1="379.86" y1="699.14" x2="393.86" y2="699.14"');
  expect(`${content}`.match(/biscuit_slot[^<]*/g)).toEqual(["biscuit_slot (300,20) Z=12.3"]);
});

test("entries without an index are counted, and all must be found", () => {
  // Without an index the entry takes the first operation of its type on that face, here the slot
  // at (9, 65). Three such entries exceed the two slots, so one stays unmatched.
  const counted = { ...skipped[0], sourceIndex: undefined };
  expect(buildSkippedOperationPreviews(job, [counted])[0].content).toContain("(9,65)");
  expect(() => buildSkippedOperationPreviews(job, [counted, counted, counted])).toThrow(
    "Neizvezene operacije nisu sve pronađene u neutralnom nalogu",
  );
});

test("on a narrow face with holes side by side, no two labels touch and none is cut off", () => {
  const slots = Array.from({ length: 12 }, (_, index) => ({
    ...slot,
    uvFromMinEdgeMm: [30 + 5 * index, 9] as [number, number],
  }));
  const dense = sampleCncJob("X+", ...slots);
  const [{ content }] = buildSkippedOperationPreviews(
    dense,
    planCncPrograms(dense, "homag").skipped,
  );
  const [, width] = /viewBox="0 0 (\d+)/.exec(`${content}`)!;
  const texts = [...`${content}`.matchAll(/<text x="([\d.]+)" y="([\d.]+)"([^>]*)>([^<]+)/g)].map(
    ([, x, y, style, text]) => {
      // Widths are estimated at 9 per character for the title and 7 for the rest; centred text
      // starts half its width before x.
      const half = (text.length * (style.includes('size="14"') ? 9 : 7)) / 2;
      return { left: Number(x) - (style.includes("middle") ? half : 0), half, y: Number(y) };
    },
  );
  const touching = texts.filter(({ left, half, y }, index) =>
    texts
      .slice(0, index)
      .some(
        (other) =>
          Math.abs(other.y - y) < 11 &&
          other.left < left + 2 * half &&
          left < other.left + 2 * other.half,
      ),
  );
  // Title and notice make 2, and each of the 12 slots adds a number by its mark and an entry in
  // the list.
  expect(texts).toHaveLength(2 + 2 * 12);
  expect(touching).toEqual([]);
  expect(texts.filter(({ left, half }) => left + 2 * half > Number(width))).toEqual([]);
});
