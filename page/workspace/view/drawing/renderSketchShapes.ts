/*
 * Rebuilds the scene objects of the project's sketches: closed shapes with a positive height
 * become solids, the rest lines. Each object carries its sketch's index, through which
 * `pullSketch` finds the shape again.
 */
import {
  BufferGeometry,
  ExtrudeGeometry,
  Line,
  LineBasicMaterial,
  Mesh,
  MeshStandardMaterial,
  Shape,
  Vector2,
  Vector3,
} from "three";
import { sketchSolid } from "../../../elements/families/pulledPanel/pulledPanel";
import { workspace } from "../../../shell/view/workspaceState";
import { readSketches, type SketchShape, sketchOutline } from "../../sketches";

const lineMaterial = new LineBasicMaterial({ color: "#246759" });
const solidMaterial = new MeshStandardMaterial(sketchSolid);

export function renderSketchShapes(): void {
  const { sketchGroup, currentProject } = workspace;
  // Geometries are made for each drawing and must be freed; the two materials are shared and stay.
  for (const drawn of sketchGroup.children) (drawn as Line | Mesh).geometry.dispose();
  sketchGroup.clear();
  readSketches(currentProject).forEach((shape, sketchIndex) => {
    const drawn = drawSketch(shape);
    drawn.userData.sketchIndex = sketchIndex;
    sketchGroup.add(drawn);
  });
}

function drawSketch(shape: SketchShape): Line | Mesh {
  const outline = sketchOutline(shape);
  const { kind, height = 0 } = shape;
  if (kind === "drawLine" || !Number.isFinite(height) || height <= 0) {
    const points = outline.map(({ x, z }) => new Vector3(x, 2, z));
    return new Line(new BufferGeometry().setFromPoints(points), lineMaterial);
  }
  // The rotation below takes (x, y, depth) to (x, depth, -y). A plan point with z 300 is therefore
  // entered as -300, and at height 18 it ends at y 18, z 300.
  const plan = new Shape(outline.slice(1).map(({ x, z }) => new Vector2(x, -z)));
  const solid = new ExtrudeGeometry(plan, { depth: height, bevelEnabled: false });
  return new Mesh(solid.rotateX(-Math.PI / 2), solidMaterial);
}
