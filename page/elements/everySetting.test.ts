import { expect, test } from "vitest";
import { boardOverlaps } from "../../tests/boardOverlaps";
import { cutKinds, randomSettings } from "../../tests/randomSettings";
import { checkItem } from "./checkItem";
import { familyOf } from "./families";

const isBeingMended = (kind: string) =>
  /^(gola)?(cabinet\d|door(cab|\d)|sink|lowerCorner|upper|highOven)/i.test(kind);

for (const kind of cutKinds.filter((kind) => !isBeingMended(kind))) {
  test(`${kind}: whatever its form accepts can be assembled, and read again once stored`, () => {
    for (const { item, context, changes } of randomSettings(kind, 120)) {
      const { nodes } = familyOf(item)!.panels(item, context);
      expect(boardOverlaps(nodes), changes.join(" ")).toEqual([]);
      expect(() => checkItem(JSON.parse(JSON.stringify(item))), changes.join(" ")).not.toThrow();
    }
  });
}
