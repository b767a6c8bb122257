import { isParallel } from "../../elements/families/sliding/findWardrobeRun";
import { lowerWardrobeModels } from "../../elements/families/wardrobe/wardrobeHeights";
import { type Point3, planAxes, planDelta, planDot, point } from "../../elements/geometry";
import { rangeAt } from "../../elements/ranges";
import { buildElementModel } from "../../elements/view/buildModel";
import { closedBoundingBox, worldBoxCorners } from "../../elements/view/closedBounds";
import { elementModelOf, runWaitingRebuild } from "../../elements/view/rebuildScene";
import {
  freePlaceAlongWall,
  type NewElement,
  orientOnWall,
  placeAlongWall,
} from "../../elements/wallPlacement";
import type { CabinetItem, ProjectItem } from "../../shell/project/projectRecord";
import { workspace } from "../../shell/view/workspaceState";
import { isCabinet, itemVerticalRange } from "../../workspace/itemFootprint";
import { isTopUnit, stackOnWardrobe } from "../../workspace/stackOnWardrobe";
import { takesRoom } from "../../workspace/standingBody";

/**
 * Places a new cabinet after the last one along the wall that was chosen last; where that is full, a top
 * unit goes onto a wardrobe. Other elements, and cabinets while no wall was chosen, stay where they are.
 * Throws when there is no room.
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
  // A lower wardrobe lengthens the run behind sliding doors, whose side panel then moves to its end. It
  // stays clear of those along another wall.
  const joinsRun = (doors: ProjectItem) =>
    lowerWardrobeModels.includes(item.model ?? "") && isParallel(doors, item);
  const isObstacle = (other: ProjectItem) =>
    other.type === "slidingDoors" ? !joinsRun(other) : takesRoom(other);
  const obstacles = currentProject.items
    .filter((other) => isObstacle(other) && other.id !== item.id)
    .map((other) => ({
      points: cornersOf(elementModelOf(other.id)),
      isApart: other.type !== "cabinet",
    }))
    .filter((obstacle) => obstacle.points.length > 0);
  const element = { item, orientation, points, carcass: carcass || points, obstacles };
  const onWardrobe = () => (isTopUnit(item) ? placeOnWardrobe(item, element) : null);
  Object.assign(item, placeAlongWall(element, onWardrobe));
  item.placementWallId = wall.id;
}

/** On the first wardrobe along the wall that has room above it. */
function placeOnWardrobe(item: CabinetItem, element: NewElement): Point3 | null {
  const { items } = workspace.currentProject;
  const { orientation, points } = element;
  const { origin, t } = orientation.frame;
  const { x: left } = planAxes(orientation.rotation);
  const alongWall = (wardrobe: CabinetItem) =>
    rangeAt(planDot(planDelta(wardrobe, origin), t), wardrobe.width);
  const wardrobes = items
    .filter(isCabinet)
    .filter(({ model = "" }) => lowerWardrobeModels.includes(model))
    // One in the corner may belong to the next wall. A few degrees don't matter.
    .filter(({ rotation = 0 }) => planDot(planAxes(rotation).x, left) > 0.96)
    .sort((a, b) => alongWall(a).min - alongWall(b).min);
  for (const wardrobe of wardrobes) {
    const { min: start, max: end } = alongWall(wardrobe);
    const [, y] = itemVerticalRange(wardrobe);
    const rise = y - (item.y ?? 0);
    const place = freePlaceAlongWall({
      ...element,
      item: { ...item, y },
      orientation: { ...orientation, frame: { ...orientation.frame, start, end } },
      points: points.map((corner) => ({ ...corner, y: corner.y + rise })),
    });
    const top = { ...item, ...place };
    // A wardrobe that stands elsewhere in the room can't carry it there.
    if (place && stackOnWardrobe(top, items)) {
      // It was turned to the wall, and the wardrobe may be slightly askew.
      item.rotation = top.rotation;
      return point(top.x, y, top.z);
    }
  }
  return null;
}

/** The corners of the closed body, in room coordinates. */
function cornersOf(model: ReturnType<typeof elementModelOf>) {
  const box = model && closedBoundingBox(model);
  return model && box ? worldBoxCorners(model, box) : [];
}
