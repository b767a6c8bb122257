import { newItem } from "../../page/editor/newItem";
import { createProjectRecord } from "../../page/shell/project/createProjectRecord";
import type { ProjectItem, ProjectRecord } from "../../page/shell/project/projectRecord";
import { sampleCabinet } from "../gallery/sampleItems";

const floorUnits = ["D3L", "DOOR", "SINK", "GOLA_D3L", "D2D", "HIGH_PANTRY"];
const wallUnits = ["UPPER_2", "UPPER_1"];
const unitsInKitchen = floorUnits.length + wallUnits.length;
/** Palette kinds, each with its place along the wall. */
const furniture = [
  ["wardrobeLower", 4100],
  ["wardrobeLowerDrawers", 4800],
  ["chipboardTable", 6000],
  ["tableWithPedestal", 7600],
] as const;
const itemsInFlat = unitsInKitchen + furniture.length;

/**
 * A project with so many elements: one worktop and one plinth, all others in flats that stand in lines
 * behind each other. A flat has a kitchen, two wardrobes and two tables, with handles.
 */
export function benchProject(count: number): ProjectRecord {
  let id = 0;
  const room = {
    ...{ name: `Projekt ${count}`, roomLength: 18_000, roomWidth: 26_000, roomHeight: 2600 },
    ...{ corpusMaterial: "", frontMaterial: "" },
  };
  const project = createProjectRecord(room, () => `room-${id++}`);
  project.items.push(
    ...Array.from({ length: count - 2 }, (_, index) => itemAt(index, project)),
    { id: "worktop", type: "worktop", thickness: 38, material: "F206 ST9", autoLayout: true },
    {
      ...{ id: "plinth", type: "plinth", material: "W960 ST7", autoLayout: true },
      ...{ height: 95, depth: 18, width: 0 },
    },
  );
  return project;
}

function itemAt(index: number, project: ProjectRecord): ProjectItem {
  const flat = Math.floor(index / itemsInFlat);
  const place = index % itemsInFlat;
  const item = place < unitsInKitchen ? kitchenUnitAt(place) : furnitureAt(place, project);
  return Object.assign(item, {
    id: `element-${index}`,
    x: item.x! + 9000 * (flat % 2),
    // Kitchens in one line would share a plinth, which can't be split over the gap between them.
    z: item.z! - 1000 * flat,
    handleModel: "reling",
    frontMaterial: flat % 2 === 0 ? "W960 ST7" : "H1145 ST10",
  });
}

function kitchenUnitAt(place: number): ProjectItem {
  const isHung = place >= floorUnits.length;
  const along = isHung ? place - floorUnits.length : place;
  const model = isHung ? wallUnits[along] : floorUnits[along];
  return sampleCabinet(model, { x: 350 + 600 * along, z: isHung ? -225 : -350 });
}

function furnitureAt(place: number, project: ProjectRecord): ProjectItem {
  const [kind, x] = furniture[place - unitsInKitchen];
  const at = { x, z: -450 };
  return newItem(kind, kind, at, at, project);
}
