/*
 * Checks the sheet drawing through its markup, reading texts, turns and scales with regular
 * expressions instead of rendering it. One test covers a whole sheet; two tables cover the size
 * and edge labels of single pieces.
 */
import { expect, test } from "vitest";
import { layInStrips } from "../../../tests/samples/layInStrips";
import { noTapes } from "../../elements/parts/splitEdgeTapes";
import { renderSheetSvg, sheetPieceEdgeLabels, sheetPieceSizeLabel } from "./renderSheetSvg";

test("a sheet stands upright with its length down the page", () => {
  const { result } = layInStrips({ material: "Hrast" }, [
    { first: 720, second: 560, name: `<b>"Pod"</b>`, optimizerKey: `"&1` },
  ]);
  // The piece's 720 runs down the page, so the drawn rectangle is 560 wide and 720 high.
  const drawing = renderSheetSvg(result.sheets[0]!, 10, "Hrast");
  expect(drawing).toContain('viewBox="0 0 2070 2800"');
  expect(drawing).toContain('<rect x="10" y="10" width="560" height="720"');
  expect(drawing).toContain(">560 × 720</text>");
  // The trim line stops 10 short of the 2800 length, at 2790.
  expect(drawing).toContain('d="M10 10V2790"');
  expect(drawing).toContain('key="&quot;&amp;1"');
  expect(drawing).toContain("&lt;b&gt;&quot;Pod&quot;&lt;/b&gt;");
  expect(renderSheetSvg(result.sheets[0]!, 0, "Hrast")).not.toContain("#d12f17");
});

// The last two rows show when a name splits. At 296 × 1430 it is too wide for one line but has
// height for two; at 296 × 120 it lacks that height and is shortened, losing the dot before the
// ellipsis.
for (const [w, h, label, change] of [
  [560, 720, "Polica 560 × 720"],
  [260, 1430, "Polica 260 × 1430 upright"], // across, the edges' labels would cover its ends
  [60, 564, "Polica 60 × 564 upright"],
  [25, 720, "Polica 25 × 720 upright"],
  [600, 100, "Polica 600 × 100"],
  [120, 120, "Polica 120 × 120"],
  [296, 1430, "Ormar donji Vrata 296 × 1430", { name: "Ormar donji · Vrata" }],
  [296, 120, "Ormar donji… 296 × 120", { name: "Ormar donji · Vrata" }],
] as const) {
  test(`a piece ${w} wide is labelled "${label}"`, () => {
    const markup = sheetPieceSizeLabel({ x: 0, y: 0, w, h, name: "Polica", ...change });
    const texts = [...markup.matchAll(/>([^<]+)</g)].map(([, text]) => text.trim());
    expect([...texts, ...(markup.includes("rotate(-90") ? ["upright"] : [])].join(" ")).toBe(label);
    // A label squeezed to fit would still pass the text check, so its scale has a lower bound.
    expect(Number(/scale\((.+?)\)/.exec(markup)![1])).toBeGreaterThan(0.4);
  });
}

// A tape without a decor code, such as "MEL 0,4", counts as the board's own; a kind other than ABS
// or MEL gets no label.
for (const [tape, label] of [
  ["ABS 1 H1180 ST37", "ABS isti"],
  ["ABS 1 U702 PM", "ABS U702"],
  ["MEL 0,4", "mel isti"],
  ["PVC 2", undefined],
] as const) {
  test(`tape ${tape} is labelled ${label}`, () => {
    const piece = { x: 0, y: 0, w: 500, h: 500, edgeTape: { ...noTapes, "Prva mjera 1": tape } };
    const upright = sheetPieceEdgeLabels({ ...piece, firstIsUpright: true }, "H1180 ST37 18 mm");
    expect(/>([^<]+)</.exec(upright)?.[1]).toBe(label);
    if (!label) return;
    // The edge along the piece's length: at the left, after a turn on the sheet at the top.
    expect(upright).toContain("rotate(-90");
    const turned = sheetPieceEdgeLabels({ ...piece, firstIsUpright: false }, "H1180 ST37 18 mm");
    expect(turned).not.toContain("rotate");
  });
}
