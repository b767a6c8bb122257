import { createProjectRecord } from "../../page/shell/project/createProjectRecord";
import type { CabinetItem, ProjectRecord } from "../../page/shell/project/projectRecord";
import { sampleCabinet } from "../gallery/sampleItems";

const floorUnits = ["D3L", "DOOR", "SINK", "GOLA_D3L", "D2D", "HIGH_PANTRY"];
const wallUnits = ["UPPER_2", "UPPER_1"];
const unitsInKitchen = floorUnits.length + wallUnits.length;

/**
 * A project with so many elements: one worktop and one plinth, all others cabinets with handles, in
 * kitchens that stand in lines behind each other.
 */
export function benchProject(count: number): ProjectRecord {
  const cabinets = Array.from({ length: count - 2 }, (_, index) => cabinetAt(index));
  let id = 0;
  const room = {
    ...{ name: `Projekt ${count}`, roomLength: 16_000, roomWidth: 16_000, roomHeight: 2600 },
    ...{ corpusMaterial: "", frontMaterial: "" },
  };
  const project = createProjectRecord(room, () => `room-${id++}`);
  project.items.push(
    ...cabinets,
    { id: "worktop", type: "worktop", thickness: 38, material: "F206 ST9", autoLayout: true },
    {
      ...{ id: "plinth", type: "plinth", material: "W960 ST7", autoLayout: true },
      ...{ height: 95, depth: 18, width: 0 },
    },
  );
  return project;
}

function cabinetAt(index: number): CabinetItem {
  const kitchen = Math.floor(index / unitsInKitchen);
  const place = index % unitsInKitchen;
  const isHung = place >= floorUnits.length;
  const model = isHung ? wallUnits[place - floorUnits.length] : floorUnits[place];
  const along = isHung ? place - floorUnits.length : place;
  return sampleCabinet(model, {
    id: `cabinet-${index}`,
    x: 350 + 600 * along + 4000 * (kitchen % 4),
    z: (isHung ? -225 : -350) - 2000 * Math.floor(kitchen / 4),
    handleModel: "reling",
    frontMaterial: kitchen % 2 === 0 ? "W960 ST7" : "H1145 ST10",
  });
}
