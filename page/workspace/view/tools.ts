import type { SceneTool } from "./sceneTool";
import { anchorDrag } from "./tools/anchorDrag";
import { drawing } from "./tools/drawing";
import { eraser } from "./tools/eraser";
import { itemMover } from "./tools/itemMover";
import { measuringTape } from "./tools/measuringTape";
import { partEditing } from "./tools/partEditing";
import { rotateTool } from "./tools/rotateTool";
import { selecting } from "./tools/selecting";

/** Every tool of the 3D view: the first that wants the pointer gets it. */
export const sceneTools: readonly SceneTool[] = [
  drawing,
  itemMover,
  eraser,
  measuringTape,
  rotateTool,
  partEditing,
  anchorDrag,
  selecting,
];
