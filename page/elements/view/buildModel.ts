/*
 * Builds the three.js group of one project item from its plan. `addBody` places the group and
 * draws into it, and the later steps add to, turn or mirror what is there, so their order matters.
 * `buildModel` registers the model as holder of the cached GPU objects it uses, while
 * `buildElementModel` makes the body alone and registers no holder.
 */
import { Box3, Group, MathUtils, Vector3 } from "three";
import type { ProjectItem } from "../../shell/project/projectRecord";
import { elementPartSlots } from "../parts/partTagging";
import { type ModelPlan, planModel } from "../planModel";
import { addLedProfileMeshes } from "./addLedProfileMeshes";
import { attachFrontHardware } from "./attachFrontHardware";
import { holdResources, releaseResources } from "./buildResources";
import { elementContext } from "./elementContext";
import { addFrontInteractionSurface, markPickableMeshes } from "./pickable";
import { renderDrawing } from "./renderDrawing";

/** An element's whole model. It holds its GPU objects until `releaseResources(model)`. */
export function buildModel(item: ProjectItem, plan: ModelPlan, ledLights: number): Group {
  const model = new Group();
  try {
    holdResources(model, () => {
      addBody(model, item, plan, ledLights);
      addFrontInteractionSurface(item, model);
      markPickableMeshes(model, item.id);
      attachFrontHardware(item, model);
      // Tilting comes before mirroring, because `flip` compares bounds that depend on the final
      // rotation.
      tilt(item, model);
      flip(item, model);
      addLedProfileMeshes(item, model);
    });
    return model;
  } catch (error) {
    // The caller never receives a model that failed, so what it took up to then must be given back
    // here.
    releaseResources(model);
    throw error;
  }
}

/** The body of an item that is not in the project yet, at its future position in the room. */
export function buildElementModel(item: ProjectItem): Group {
  const model = new Group();
  addBody(model, item, planModel(item, elementContext()), 0);
  return model;
}

function addBody(
  model: Group,
  item: ProjectItem,
  { drawing, lines }: ModelPlan,
  ledLights: number,
) {
  model.userData.itemId = item.id;
  if (!drawing.inRoom) {
    model.position.set(item.x ?? 0, (item.y ?? 0) + (drawing.lift ?? 0), item.z ?? 0);
    model.rotation.y = MathUtils.degToRad(item.rotation ?? 0);
  }
  renderDrawing(model, item, drawing, { slots: elementPartSlots(item, lines), ledLights });
}

/**
 * Sets all three angles anew, replacing the turn from `addBody`; that is why `rotation` is read
 * again. An item without a tilt keeps its rotation as it is.
 */
function tilt({ rotationX = 0, rotation = 0, rotationZ = 0 }: ProjectItem, model: Group): void {
  if (rotationX === 0 && rotationZ === 0) return;
  const [x, y, z] = [rotationX, rotation, rotationZ].map(MathUtils.degToRad);
  model.rotation.set(x, y, z, "XYZ");
}

/** Mirrors an element in place. */
function flip(item: ProjectItem, model: Group): void {
  const { flipX, flipY, flipZ } = item;
  if (!flipX && !flipY && !flipZ) return;
  const before = new Box3().setFromObject(model);
  model.scale.set(flipX ? -1 : 1, flipY ? -1 : 1, flipZ ? -1 : 1);
  if (before.isEmpty()) {
    // Its models are still loading; a mirrored one would hang below the floor.
    const thickness = "thickness" in item ? Number(item.thickness) : 0;
    // Scaling by -1 turns a body from 0 to 720 into one from -720 to 0, so it is raised by its
    // height, or by its thickness if it has no height.
    if (flipY) model.position.y += item.height || thickness || 0;
    return;
  }
  const after = new Box3().setFromObject(model);
  // Mirroring happens about the model's origin, so the body may jump: one from x 0 to 600 lands at
  // -600 to 0. Adding the old centre and subtracting the new one, 300 + 300, brings it back.
  model.position.add(before.getCenter(new Vector3())).sub(after.getCenter(new Vector3()));
}
