import { BoxGeometry, CylinderGeometry, Group, Mesh, type Object3D, Vector3 } from "three";
import { hasSimpleWardrobeLock, simpleLockPosition } from "../../hardware/simpleLock";
import type { ProjectItem } from "../../shell/project/projectRecord";
import {
  canHaveHandle,
  canHaveLock,
  type FrontSize,
  type HandleFields,
  type HandlePlacement,
  handleColors,
  handleModelSize,
  hasRoomForHandle,
  opensAtPush,
  placeHandle,
  placeLock,
} from "../units/handles";
import {
  adoptMeshes,
  attachWhenLoaded,
  cloneModel,
  fitToBox,
  type LoadedModel,
  meshesOf,
} from "./attachModels";
import { plainMaterial } from "./baseMaterials";
import { createBuildCache } from "./buildResources";
import { cutRecessIntoFront, handleMountDepth } from "./recessedHandles";

interface Front {
  mesh: Mesh;
  /** Under a slope, size and centre are those of the rectangle below the sloped edge. */
  size: FrontSize;
  centre: Vector3;
  /** From the mesh's own middle to `centre`. */
  offsetY: number;
  /** A fixed front: it may be half of a pair, but gets no handle. */
  fixed: boolean;
  partName: string;
  /** It swings; every other front slides out. */
  isDoor: boolean;
  /** The left door of a 90° corner turns its +z face to the room, every other front its -z face. */
  facesBack: boolean;
}

/** Puts the chosen handles and locks on an element's fronts; they move with doors and drawers. */
export function attachFrontHardware(projectItem: ProjectItem, model: Group): void {
  const item = projectItem as HandleFields & ProjectItem;
  const wantsHandles = canHaveHandle(item) && (item.handleModel || "none") !== "none";
  const wantsLocks = canHaveLock(item) && asksForLock(item);
  if (!wantsHandles && !wantsLocks) return;

  const fronts = frontsOf(item, model);
  const doors = fronts.filter(
    ({ centre, size, partName, mesh }) =>
      Math.abs(centre.x) > 20 && size.h > 250 && /vrat|door|front/i.test(partName + mesh.name),
  );
  const isPair = doors.length === 2;
  for (const front of fronts) {
    const isCentralLockFront = /fiksna fronta centralne bravice/i.test(front.partName);
    const carriesHandle =
      wantsHandles && !front.fixed && !isCentralLockFront && !opensAtPush(item, front.isDoor);
    if (carriesHandle) {
      // Both doors of a 90° corner reach from their hinge along their own +x to where they meet.
      const meetsAtPlusX = front.mesh.userData.cncCorner90Door !== undefined;
      const side = meetsAtPlusX ? -1 : isPair ? (front.centre.x < 0 ? -1 : 1) : 0;
      const placement = placeHandle(item, front.size, side);
      if (placement) attachHandle(item, front, placement);
    }
    if (!wantsLocks) continue;
    if (hasSimpleWardrobeLock(item) && isPair) {
      const right = doors[0].centre.x > doors[1].centre.x ? doors[0] : doors[1];
      const point = simpleLockPosition(front.size.w, front.size.h, item.vtLockReference);
      if (front === right && point) attachLock(front, point).userData.vtPairedDoorLock = true;
      continue;
    }
    const central = item.pedestalLock === "central";
    const onlyTop = item.pedestalLock === "top" || item.drawerDoorLock === "drawer";
    const takesLock = central ? isCentralLockFront : !onlyTop || front === fronts.at(-1);
    const floorY = -front.centre.y;
    const point = takesLock && placeLock(item, front.size, floorY, central);
    if (point) attachLock(front, point);
  }
}

const asksForLock = ({ pedestalLock, drawerDoorLock, vtSimpleLock }: HandleFields) =>
  (pedestalLock || "none") !== "none" ||
  (drawerDoorLock || "none") !== "none" ||
  vtSimpleLock === "yes";

/**
 * The fronts that face the user, lowest first. A front is recognised by its record, not by its decor.
 */
function frontsOf(item: HandleFields & ProjectItem, model: Group): Front[] {
  // A table's fronts are set back by its overhang.
  const frontLine = item.type === "cabinet" ? -item.depth / 2 + 34 : Number.POSITIVE_INFINITY;
  model.updateMatrixWorld(true);
  const fronts: Front[] = [];
  for (const mesh of meshesOf(model)) {
    const { frontRole, partName, cncCorner90Door, cncDiagonalDoor, slopeDrop = 0 } = mesh.userData;
    if (!frontRole) continue;
    mesh.geometry.computeBoundingBox();
    const { x: w, y: h, z: t } = mesh.geometry.boundingBox!.getSize(new Vector3());
    const centre = model.worldToLocal(mesh.getWorldPosition(new Vector3()));
    if (!hasRoomForHandle({ w, h }) || t >= 32) continue;
    const isCornerDoor = cncCorner90Door || cncDiagonalDoor;
    if (!isCornerDoor && centre.z >= frontLine) continue;
    fronts.push({
      mesh,
      size: { w, h: h - slopeDrop, t },
      centre: centre.setY(centre.y - slopeDrop / 2),
      offsetY: -slopeDrop / 2,
      fixed: frontRole === "fixedFront",
      facesBack: cncCorner90Door === "left",
      isDoor: model.userData.doorPivots.includes(mesh.parent),
      partName: `${mesh.userData.fxPartName ?? ""} ${partName ?? ""}`,
    });
  }
  return fronts.sort((a, b) => a.centre.y - b.centre.y);
}

