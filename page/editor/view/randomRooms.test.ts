/*
 * Furnishes random rooms and checks that no boards overlap and that worktops and plinths stay
 * without faults. `furnishRoom` fills the shared `workspace.currentProject` through the editor's
 * own functions and rebuilds the scene after each step; the tests then read that project through
 * `elementContext`. The seed fixes the random choices made here, so the steps in a failure's
 * message can be repeated. The browser's document and the model loaders are replaced before the
 * view modules load.
 */
import { GLTFLoader } from "three/addons/loaders/GLTFLoader.js";
import { VRMLLoader } from "three/addons/loaders/VRMLLoader.js";
import { expect, test, vi } from "vitest";
import { boardOverlaps } from "../../../tests/inspection/boardOverlaps";
import { runFaults } from "../../../tests/inspection/runFaults";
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
// A promise that never settles: no model file is read, and nothing that waits for one runs during
// the tests.
vi.spyOn(GLTFLoader.prototype, "loadAsync").mockReturnValue(new Promise(() => {}));
vi.spyOn(VRMLLoader.prototype, "loadAsync").mockReturnValue(new Promise(() => {}));
const { placeAgainstLastWall } = await import("./placeAgainstLastWall");
const { elementContext } = await import("../../elements/view/elementContext");
const { rebuildScene } = await import("../../elements/view/rebuildScene");

const bases = ["cabinet3", "doorcab", "sinkCab", "dishwasher"];
const golaBases = ["golaCabinet3", "golaDoor2", "golaSink", "golaDishwasher"];
const tallUnits = ["highFridge", "highPantry", "highOven"];
const golaTallUnits = ["golaHighFridge", "golaHighPantry", "golaHighOven"];
/**
 * The base is listed twice and so takes two of the three entries to pick from.
 */
const bathroom = ["bathroomBase", "bathroomBase", "geberitCabinet"];
const wardrobes = ["wardrobeLower", "wardrobeLowerDrawers"];
const kitchenRuns = ["worktop38", "kitchenPlinth", "doubleBottom"];

interface Style {
  corners?: readonly string[];
  units: readonly string[];
  wallUnits?: readonly string[];
  /** Stands at a right angle to the first row, in every other room. */
  peninsula?: string;
  /** What is added to the finished rows. */
  last: readonly string[];
}

/** Kinds of the palette. */
const styles: Readonly<Record<string, Style>> = {
  kitchens: {
    corners: ["lowerCorner", "lowerCornerSink", "lowerCorner90", "lowerCornerDiagonal"],
    units: [...bases, ...tallUnits],
    wallUnits: ["upper1", "upper2", "upperFlap"],
    peninsula: "doorcab",
    last: kitchenRuns,
  },
  "kitchens without handles": {
    corners: ["golaLowerCorner", "golaLowerCorner90"],
    units: [...golaBases, ...golaTallUnits],
    wallUnits: ["golaUpper1", "golaUpperFlap"],
    peninsula: "golaDoor2",
    last: kitchenRuns,
  },
  bathrooms: { units: bathroom, last: ["worktop38"] },
  bedrooms: { units: wardrobes, last: ["slidingDoors"] },
  "studio flats": {
    units: [...bases, ...tallUnits, ...bathroom, ...wardrobes, "drawerChest"],
    last: ["slidingDoors", "worktop38", "kitchenPlinth"],
  },
};

/**
 * Ids of the form fields that are changed at random, such as `eWidth` or `eGolaLeft`. `eDepth`
 * doesn't match, because depth is changed separately, by fixed steps.
 */
const changedFields = /^e(Width|Height|DbsSide|GolaLeft|GolaRight)$/;

/**
 * Furnishes a new room as a user would, wall by wall. Returns the steps for a failure's message, and a
 * function that changes something.
 */
