/*
 * Walks a drawing's tree of nodes and builds the matching three.js objects under one model group.
 * Each node first places its own panels through the shared slots and then adds what its type calls
 * for; groups recurse with their turn added up. Along the way, moving groups are gathered in lists
 * on the model's user data, where the code that shuts and opens fronts finds them. Part tags are
 * gathered too, but reach the objects only after the whole walk.
 */
import {
  type BufferGeometry,
  CylinderGeometry,
  Group,
  LatheGeometry,
  MathUtils,
  Mesh,
  type MeshStandardMaterial,
  type Object3D,
  PointLight,
  SphereGeometry,
  Vector2,
} from "three";
import type { ProjectItem } from "../../shell/project/projectRecord";
import type {
  DrawingGroup,
  DrawingNode,
  ElementDrawing,
  LedStrip,
  Panel,
  RoundBody,
} from "../elementDrawing";
import type { Point3 } from "../geometry";
import { nameCornerParts } from "../parts/partNames";
import {
  isFxAssemblyItem,
  ownPanels,
  type PartSlots,
  type PlacedPart,
  reservedSlots,
} from "../parts/partTagging";
import type { PartTag } from "../parts/partTags";
import { shownMaterial } from "../shownMaterial";
import { attachAxisProDrawer, attachLedModel, attachMetaboxModels } from "./attachDrawers";
import { attachEmbeddedModel } from "./attachEmbeddedModel";
import { attachBlumModel, attachGlbModel } from "./attachModels";
import { baseMaterials, panelMaterial, plainMaterial } from "./baseMaterials";
import { createBuildCache } from "./buildResources";
import { markedLine } from "./markedLine";
import {
  bodyGeometry,
  boxEdges,
  boxGeometry,
  cutBoxGeometry,
  edgesOf,
  outlinedGeometry,
  outlineOf,
} from "./panelGeometry";

/** Fills an element's model from its drawing, in the drawing's order. Its first `ledLights` strips give light. */
export function renderDrawing(
  model: Group,
  item: ProjectItem,
  drawing: ElementDrawing,
  { slots, ledLights }: { slots: PartSlots; ledLights: number },
): void {
  let freeLights = ledLights;
  const doorPivots: Group[] = [];
  const drawerGroups: Group[] = [];
  const slidingGroups: Group[] = [];
  const hiddenParts: PartTag[] = [];
  const tags: PartTag[] = [];
  const taggedMeshes: [Object3D, PartTag][] = [];
  // The model holds these very arrays while they are still empty, so later code must push into
  // them and not replace them.
  Object.assign(model.userData, { doorPivots, drawerGroups, slidingGroups, hiddenParts });
  if (drawing.extraFloor) model.userData.extraFloor = drawing.extraFloor;
  if (drawing.cabinetSideAlignmentPoints) {
    model.userData.cabinetSideAlignmentPoints = drawing.cabinetSideAlignmentPoints;
  }

  // Returns a body even for a hidden panel, so the list of a node's panels keeps its length and
  // order for the code that attaches models to them.
  const drawPanel = (parent: Object3D, panel: Panel, turn: number) => {
    const placed = slots.place(panel, turn);
    if (placed.tag) tags.push(placed.tag);
    const body = placed.edit.hidden ? hiddenPart(placed) : panelMesh(panel, placed);
    if (placed.tag) taggedMeshes.push([body, placed.tag]);
    // A hidden part normally leaves only its tag behind. In an Fx assembly item its empty group
    // joins the scene as well.
    if (!placed.edit.hidden || isFxAssemblyItem(item)) parent.add(body);
    else if (placed.tag) hiddenParts.push(placed.tag);
    return body;
  };

  const addGroup = (parent: Object3D, node: DrawingGroup) => {
    const { movement } = node;
    if (movement?.kind === "drawer" && movement.drawerIndex !== undefined) {
      // Nodes with the same drawer index share one group, so they move together. The later node's
      // own position and turn are not used, and the group is not listed twice. A drawer without an
      // index gets a group of its own.
      const begun = drawerGroups.find((g) => g.userData.drawerIndex === movement.drawerIndex);
      if (begun) return begun;
    }
    const group = movingGroup(node);
    if (movement?.kind === "door") doorPivots.push(group);
    if (movement?.kind === "drawer") drawerGroups.push(group);
    if (movement?.kind === "sliding") slidingGroups.push(group);
    parent.add(group);
    return group;
  };

  const draw = (parent: Object3D, node: DrawingNode, turn = 0) => {
    // Must come before the panels are placed, since both calls work on the same slots.
    slots.skip(reservedSlots(node));
    const panels = ownPanels(node).map((panel) => drawPanel(parent, panel, turn));
    switch (node.type) {
      case "group": {
        const group = addGroup(parent, node);
        // The summed turn only tells the slots how a panel stands: a group turned by 90 inside
        // another turned by 90 places its panels with 180. The visible rotation comes from the
        // nested groups themselves.
        for (const child of node.children) draw(group, child, turn + (node.turn ?? 0));
        break;
      }
      case "model":
        attachGlbModel(parent, node);
        break;
      case "embeddedModel": {
        const frame = new Group();
        frame.position.copy(node.centre);
        turnBy(frame, node.turn);
        parent.add(frame);
        attachEmbeddedModel(frame, node);
        break;
      }
      case "blum":
        attachBlumModel(parent, node);
        break;
      case "axisPro":
        attachAxisProDrawer(parent, node);
        break;
      case "metabox":
        attachMetaboxModels(parent, node, panels);
        break;
      case "led":
        attachLedModel(parent, node);
        // With two lights allowed, the third strip still gets its model but no light. The count
        // may run below zero without effect.
        if (freeLights-- > 0) addLedLight(parent, node);
        break;
      case "line":
        parent.add(markedLine(node));
        break;
      case "round":
        parent.add(roundBody(node));
        break;
    }
  };
  for (const node of drawing.nodes) draw(model, node);

  // Tags are complete only now: corner units name their parts in slot order.
  nameCornerParts(item, tags);
  // The tags are the same objects that were handed over for naming, so the names are copied along.
  for (const [body, tag] of taggedMeshes) Object.assign(body.userData, tag);
}

