/*
 * Checks the text of the two tables and how they break across pages. The first test compares the
 * cells without drawing. The second draws into a recording document and looks at the page on which
 * each text landed.
 */
import { expect, test } from "vitest";
import { recordPdf } from "../../../tests/inspection/recordPdf";
import type { PartLine } from "../../elements/partListRecords";
import { noTapes } from "../../elements/parts/splitEdgeTapes";
import { drawWorkOrderTables, workOrderTableRows } from "./workOrderTables";

/**
 * The grain runs along `h`, so the size is printed as 720 x 560.
 */
const side: PartLine = {
  ...{ group: "Korpus", name: "Bok", qty: 2, w: 560, h: 720 },
  ...{ material: "W960 ST7 18 mm", edges: "—" },
};
const rod = { supplier: "", code: "RT", name: "Štap", qty: 0.564, unit: "m" };

test("rows have the sizes of the cutting list and the tapes of changed parts", () => {
  // Only two slots are filled, and only these may be printed. They take the place of the door's
  // `edges`, "Sve".
  const edgeTapes = { ...noTapes, "Prva mjera 1": "ABS 1", "Druga mjera 2": "MEL 0,4" };
  const door = { ...side, group: "Fronte", name: "Vrata", w: 297.5, edges: "Sve", edgeTapes };
  const parts = [side, door, { ...side, qty: 0 }];
  // Stays in spite of its quantity of 0 because it is `impossible`, while the rod with 0 is
  // dropped.
  const lift = { ...rod, code: "", name: "HK-S: visina", qty: 0, unit: "kom", impossible: true };
  expect(workOrderTableRows({ parts, hardware: [rod, { ...rod, qty: 0 }, lift] })).toEqual({
    parts: [
      ["Bok", "720 x 560", "", "2", "kom"],
      ["Vrata", "720 x 297", "Prva mjera 1: ABS 1; Druga mjera 2: MEL 0,4", "2", "kom"],
    ],
    hardware: [
      ["Štap", "RT", "0,564", "m"],
      ["HK-S: visina", "", "0", "kom"],
    ],
  });
});

// Rows of 3.4 + 2 mm: thirteen fit below the title band. A few more move closer.
test.each([
  [15, 0],
  [13, 17],
])(
  "%i rows of two lines are printed on the element's page, %i on a further one",
  (first, further) => {
    // Too long for its column, so each row takes two lines. Fifteen such rows fit the 72 mm below
    // the band only at the smallest row height: 15 x 4.69 = 70.3. Thirty don't fit even then, so
    // the rows return to 3.4 and thirteen take 70.4.
    const edges = "Prednja H1145 ST10 1 mm; ostale W960 ST7 0,4 mm";
    const parts = Array.from({ length: first + further }, (_, index) => ({
      ...side,
      name: `Dio ${index}`,
      edges,
    }));
    const { document, texts } = recordPdf("portrait");
    drawWorkOrderTables(document, { parts, hardware: [rod] }, 10, 198, 190, 79, () => {
      document.addPage();
      return 42;
    });
    const pagesOf = (text: RegExp) =>
      texts.filter((found) => text.test(found.text)).map(({ page }) => page);
    // Also proves that no row is lost, repeated or moved at the page break.
    expect(pagesOf(/^Dio /)).toEqual([...Array(first).fill(1), ...Array(further).fill(2)]);
    expect(pagesOf(/0,4 mm$/)).toHaveLength(first + further);
    // A title is repeated only where its own table goes on. The single fitting is done on the
    // first page.
    expect([pagesOf(/DIJELOVI/), pagesOf(/OKOVI/)]).toEqual([further ? [1, 2] : [1], [1]]);
  },
);
