import { expect, test } from "vitest";
import { recordPdf } from "../../../tests/inspection/recordPdf";
import type { PartLine } from "../../elements/partListRecords";
import { noTapes } from "../../partlists/splitEdgeTapes";
import { drawWorkOrderTables, workOrderTableRows } from "./workOrderTables";

const side: PartLine = {
  ...{ group: "Korpus", name: "Bok", qty: 2, w: 560, h: 720 },
  ...{ material: "W960 ST7 18 mm", edges: "—" },
};
const rod = { supplier: "", code: "RT", name: "Štap", qty: 0.564, unit: "m" };

test("rows have the sizes of the cutting list and the tapes of changed parts", () => {
  const edgeTapes = { ...noTapes, "Prva mjera 1": "ABS 1", "Druga mjera 2": "MEL 0,4" };
  const door = { ...side, group: "Fronte", name: "Vrata", w: 297.5, edges: "Sve", edgeTapes };
  const parts = [side, door, { ...side, qty: 0 }];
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

test("every line of every row is printed, on further pages where needed", () => {
  const edges = "Prednja H1145 ST10 1 mm; ostale W960 ST7 0,4 mm";
  const parts = Array.from({ length: 30 }, (_, index) => ({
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
  // Rows of 3.4 + 2.4 mm: twelve fit below the title band.
  expect(pagesOf(/^Dio /)).toEqual([...Array(12).fill(1), ...Array(18).fill(2)]);
  expect(pagesOf(/0,4 mm$/)).toHaveLength(30);
  expect([pagesOf(/DIJELOVI/), pagesOf(/OKOVI/)]).toEqual([[1, 2], [1]]);
});
