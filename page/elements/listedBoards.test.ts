/*
 * Checks how listed boards become part lines, and which grain their panels show in the model.
 */
import { expect, test } from "vitest";
import { board } from "./boards";
import { type ListedBoard, panelOf, partLinesOf } from "./listedBoards";

const shelf = (y: number, depth = 400): ListedBoard => ({
  ...board(564, 18, depth, 0, y, 0),
  line: { group: "Korpus", name: "Polica", material: "H1180 18 mm", edges: "", grain: "Vodoravno" },
  axes: ["x", "z"],
  rank: 1,
  surface: { decor: "H1180" },
});
const back: ListedBoard = {
  ...board(580, 700, 3, 0, 360, 210),
  line: { group: "Korpus", name: "Leđa", material: "Bijeli lesonit 3 mm", edges: "" },
  axes: ["x", "y"],
  rank: 2,
  surface: { base: "back" },
};

test("boards are listed by rank, and equal ones share a line", () => {
  // The back comes first here but has the higher rank, so it is listed last. The shelves at 200
  // and 600 are cut alike and share a line, since their place doesn't count; the one at 400 is
  // only 300 deep.
  const lines = partLinesOf([back, shelf(200), shelf(400, 300), shelf(600)]);
  expect(lines.map(({ name, qty, w, h }) => [name, qty, w, h])).toEqual([
    ["Polica", 2, 564, 400],
    ["Polica", 1, 564, 300],
    ["Leđa", 1, 580, 700],
  ]);
});

test.each([
  ["Polica", undefined, ["x", "z"], "horizontal"],
  ["Nosač", "Vodoravno", ["z", "x"], "vertical"], // lying, with its length along the depth
  ["Noga", "Vodoravno", ["y", "z"], "vertical"], // its height is listed first
  ["Stranica", undefined, ["z", "y"], "vertical"],
  ["Stranica", "Vodoravno", ["z", "y"], "horizontal"],
] as const)("%s, cut %s from the axes %j, shows a %s grain", (name, grain, axes, shown) => {
  // Every row keeps the shelf's size; only the name, the axes and the grain differ. Without y
  // among the axes, grain along z counts as vertical.
  const board = { ...shelf(200), axes, line: { ...shelf(200).line, name, grain } };
  expect(panelOf(board)).toMatchObject({ line: name, material: { decor: "H1180", grain: shown } });
});
