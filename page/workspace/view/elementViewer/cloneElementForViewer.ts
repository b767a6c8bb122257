import { Box3, Group, LineBasicMaterial, LineSegments, Mesh, type Object3D } from "three";
import { meshBoxCorners } from "../itemPoints";

const outlineMaterial = new LineBasicMaterial({ color: "#303735", toneMapped: false });

const helperMarks = [
  "interactionSurface",
  "excludeAnchors",
  "cncDebugMarkers",
  "cncDebugMarker",
  "cncDoorMarker",
];

const isHelper = ({ userData }: Object3D) =>
  !userData.ledAccessory && helperMarks.some((mark) => userData[mark]);

/**
 * A copy of an element's model without its helpers. Geometries and materials stay shared with the room,
 * so the copy owns nothing. `Object3D.clone` won't do: it serialises `userData`, which holds groups.
 */
export function cloneElementForViewer(source: Object3D, partKeys: ReadonlySet<string>): Object3D {
  const copy = copyBody(source);
  copy.position.copy(source.position);
  copy.quaternion.copy(source.quaternion);
  copy.scale.copy(source.scale);
  copy.visible = source.visible;
  copy.renderOrder = source.renderOrder;
  const { partKey } = source.userData;
  copy.userData = { partKey, fxPickable: copy instanceof Mesh && partKeys.has(partKey) };
  for (const child of source.children) {
    if (!isHelper(child)) copy.add(cloneElementForViewer(child, partKeys));
  }
  return copy;
}

function copyBody(source: Object3D): Object3D {
  if (source instanceof LineSegments) return new LineSegments(source.geometry, outlineMaterial);
  if (!(source instanceof Mesh)) return new Group();
  // Under "Žičani prikaz" the mesh in the room has an invisible material.
  return new Mesh(source.geometry, source.userData.ombrelSolidMaterial ?? source.material);
}

export function visibleMeshBounds(root: Object3D): Box3 {
  const bounds = new Box3();
  root.traverseVisible((object) => {
    if (!(object instanceof Mesh)) return;
    for (const corner of meshBoxCorners(object)) bounds.expandByPoint(corner);
  });
  return bounds;
}
