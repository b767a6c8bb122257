/*
 * Makes the part line of a single hardboard back, sized by its width and height, with no edging.
 */
import { type Board, cutSizes } from "../boards";
import type { PartLine } from "../partListRecords";
import { boards, noEdges } from "./kitchenBoards";

export const hardboardBackLine = (name: string, back: Board): PartLine => ({
  group: "Leđa",
  name,
  qty: 1,
  ...cutSizes(back, "x", "y"),
  material: boards.hardboard,
  edges: noEdges,
});
