/*
 * Turns presses on the floor into sketches or walls, and closed sketches into panels. A finished
 * line joins the project's sketch list, while a wall goes through the editor's callback. Pulling
 * asks for a thickness, then takes the sketch out of the list and adds a selected panel to the
 * items. Sketches and panels are committed here before their hint is shown.
 */
import { Mesh } from "three";
import type { PlanPoint } from "../../../elements/geometry";
import { asList } from "../../../shell/asList";
import { newId } from "../../../shell/newId";
import { showHint } from "../../../shell/view/messageLine";
import { workspace } from "../../../shell/view/workspaceState";
import type { DrawingTool } from "../../drawingTool";
import {
  closedSketchAt,
  pullPanel,
  readSketches,
  type SketchShape,
  wallBetween,
} from "../../sketches";
import { switchTool } from "../activeTool";
import { editorActions } from "../editorActions";
import { commitEdit } from "../refreshWorkspace";
import type { ScenePointer } from "../sceneTool";
import { promptMillimetres } from "./drawingPrompts";

export function addSketch(shape: SketchShape, hint: string): void {
  const { currentProject: project } = workspace;
  project.sketchShapes = [...asList(project.sketchShapes), shape];
  commitEdit();
  showHint(hint);
}

/** One press of the tools that draw a line or a wall between two points. */
export function stepStraight(tool: DrawingTool, point: PlanPoint): void {
  // `a` is empty until the first press, so that press only stores a point and a later one finishes
  // the shape.
  const { kind, a } = tool;
  const applied = "Alat je primijenjen. Koristi Poništi za povrat.";
  if (!a) {
    tool.a = point;
    showHint("Odaberi završnu točku na podu.");
  } else if (a.x === point.x && a.z === point.z) {
    // The first point is kept, so the next press can still finish the shape.
    showHint("Odaberi drugu točku za oblik s mjerljivom veličinom.");
  } else if (kind === "wallDraw") {
    // A refusal has already shown its own message, which this hint would overwrite.
    if (editorActions.addElement("projectWall", wallBetween(a, point))) showHint(applied);
  } else {
    switchTool(null);
    addSketch({ kind: "drawLine", a, b: point }, applied);
  }
}

/** "PULL": replaces the closed sketch under the pointer with a panel. */
export async function pullSketch(pointer: ScenePointer): Promise<void> {
  const { currentProject: project, sketchGroup, floorPlane } = workspace;
  const sketches = readSketches(project);
  // Sketches drawn as lines are left out; only solids can be hit here.
  const [solid] = pointer.cast(sketchGroup.children.filter((drawn) => drawn instanceof Mesh));
  const point = pointer.on(floorPlane);
  // The index was written by `renderSketchShapes` in the order of `readSketches`, so both must see
  // the same list. A flat closed sketch has no solid and is looked up by its floor point instead.
  const shape = solid
    ? sketches[solid.object.userData.sketchIndex]
    : point && closedSketchAt(sketches, point);
  if (!shape) throw new Error("PULL treba zatvorenu kružnicu ili pravokutnik.");
  const lengths = await promptMillimetres({
    name: "height",
    label: "Debljina ploče",
    cancelHint: "Podizanje je prekinuto.",
  });
  // Null also when another project was opened during the prompt, so `project` is still the open
  // one below.
  if (!lengths) return;
  const panel = pullPanel(shape, lengths[0], newId());
  // Compared by identity, so a second sketch with equal measures stays.
  project.sketchShapes = asList(project.sketchShapes).filter((other) => other !== shape);
  project.items.push(panel);
  project.selected = panel.id;
  commitEdit();
  showHint(
    `${panel.name} je označena i spremna za pomicanje. Nije u krojnoj listi, troškovniku ni CNC izvozu.`,
  );
}
