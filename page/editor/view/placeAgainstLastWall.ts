import { lowerWardrobeModels } from "../../elements/families/wardrobe/wardrobeHeights";
import { buildElementModel } from "../../elements/view/buildModel";
import { closedBoundingBox, worldBoxCorners } from "../../elements/view/closedBounds";
import { elementModelOf, runWaitingRebuild } from "../../elements/view/rebuildScene";
import { orientOnWall, placeAlongWall } from "../../elements/wallPlacement";
import type { ProjectItem } from "../../shell/project/projectRecord";
import { workspace } from "../../shell/view/workspaceState";
import { takesRoom } from "../../workspace/standingBody";

/**
 * Places a new cabinet after the last one along the wall that was chosen last. Other elements, and
 * cabinets while no wall was chosen, stay where they are. Throws when there is no room.
 */
export function placeAgainstLastWall(item: ProjectItem): void {
  const { currentProject, lastWallId } = workspace;
  const wall = currentProject.items.find(({ id }) => id === lastWallId);
  if (item.type !== "cabinet" || wall?.type !== "wall") return;

  const orientation = orientOnWall(item, wall, currentProject);
  item.rotation = orientation.rotation;
  if (orientation.cornerSide) item.cornerSide = orientation.cornerSide;
  const points = cornersOf(buildElementModel(item));
  const hasPanel = (item.dbsSide ?? "none") !== "none";
  const carcass = hasPanel && cornersOf(buildElementModel({ ...item, dbsSide: "none" }));
  if (points.length === 0) throw new Error("Nije moguće odrediti geometriju novog elementa.");

  runWaitingRebuild();
  // A lower wardrobe lengthens the run behind sliding doors, whose side panel then moves to its end.
  const joinsRun = lowerWardrobeModels.includes(item.model ?? "");
  const isObstacle = (other: ProjectItem) =>
    other.type === "slidingDoors" ? !joinsRun : takesRoom(other);
  const obstacles = currentProject.items
    .filter((other) => isObstacle(other) && other.id !== item.id)
    .map((other) => ({
      points: cornersOf(elementModelOf(other.id)),
      isApart: other.type !== "cabinet",
    }))
    .filter((obstacle) => obstacle.points.length > 0);
  const element = { item, orientation, points, carcass: carcass || points, obstacles };
  Object.assign(item, placeAlongWall(element));
  item.placementWallId = wall.id;
}

/** The corners of the closed body, in room coordinates. */
function cornersOf(model: ReturnType<typeof elementModelOf>) {
  const box = model && closedBoundingBox(model);
  return model && box ? worldBoxCorners(model, box) : [];
}
