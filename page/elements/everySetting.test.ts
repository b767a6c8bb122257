/*
 * Draws 120 random settings of each cut kind and expects `boardOverlaps` to find nothing, then
 * sends the item through JSON and `checkItem`. Checking comes after drawing, so fields that
 * `panels` writes are covered too.
 */
import { expect, test } from "vitest";
import { boardOverlaps } from "../../tests/inspection/boardOverlaps";
import { cutKinds, randomSettings } from "../../tests/samples/randomSettings";
import { checkItem } from "./checkItem";
import { familyOf } from "./families";

for (const kind of cutKinds) {
  test(`${kind}: whatever its form accepts can be assembled, and read again once stored`, () => {
    for (const { item, context, changes } of randomSettings(kind, 120)) {
      const { nodes } = familyOf(item)!.panels(item, context);
      expect(boardOverlaps(nodes), changes.join(" ")).toEqual([]);
      expect(() => checkItem(JSON.parse(JSON.stringify(item))), changes.join(" ")).not.toThrow();
    }
  });
}