function panelMesh(panel: Panel, { size, centre, edit }: PlacedPart): Mesh {
  const material =
    panel.type === "golaProfile"
      ? plainMaterial("#b59a63", { metalness: 0.82, roughness: 0.24 })
      : panelMaterial(shownMaterial(panel));
  const { geometry, edges } = panelGeometry(panel, size, edit, material);
  const mesh = new Mesh(geometry, material);
  mesh.position.set(centre.x, centre.y, centre.z);
  // Other panel types don't use a turn of their own here.
  if (panel.type === "box" && panel.turn) turnBy(mesh, panel.turn);
  mesh.castShadow = true;
  mesh.receiveShadow = true;
  const { role, technicalRole, cncStructuralRole, cncCorner90Door, cncDiagonalDoor } = panel;
  const { cabinetSideAlignment, worktopCutPart, wardrobeDrawerIndex, slopeDrop } = panel;
  const marks = {
    frontRole: role,
    technicalRole,
    cncStructuralRole,
    cncCorner90Door,
    cncDiagonalDoor,
    cabinetSideAlignment,
    worktopCutPart,
    wardrobeDrawerIndex,
    slopeDrop,
  };
  for (const [name, mark] of Object.entries(marks)) {
    // Absent marks leave no key behind, while 0 and false are kept as real values.
    if (mark !== undefined) mesh.userData[name] = mark;
  }
  // Glass is recognised by identity with the shared base material. Corner panels get an outline
  // even in glass.
  if (material !== baseMaterials.glass || panel.type === "corner") {
    const outline = outlineOf(edges ?? edgesOf(geometry));
    // Plain boxes share one edge geometry, which is stretched to the panel: 600 by 720 by 18
    // becomes the scale. Other edges already have their real size and must not be scaled.
    if (edges === boxEdges) outline.scale.set(size.w, size.h, size.d);
    mesh.add(outline);
  }
  return mesh;
}