function mountGroup(
  { mesh, size, offsetY, facesBack }: Front,
  x: number,
  y: number,
  inFront: number,
): Group {
  const group = new Group();
  group.userData = { vtVisualHardware: true, excludeWireframe: true };
  group.position.set(x, y + offsetY, (facesBack ? 1 : -1) * (size.t / 2 + inFront));
  if (facesBack) group.rotation.y = Math.PI;
  mesh.add(group);
  return group;
}

/** Handles hang this far before the front's face; their models' mounting face lies on it. */
const mountOffset = 9;

function attachHandle(item: HandleFields, front: Front, placement: HandlePlacement): void {
  const { model, x, y, spacing, vertical, footprint } = placement;
  const color = handleColors[item.handleColor ?? "chrome"] ?? handleColors.chrome;
  const group = mountGroup(front, x, y, mountOffset);
  group.userData.vtHandleFinishColor = color;
  const material = plainMaterial(color, { metalness: 0.68, roughness: 0.28 });
  attachWhenLoaded(group, `/models/handles/${model.id}.glb`, (loaded) => {
    const clone =
      model.id === "gumb"
        ? fitToBox(loaded, { ...footprint, z: 10 }, { x: 0, y: 0, z: 0 })
        : model.id === "reling"
          ? stretchedRail(loaded, spacing)
          : scaledHandle(loaded, placement);
    if (!clone) return;
    if (model.id !== "gumb") {
      clone.rotation.z = vertical ? Math.PI / 2 : 0;
      clone.position.z = mountOffset;
    }
    if (model.recessed) {
      clone.position.z += handleMountDepth(loaded);
      const { width, height = loaded.size.y } = handleModelSize(placement);
      cutRecessIntoFront(front.mesh, loaded, { x, y: y + front.offsetY, width, height, vertical });
    }
    adoptMeshes(group, clone, { material });
  });
}

function scaledHandle(loaded: LoadedModel, placement: HandlePlacement): Object3D {
  const clone = cloneModel(loaded.scene);
  const { width, height } = handleModelSize(placement);
  clone.scale.x *= width / loaded.size.x;
  if (height !== undefined) clone.scale.y *= height / loaded.size.y;
  return clone;
}

const railGeometries = createBuildCache<Mesh["geometry"]>();

/** The rail is drawn for 96 mm: its posts move apart to the holes, the grip between them stretches. */
function stretchedRail({ scene, box }: LoadedModel, spacing: number): Object3D {
  const clone = cloneModel(scene);
  const middle = (box.min.x + box.max.x) / 2;
  for (const mesh of meshesOf(clone)) {
    const original = mesh.geometry;
    mesh.geometry = railGeometries(`${original.uuid}|${spacing}`, () => {
      const geometry = original.clone();
      const { position } = geometry.attributes;
      for (let vertex = 0; vertex < position.count; vertex++) {
        const from = position.getX(vertex) - middle;
        position.setX(vertex, middle + stretchRail(from, spacing));
      }
      geometry.computeBoundingBox();
      geometry.computeBoundingSphere();
      return geometry;
    });
  }
  return clone;
}

/** `from`: distance from the rail's middle in the 96 mm model. */
function stretchRail(from: number, spacing: number): number {
  if (Math.abs(from) > 42) return from + (Math.sign(from) * (spacing - 96)) / 2;
  return (from * (spacing - 12)) / 84;
}

const lockDisc = new CylinderGeometry(9, 9, 2, 24).rotateX(Math.PI / 2);
const keySlot = new BoxGeometry(2, 8, 0.6);

function attachLock(front: Front, { x, y }: { x: number; y: number }): Group {
  const group = mountGroup(front, x, y, 1);
  const disc = new Mesh(lockDisc, plainMaterial("#e1e5e8", { metalness: 0.52, roughness: 0.3 }));
  const slot = new Mesh(keySlot, plainMaterial("#343638"));
  // The slot lies on the disc's face, or it would be hidden inside the metal.
  slot.position.z = -1.28;
  for (const mesh of [disc, slot]) {
    mesh.castShadow = true;
    mesh.userData.excludeWireframe = true;
  }
  group.add(disc, slot);
  return group;
}