function furnishRoom(
  { corners = [], units, wallUnits = [], peninsula, last }: Style,
  seed: number,
) {
  const random = seededRandom(seed);
  // An array of 0 to `count` empty entries, used only to repeat a loop: with a count of 5, a
  // random 0.5 gives floor(0.5 * 6) = 3 rounds.
  const upTo = (count: number) => Array.from({ length: Math.floor(random() * (count + 1)) });
  const thirdWall: WallItem = {
    ...{ id: "wall-3", type: "wall", x: 4100, z: -1550, rotation: 90 },
    ...{ width: 3000, height: 2600, depth: 100 },
  };
  const project = sampleRoom([thirdWall]);
  // The view functions work on the workspace's project, so it must be this one before the first
  // step.
  workspace.currentProject = project;
  const steps: string[] = [];
  /** A plain Error is a refusal, such as for want of room. It changes nothing. */
  const attempt = (step: string, action: () => void) => {
    // The step is listed only once its action has succeeded, so a failure's message names what
    // really shaped the room.
    try {
      action();
      steps.push(step);
    } catch (error) {
      // The constructor is compared because `instanceof Error` would also hold for a TypeError.
      // Such an error is a bug and has to fail the test.
      if ((error as Error).constructor !== Error) throw error;
    }
    // Runs are laid out during a rebuild, so the next step and the checks would otherwise see the
    // layout from before this action.
    rebuildScene();
  };
  // The kind must be known to `projectKind`: a misspelt one ends in a TypeError, which `attempt`
  // passes on.
  const apply = (kind: string) =>
    attempt(kind, () => void projectKind(kind)!.apply(project, () => kind));
  const change = (item: ProjectItem, isChanged: (id: string) => boolean, by?: number) => {
    // The form is built anew for each change, because an earlier step may have altered the item's
    // values.
    const fields = elementForm(item, elementContext()).flat();
    const field = pick(
      fields.filter(({ id }) => isChanged(id)),
      random,
    );
    // Without a matching field, or with one that can't be changed, nothing happens and no step is
    // listed.
    if (!field?.change) return;
    // Smaller sizes, or a little more depth: what grows more is the user's own push into the next unit.
    const size = Number(field.value);
    // A field with options gets the first entry of a random one. A size shrinks to between 70 and
    // 100 percent, so 600 with a random 0.5 becomes 510; with `by` it is shifted instead, 560 by
    // 40 to 600.
    const text = field.options
      ? String(pick(field.options, random)[0])
      : String(Math.round(by === undefined ? size * (0.7 + 0.3 * random()) : size + by));
    attempt(`${item.id} ${field.id} ${text}`, () =>
      changeElement(item, field, text, elementContext()),
    );
  };
  const add = (kind: string) => {
    // The count can serve as an id because nothing is deleted before `changeSomething`, which runs
    // after the last unit was added.
    const id = String(project.items.length);
    const item = newItem(kind, id, null, { x: 0, z: 0 }, project);
    // Placing comes before the push: when it throws for want of room, the item never joins the
    // project.
    attempt(`${id} ${kind} at ${workspace.lastWallId}`, () => {
      placeAgainstLastWall(item);
      project.items.push(item);
    });
    // A refused item must not be selected or changed below.
    if (!project.items.includes(item)) return;
    project.selected = id;
    if (random() < 0.3) apply("accessoryDbs");
    if (random() < 0.5) change(item, (field) => changedFields.test(field));
  };

  for (const wall of ["wall-1", "wall-2", "wall-3"]) {
    workspace.lastWallId = wall;
    // The corner unit comes before the others on its wall, since each new cabinet is placed after
    // the last one.
    if (wall === "wall-1" && corners.length > 0 && random() < 0.6) add(pick(corners, random));
    for (const _ of upTo(5)) add(pick(units, random));
    if (wallUnits.length > 0) for (const _ of upTo(2)) add(pick(wallUnits, random));
  }
  // Every other seed gets a peninsula, at an x between 1700 and 2300 and turned by 90 or 270
  // degrees.
  if (peninsula && seed % 2 === 0) {
    const [x, rotation] = [Math.round(1700 + 600 * random()), pick([90, 270], random)];
    // One unit or two, 600 apart. They are pushed at these places directly, without
    // `placeAgainstLastWall` and its search for room.
    for (const z of random() < 0.5 ? [-960] : [-960, -1560]) {
      const item = newItem(peninsula, String(project.items.length), { x, z }, { x, z }, project);
      attempt(`${item.id} peninsula at ${x}, turned by ${rotation}`, () => {
        project.items.push({ ...item, rotation } as ProjectItem);
      });
    }
  }
  // A bathroom base hung earlier would get the next one below it.
  for (const item of project.items) change(item, (field) => field === "eChestMount");
  project.selected = pick(project.items, random).id;
  for (const kind of last) apply(kind);

  const changeSomething = () => {
    const item = pick(
      project.items.filter(({ type }) => type === "cabinet"),
      random,
    );
    // Repeated deletions can leave no cabinet to change.
    if (!item) return;
    project.selected = item.id;
    // Picks one of five changes and calls it at once; only the picked one runs.
    pick(
      [
        () => apply("accessoryDbs"),
        () => change(item, (field) => changedFields.test(field)),
        () => change(item, (field) => field === "eDepth", pick([-60, 2, 40, 60], random)),
        () =>
          attempt(`${item.id} moved`, () => {
            // Moves by whole millimetres, at most 10 either way along each axis, so that units end
            // up slightly out of line.
            item.x! += Math.round(20 * random() - 10);
            item.z! += Math.round(20 * random() - 10);
          }),
        () =>
          attempt(`${item.id} deleted`, () => {
            project.items.splice(project.items.indexOf(item), 1);
          }),
      ],
      random,
    )();
  };
  return { steps, changeSomething };
}

/** The closed elements of the open project. Walls count as boards. */
function roomNodes(): DrawingNode[] {
  const context = elementContext();
  return context.project.items.map((item) => {
    // Puts the item's id and name before each part's line, so that a reported fault tells which
    // element it belongs to. Parts without a line are left as they are, except in walls, which get
    // one here to count as boards.
    const named = (node: DrawingNode): DrawingNode => {
      if (node.type === "group") return { ...node, children: node.children.map(named) };
      const line = "line" in node ? node.line : undefined;
      if (line === undefined && item.type !== "wall") return node;
      return { ...node, line: `${item.id} ${item.name}: ${line}` } as DrawingNode;
    };
    const { nodes, lift = 0, inRoom } = familyOf(item)!.panels(item, context);
    // Panels marked `inRoom` are already in room coordinates; applying the item's place and
    // rotation again would move them twice.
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
      const { steps } = furnishRoom(style, seed);
      // The steps go into the message because the seed alone doesn't show which actions were
      // refused.
      expect(boardOverlaps(roomNodes()), `seed ${seed}: ${steps.join(", ")}`).toEqual([]);
    }
  },
);

// Only styles that end with a worktop are checked, which leaves out the bedrooms.
test.each(Object.entries(styles).filter(([, { last }]) => last.includes("worktop38")))(
  "units of random %s keep their worktop and plinth, whatever changes",
  (_, style) => {
    for (let seed = 1; seed <= 12; seed++) {
      const { steps, changeSomething } = furnishRoom(style, seed);
      for (let changes = 0; changes <= 6; changes++) {
        // Put together anew in each round, because `changeSomething` adds to the same `steps`
        // array. The first round checks the room as it was furnished.
        const message = `seed ${seed}: ${steps.join(", ")}`;
        expect(runFaults(elementContext()), message).toEqual([]);
        changeSomething();
      }
    }
  },
);