/** Without `edges`, the outline is found from the geometry's creases. */
function panelGeometry(
  panel: Panel,
  size: PlacedPart["size"],
  edit: PlacedPart["edit"],
  material: MeshStandardMaterial,
): { geometry: BufferGeometry; edges?: BufferGeometry } {
  if (panel.type !== "box") return { geometry: outlinedGeometry(panel, size, material) };
  if (panel.body) return bodyGeometry(panel.body, material);
  // A cut box comes without ready edges, so that its outline is traced from the new shape. When
  // nothing is cut, the plain box is used.
  const cut = cutBoxGeometry(size, edit.fxHoles, material);
  return cut ? { geometry: cut } : { geometry: boxGeometry(size, material), edges: boxEdges };
}

function turnBy(object: Object3D, { x, y, z }: Point3): void {
  object.rotation.set(MathUtils.degToRad(x), MathUtils.degToRad(y), MathUtils.degToRad(z));
}

/**
 * An empty group draws nothing but still marks the part's centre and can carry its tag.
 */
const hiddenPart = ({ centre }: PlacedPart): Group => {
  const group = new Group();
  group.position.set(centre.x, centre.y, centre.z);
  return group;
};

function movingGroup({ at, turn = 0, turnZ = 0, movement }: DrawingGroup): Group {
  const group = new Group();
  group.position.set(at.x, at.y, at.z);
  group.rotation.set(0, MathUtils.degToRad(turn), MathUtils.degToRad(turnZ));
  switch (movement?.kind) {
    case "door":
      // These angles are in radians, unlike the group's turn, which is in degrees. They are only
      // stored here; the group keeps the rotation set above.
      Object.assign(group.userData, {
        closedAngle: movement.closedAngleRad ?? 0,
        openAngle: movement.openAngleRad,
        openAxis: movement.openAxis ?? "y",
      });
      break;
    case "drawer":
      if (movement.drawerIndex !== undefined) group.userData.drawerIndex = movement.drawerIndex;
      break;
    case "sliding":
      Object.assign(group.userData, { closedX: movement.closedX, openX: movement.openX });
      break;
  }
  return group;
}

const roundGeometries = createBuildCache<BufferGeometry>();

function roundBody({
  centre,
  radius,
  profile,
  length,
  axis = "y",
  material,
  technicalRole,
}: RoundBody): Mesh {
  // The key must name everything that shapes the geometry, or two different bodies would share
  // one. A profile is written out as its numbers, so equal profiles match. The material is left
  // out, as it belongs to the mesh.
  const geometry = roundGeometries(`${radius}|${profile}|${length}|${axis}`, () => {
    // With neither profile nor length the body is a sphere. A profile wins over a length.
    if (!profile && length === undefined) return new SphereGeometry(radius, 32, 20);
    const body = profile
      ? new LatheGeometry(
          profile.map(([distance, place]) => new Vector2(distance, place)),
          48,
        )
      : new CylinderGeometry(radius, radius, length, 40);
    // Both shapes are built around y. This turn takes +y to -x, the next one takes +y to +z. It
    // has to happen inside the cached step, or a shared geometry would be turned again at each
    // use.
    if (axis === "x") body.rotateZ(Math.PI / 2);
    if (axis === "z") body.rotateX(Math.PI / 2);
    return body;
  });
  const mesh = new Mesh(geometry, panelMaterial(material));
  mesh.position.set(centre.x, centre.y, centre.z);
  mesh.castShadow = true;
  mesh.receiveShadow = true;
  // The geometry is turned, not the mesh, so its axis can't be read from the matrix.
  mesh.userData.roundAxis = axis;
  if (technicalRole) mesh.userData.technicalRole = technicalRole;
  return mesh;
}

function addLedLight(parent: Object3D, { side, width, height, depth, baseY }: LedStrip): void {
  // The light's reach follows the larger side: 600 wide and 560 deep gives 1020.
  const light = new PointLight("#ffe6a3", 38, 1.7 * Math.max(width, depth), 1.35);
  // For a width of 600, side -1 puts the light at x -265, halfway up the strip.
  light.position.set(side * (width / 2 - 35), baseY + height / 2, 0);
  parent.add(light);
}
