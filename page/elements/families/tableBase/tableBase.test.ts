/*
 * Checks that entries in a metal base's form reach its order codes, its stored size and its drawn
 * tubes.
 */
import { expect, test } from "vitest";
import { newElement } from "../../../../tests/samples/newElement";

test("a frame base's codes and width follow its leg width, connector and colour", () => {
  const { item, enter } = newElement("blazic_miha");
  expect(item).toMatchObject({
    supplierCode: "NOMI600C",
    connectorCode: "VEZMI140STR",
    height: 715,
  });
  enter("eBaseLegWidth", 800);
  enter("eBaseConnector", 1800);
  enter("eBaseColor", "grey");
  expect(item).toMatchObject({
    supplierCode: "NOMI800STR",
    connectorCode: "VEZMI180STR",
    width: 1800,
  });
});

test("a telescopic base is no higher than its tubes reach", () => {
  const { item, enter, nodes } = newElement("blazic_bor");
  enter("eBaseHeight", 900);
  expect(item.height).toBe(850);
  // The 850 mm leg is an outer tube of 650 and an inner one of 200.
  expect(nodes().slice(0, 2)).toMatchObject([
    { size: { x: 40, y: 650 } },
    { size: { x: 32, y: 200 } },
  ]);
});

test.each([
  ["blazic_miha", 1310],
  ["blazic_lea", 1280],
])("%s has connectors of %i mm", (kind, length) => {
  // Connectors come last among the nodes: 1400 − 90 = 1310 and 1400 − 120 = 1280.
  expect(newElement(kind).nodes().at(-1)).toMatchObject({ size: { x: length } });
});
