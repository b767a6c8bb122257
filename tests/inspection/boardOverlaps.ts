/*
 * Finds boards that occupy the same space in a drawing. The tree of nodes is flattened into solids
 * in one common frame, each made of convex prisms, because the separating axis test holds only for
 * convex bodies. Each pair of solids is then measured prism by prism, and the greatest depth is
 * compared with what a groove or plain contact allows.
 */
import { Box3, Euler, MathUtils, Matrix4, ShapeUtils, Vector2, Vector3 } from "three";
import type { DrawingNode, Panel } from "../../page/elements/elementDrawing";
import { type PanelOutline, panelOutline } from "../../page/elements/panelOutline";
import { panelBox } from "../../page/elements/parts/partPlacement";
import { ownPanels } from "../../page/elements/parts/partTagging";

/** Backs and drawer bottoms up to this thickness sit in grooves. */
const maxGroovedThickness = 8;
const grooveDepth = 11;
/** Solid boards only touch; the rest is rounding. */
const touch = 0.51;

/** A convex prism in the element's frame. */
interface Prism {
  corners: Vector3[];
  /**
   * One edge for each direction is enough: those of the far face are parallel to the near ones and
   * would add no new axis.
   */
  edges: Vector3[];
  bounds: Box3;
}

interface Solid {
  name: string;
  thickness: number;
  prisms: Prism[];
}

/** The cut boards of a closed element that run into each other by more than a groove, as sentences. */
export function boardOverlaps(nodes: readonly DrawingNode[]): string[] {
  const solids = solidsOf(nodes, new Matrix4());
  // Taking only the later solids compares each pair once and no board with itself.
  return solids.flatMap((a, index) =>
    solids.slice(index + 1).flatMap((b) => {
      const depth = Math.max(...a.prisms.flatMap((p) => b.prisms.map((q) => penetration(p, q))));
      // One thin board is enough: an 8 mm back may run 11 mm into an 18 mm side, while two 18 mm
      // boards may share only 0.51 mm.
      const isGrooved = Math.min(a.thickness, b.thickness) <= maxGroovedThickness;
      const allowed = isGrooved ? grooveDepth : touch;
      return depth > allowed ? `„${a.name}” runs ${depth.toFixed(1)} mm into „${b.name}”` : [];
    }),
  );
}

function solidsOf(nodes: readonly DrawingNode[], frame: Matrix4): Solid[] {
  return nodes.flatMap((node) => {
    if (node.type !== "group") {
      // Panels without a `line` are left out; for the others it serves as the name in the report.
      return ownPanels(node).flatMap((panel) =>
        panel.line ? solidOf(panel, panel.line, frame) : [],
      );
    }
    const { at, turn = 0, turnZ = 0 } = node;
    const own = new Matrix4()
      .makeRotationFromEuler(new Euler(0, MathUtils.degToRad(turn), MathUtils.degToRad(turnZ)))
      .setPosition(at.x, at.y, at.z);
    // The group's own frame is applied inside its parent's. The clone matters, because `multiply`
    // changes the matrix in place and the siblings still need it.
    return solidsOf(node.children, frame.clone().multiply(own));
  });
}

/**
 * Puts the two outline coordinates and the offset across the board on the axes of its plane. On a
 * side, a = 100, b = 700 and across = 9 become x = 9, y = 700, z = 100.
 */
const inSpace = {
  floor: (a: number, b: number, across: number) => new Vector3(a, across, b),
  front: (a: number, b: number, across: number) => new Vector3(a, b, across),
  side: (a: number, b: number, across: number) => new Vector3(across, b, a),
};

function solidOf(panel: Panel, name: string, frame: Matrix4): Solid {
  const { base, centre } = panelBox(panel);
  const { plane, outline, thickness } = outlineOf(panel);
  const points = outline.map(([a, b]) => new Vector2(a, b));
  const at = ({ x, y }: Vector2, across = 0) => inSpace[plane](x, y, across);
  // An outline may start anywhere, so it is moved by the middle of its bounds to the panel's
  // centre. In an outline of 600 × 720 from (0, 0), the first corner ends 300 and 360 before the
  // centre.
  const middle = new Box3().setFromPoints(points.map((each) => at(each))).getCenter(new Vector3());
  const place = (each: Vector2, across: number) =>
    at(each, across).sub(middle).add(centre).applyMatrix4(frame);
  // A box is already convex and stays whole; other outlines may have notches and are cut into
  // triangles.
  const faces =
    panel.type === "box"
      ? [points]
      : ShapeUtils.triangulateShape(points, []).map((face) => face.map((index) => points[index]));
  const prisms = faces.map((face) => {
    const [near, far] = [-1, 1].map((end) =>
      face.map((each) => place(each, (end * thickness) / 2)),
    );
    // For index 0, `at(-1)` gives the last corner, which closes the ring.
    const sides = near.map((corner, index) => corner.clone().sub(near.at(index - 1)!));
    const corners = [...near, ...far];
    const edges = [...sides, far[0].clone().sub(near[0])];
    return { corners, edges, bounds: new Box3().setFromPoints(corners) };
  });
  return { name, thickness: Math.min(base.w, base.h, base.d), prisms };
}

function outlineOf(panel: Panel): PanelOutline {
  if (panel.type !== "box") return panelOutline(panel);
  const { x, y, z } = panel.size;
  const outline = [
    [0, 0],
    [x, 0],
    [x, y],
    [0, y],
  ] as const;
  // The depth is taken as the thickness whichever way the box lies; the prism is the same. That is
  // why `solidOf` takes the thickness for the groove rule from the smallest side instead.
  return { plane: "front", outline, thickness: z };
}

/** How far one prism must move to clear the other, by the separating axis theorem; 0 when it is clear. */
function penetration(a: Prism, b: Prism): number {
  if (!a.bounds.intersectsBox(b.bounds)) return 0;
  const edges = [...a.edges, ...b.edges];
  let least = Number.POSITIVE_INFINITY;
  // Pairs within one prism give the normals of its faces, pairs across both give the axes between
  // edges; the test needs both kinds.
  for (const [index, first] of edges.entries()) {
    for (const second of edges.slice(index + 1)) {
      const axis = first.clone().cross(second);
      // Parallel edges have no cross product to use as an axis, and normalizing it would be
      // meaningless.
      if (axis.lengthSq() < 1e-6) continue;
      axis.normalize();
      const [onA, onB] = [a, b].map(({ corners }) => corners.map((corner) => corner.dot(axis)));
      // The shorter way out along this axis: spans 0 to 600 and 590 to 700 give min(10, 700) = 10.
      const depth = Math.min(
        Math.max(...onA) - Math.min(...onB),
        Math.max(...onB) - Math.min(...onA),
      );
      // A single axis with a gap, or with mere contact, proves that the prisms are apart.
      if (depth <= 0) return 0;
      least = Math.min(least, depth);
    }
  }
  return least;
}
