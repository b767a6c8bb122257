import { GLTFLoader } from "three/addons/loaders/GLTFLoader.js";
import { expect, test, vi } from "vitest";
import { boardOverlaps } from "../../../tests/inspection/boardOverlaps";
import { pick } from "../../../tests/samples/randomSettings";
import { sampleRoom } from "../../../tests/samples/sampleKitchen";
import type { DrawingNode } from "../../elements/elementDrawing";
import { familyOf } from "../../elements/families";
import { point } from "../../elements/geometry";
import { seededRandom } from "../../production/solver/seededRandom";
import type { ProjectItem, WallItem } from "../../shell/project/projectRecord";
import { workspace } from "../../shell/view/workspaceState";
import { changeElement } from "../changeElement";
import { elementForm } from "../elementForm";
import { newItem } from "../newItem";
import { projectKind } from "../projectKind";

vi.stubGlobal("document", {
  getElementById: () => null,
  createElementNS: () => ({ addEventListener() {}, removeEventListener() {} }),
});
vi.spyOn(GLTFLoader.prototype, "loadAsync").mockReturnValue(new Promise(() => {}));
const { placeAgainstLastWall } = await import("./placeAgainstLastWall");
const { elementContext } = await import("../../elements/view/elementContext");
const { rebuildScene } = await import("../../elements/view/rebuildScene");

const bases = ["cabinet3", "doorcab", "sinkCab", "dishwasher"];
const golaBases = ["golaCabinet3", "golaDoor2", "golaSink", "golaDishwasher"];
const tallUnits = ["highFridge", "highPantry", "highOven"];
const golaTallUnits = ["golaHighFridge", "golaHighPantry", "golaHighOven"];
const bathroom = ["bathroomBase", "bathroomBase", "geberitCabinet"];
const wardrobes = ["wardrobeLower", "wardrobeLowerDrawers"];
const kitchenRuns = ["worktop38", "kitchenPlinth", "doubleBottom"];

interface Style {
  corners?: readonly string[];
  units: readonly string[];
  wallUnits?: readonly string[];
  /** What is added to the finished rows. */
  last: readonly string[];
}

/** Kinds of the palette. */
const styles: Readonly<Record<string, Style>> = {
  kitchens: {
    corners: ["lowerCorner", "lowerCornerSink", "lowerCorner90", "lowerCornerDiagonal"],
    units: [...bases, ...tallUnits],
    wallUnits: ["upper1", "upper2", "upperFlap"],
    last: kitchenRuns,
  },
  "kitchens without handles": {
    corners: ["golaLowerCorner", "golaLowerCorner90"],
    units: [...golaBases, ...golaTallUnits],
    wallUnits: ["golaUpper1", "golaUpperFlap"],
    last: kitchenRuns,
  },
  bathrooms: { units: bathroom, last: ["worktop38"] },
  bedrooms: { units: wardrobes, last: ["slidingDoors"] },
  "studio flats": {
    units: [...bases, ...tallUnits, ...bathroom, ...wardrobes, "drawerChest"],
    last: ["slidingDoors", "worktop38", "kitchenPlinth"],
  },
};

const changedFields = /^e(Width|Height|DbsSide|GolaLeft|GolaRight)$/;

/** Furnishes a new room as a user would, wall by wall. Returns the steps for a failure's message. */
function furnishRoom({ corners = [], units, wallUnits = [], last }: Style, seed: number): string[] {
  const random = seededRandom(seed);
  const upTo = (count: number) => Array.from({ length: Math.floor(random() * (count + 1)) });
  const thirdWall: WallItem = {
    ...{ id: "wall-3", type: "wall", x: 4100, z: -1550, rotation: 90 },
    ...{ width: 3000, height: 2600, depth: 100 },
  };
  const project = sampleRoom([thirdWall]);
  workspace.currentProject = project;
  const steps: string[] = [];
  /** A plain Error is a refusal, such as for want of room. It changes nothing. */
  const attempt = (step: string, action: () => void) => {
    try {
      action();
      steps.push(step);
    } catch (error) {
      if ((error as Error).constructor !== Error) throw error;
    }
    rebuildScene();
  };
  const apply = (kind: string) =>
    attempt(kind, () => void projectKind(kind)!.apply(project, () => kind));
  const change = (item: ProjectItem, isChanged: (id: string) => boolean) => {
    const fields = elementForm(item, elementContext()).flat();
    const field = pick(
      fields.filter(({ id }) => isChanged(id)),
      random,
    );
    if (!field?.change) return;
    // Smaller sizes only: a larger one is the user's own push into the next unit.
    const text = field.options
      ? String(pick(field.options, random)[0])
      : String(Math.round(Number(field.value) * (0.7 + 0.3 * random())));
    attempt(`${item.id} ${field.id} ${text}`, () =>
      changeElement(item, field, text, elementContext()),
    );
  };
  const add = (kind: string) => {
    const id = String(project.items.length);
    const item = newItem(kind, id, null, { x: 0, z: 0 }, project);
    attempt(`${id} ${kind} at ${workspace.lastWallId}`, () => {
      placeAgainstLastWall(item);
      project.items.push(item);
    });
    if (!project.items.includes(item)) return;
    project.selected = id;
    if (random() < 0.3) apply("accessoryDbs");
    if (random() < 0.5) change(item, (field) => changedFields.test(field));
  };

  for (const wall of ["wall-1", "wall-2", "wall-3"]) {
    workspace.lastWallId = wall;
    if (wall === "wall-1" && corners.length > 0 && random() < 0.6) add(pick(corners, random));
    for (const _ of upTo(5)) add(pick(units, random));
    if (wallUnits.length > 0) for (const _ of upTo(2)) add(pick(wallUnits, random));
  }
  // A bathroom base hung earlier would get the next one below it.
  for (const item of project.items) change(item, (field) => field === "eChestMount");
  project.selected = pick(project.items, random).id;
  for (const kind of last) apply(kind);
  return steps;
}

/** The closed elements of the open project. Walls count as boards. */
function roomNodes(): DrawingNode[] {
  const context = elementContext();
  return context.project.items.map((item) => {
    const named = (node: DrawingNode): DrawingNode => {
      if (node.type === "group") return { ...node, children: node.children.map(named) };
      const line = "line" in node ? node.line : undefined;
      if (line === undefined && item.type !== "wall") return node;
      return { ...node, line: `${item.id} ${item.name}: ${line}` } as DrawingNode;
    };
    const { nodes, lift = 0, inRoom } = familyOf(item)!.panels(item, context);
    const { x = 0, y = 0, z = 0, rotation }: Partial<ProjectItem> = inRoom ? {} : item;
    return {
      type: "group",
      at: point(x, y + lift, z),
      turn: rotation,
      children: nodes.map(named),
    };
  });
}

test.each(Object.entries(styles))(
  "no board of random %s lies in another or in a wall",
  (_, style) => {
    for (let seed = 1; seed <= 12; seed++) {
      const steps = furnishRoom(style, seed);
      expect(boardOverlaps(roomNodes()), `seed ${seed}: ${steps.join(", ")}`).toEqual([]);
    }
  },
);
