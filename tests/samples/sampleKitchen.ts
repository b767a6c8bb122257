import { createProjectRecord } from "../../page/shell/project/createProjectRecord";
import type {
  CabinetItem,
  ProjectItem,
  ProjectRecord,
} from "../../page/shell/project/projectRecord";
import { sampleCabinet } from "../../scripts/gallery/sampleItems";

/** A room with these items and nothing else; walls are "wall-1" (along x) and "wall-2" (along -z). */
export function sampleRoom(items: ProjectItem[]): ProjectRecord {
  let id = 0;
  const room = {
    ...{ name: "Kuhinja", roomLength: 4000, roomWidth: 3000, roomHeight: 2600 },
    ...{ corpusMaterial: "", frontMaterial: "" },
  };
  const project = createProjectRecord(room, () => `wall-${id++ || "room"}`);
  project.items.forEach((wall, index) => {
    wall.id = `wall-${index + 1}`;
  });
  project.items.push(...items);
  return project;
}

/** A base unit with its back 20 mm off the wall along x. */
export const unitAt = (id: string, x: number, more: Partial<CabinetItem> = {}): CabinetItem =>
  sampleCabinet("DOOR", { id, name: id, x, z: -350, handleModel: "reling", ...more });
