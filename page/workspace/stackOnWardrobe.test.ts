/*
 * Releases a top unit at various places near a wardrobe and checks where it ends. stackOnWardrobe
 * moves the unit in place, so each test makes its own and reads it back afterwards.
 */
import { expect, test } from "vitest";
import { fromPalette } from "../../tests/samples/sampleWardrobes";
import { stackOnWardrobe } from "./stackOnWardrobe";

// 1800 high on legs of 80; a top unit is 500 high.
const wardrobe = fromPalette("wardrobeLower", { x: 1000, z: -320 });
/**
 * The board raises the resting level by 18, from 1880 to 1898.
 */
const withTopBoard = { ...wardrobe, wardrobeTop: true };
const firstTop = fromPalette("wardrobeTop", { id: "first", x: 1000, y: 1880, z: -320 });

for (const [name, others, start, end] of [
  ["snapped by a front's corner", [wardrobe], { x: 1002, y: 1878, z: -302 }, [1000, 1880, -320]],
  ["pushed into it along the floor", [wardrobe], { x: 1200, z: -500 }, [1000, 1880, -320]],
  ["on a TOP board", [withTopBoard], { y: 1896 }, [1000, 1898, -320]],
  ["where another one stands", [firstTop, wardrobe], { y: 1878 }, [1000, 2380, -320]],
  ["twice as wide", [wardrobe], { width: 1200, x: 1300, y: 1878 }, [1300, 1880, -320]],
  ["beside it", [wardrobe], { x: 1600 }, [1600, 0, -320]],
  ["high above it", [wardrobe], { y: 2000 }, [1000, 2000, -320]],
] as const) {
  test(`a top unit and a wardrobe: ${name}`, () => {
    const top = fromPalette("wardrobeTop", { x: 1000, y: 0, z: -320, ...start });
    // The list holds the released unit too, which must not become its own support.
    stackOnWardrobe(top, [...others, top]);
    expect([top.x, top.y, top.z]).toEqual(end);
  });
}
