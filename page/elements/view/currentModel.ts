import type { Euler, Group, Vector3 } from "three";
import { cloneRecord } from "../../shell/cloneRecord";
import { isSameRecord } from "../../shell/isSameRecord";
import type { ProjectItem } from "../../shell/project/projectRecord";
import { modelRevision } from "../../shell/view/scene/modelRevision";
import type { ElementContext } from "../elementFamily";
import { countLedStrips, type ModelPlan, planModel } from "../planModel";
import { buildModel } from "./buildModel";
import { isIncomplete } from "./whenLoaded";

/** A model and what it was built from. Records change in place, so these are copies. */
export interface BuiltModel {
  model: Group;
  item: ProjectItem;
  /** Null when the item alone decides it. */
  plan: ModelPlan | null;
  ledStrips: number;
  /** How many of the strips light the room. */
  ledLights: number;
  position: Vector3;
  rotation: Euler;
}

/** The item's `previous` model if building it again would give the same, else a new one. */
export function currentModel(
  item: ProjectItem,
  context: ElementContext,
  { previous, freeLights }: { previous?: BuiltModel; freeLights: number },
): BuiltModel {
  const canKeep = (built: BuiltModel) =>
    !isIncomplete(built.model) &&
    built.ledLights === Math.min(built.ledStrips, freeLights) &&
    isSameRecord(built.item, item);
  if (previous?.plan === null && canKeep(previous)) return restoreTransform(previous);

  const plan = planModel(item, context);
  if (previous && canKeep(previous) && isSameRecord(previous.plan, plan))
    return restoreTransform(previous);

  const ledStrips = countLedStrips(plan.drawing.nodes);
  const ledLights = Math.min(ledStrips, freeLights);
  const model = buildModel(item, plan, ledLights);
  return {
    model,
    item: cloneRecord(item),
    plan: plan.readsSurroundings ? cloneRecord(plan) : null,
    ledStrips,
    ledLights,
    position: model.position.clone(),
    rotation: model.rotation.clone(),
  };
}

/** A drag leaves the model where it was released, also when snapping returns the item to its old place. */
function restoreTransform(built: BuiltModel): BuiltModel {
  const { model, position, rotation } = built;
  if (model.position.equals(position) && model.rotation.equals(rotation)) return built;
  model.position.copy(position);
  model.rotation.copy(rotation);
  // Invalidates the bounds and the footprint cached during the drag, without waiting for the next
  // frame.
  modelRevision(model);
  return built;
}
