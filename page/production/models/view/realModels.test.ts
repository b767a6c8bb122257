/*
 * Builds real element models in the scene and checks their sizes, edges and printed views against
 * known millimetres. Each test first calls `build`, which puts its items into the shared workspace
 * and rebuilds the scene; the measuring functions then find the models there by item id.
 * `frontView` sends those edges through the drawing code into a recorded PDF, so that tests can
 * read labels and positions instead of pixels. Opened fronts and the wire view are state outside
 * the items, so the test that uses them compares the results before and after.
 */
import { BoxGeometry, Group, Mesh } from "three";
import { expect, test, vi } from "vitest";
import { benchProject } from "../../../../scripts/bench/benchProject";
import { sampleCabinet } from "../../../../scripts/gallery/sampleItems";
import { recordPdf } from "../../../../tests/inspection/recordPdf";
import { contextOf } from "../../../../tests/samples/sampleUnits";
import { axes } from "../../../elements/geometry";
import { elementPartTags } from "../../../elements/parts/partTagging";
import { rebuildScene } from "../../../elements/view/rebuildScene";
import { withFrontsShut } from "../../../elements/view/withFrontsShut";
import { measureModels } from "../../../shell/app/measureModels";
import type { ProjectItem } from "../../../shell/project/projectRecord";
import { furnitureItems } from "../../../shell/project/projectSummary";
import { workspace } from "../../../shell/view/workspaceState";
import { showOpenElements } from "../../../workspace/view/openState";
import { toggleWireframe } from "../../../workspace/view/viewAids";
import { drawOrthographicView } from "../../dimensions/drawOrthographicView";
import { sizeOn, sizesText } from "../modelRecords";
import { collectConstructionParts } from "./collectConstructionParts";
import { elementExtents } from "./elementExtents";
import { modelsOf } from "./modelMeshes";
import { technicalViewSegments, wireframeSegments } from "./viewSegments";

// The image element takes listeners and never calls them, so a texture neither finishes loading
// nor fails while the tests run.
vi.stubGlobal("document", {
  getElementById: () => null,
  createElementNS: () => ({ addEventListener() {}, removeEventListener() {} }),
});
// Fittings stay unloaded: the papers don't count them.
vi.stubGlobal("Request", class {});
// The promise never settles, so a fitting's load reaches neither its success path nor its error
// path.
vi.stubGlobal("fetch", () => new Promise(() => {}));

/**
 * Replaces the whole project, so models must be looked up again after each call. The same item
 * objects come back, which lets a test build and destructure in one line.
 */
function build(...items: ProjectItem[]): ProjectItem[] {
  workspace.currentProject = { name: "Test", selected: null, items };
  rebuildScene();
  return items;
}

/** The front view in the box of an A4 page. */
function frontView(items: ProjectItem[]) {
  // The box starts at 11/48 and is 275 by 137 mm, so it ends at 286/185. These are the limits that
  // `outside` checks below.
  const { document, texts, rectangles } = recordPdf("landscape");
  drawOrthographicView(document, technicalViewSegments(items)!, 11, 275, 48, 137, "x", "y", {
    ...{ items, dimensionLayout: "front" },
    constructionParts: collectConstructionParts(modelsOf(items), items),
  });
  // Only the first recorded rectangle counts, and its position is skipped: tests use its width and
  // height on paper.
  const [[, , width, height]] = rectangles;
  const outside = texts.filter(({ x, y }) => x < 11 || x > 286 || y < 48 || y > 185);
  return { width, height, outside, labels: texts.map(({ text }) => text) };
}

// The turned case must give the same text because the corners are measured in the model's own
// frame. A box along the room's axes would be about 828 mm wide at 37 degrees: 600 × cos 37° + 580
// × sin 37°.
test.each([
  ["DOOR", {}, "600/820/580"], // with legs, and the door in front of the carcass
  ["DOOR", { rotation: 37 }, "600/820/580"],
  ["UPPER_1", {}, "600/700/350"],
  ["WARDROBE_PEDESTAL", {}, "453/620/500"], // its height includes the legs
  ["HIGH_PANTRY", { verticalGola: "L" as const }, "600/2200/580"], // the profile stands beside it
])("%s %j measures %s", (model, change, sizes) => {
  const [item] = build(sampleCabinet(model, change));
  expect(sizesText(elementExtents(item))).toBe(sizes);
});

// The sizes stand outside `withFrontsShut` because `elementExtents` shuts the model itself.
// `technicalViewSegments` takes the model as it stands, so its call has to be wrapped.
test("open fronts, the wire view and CNC markers change no size, and the models stay as they were", () => {
  const items = build(sampleCabinet("D3L"), sampleCabinet("UPPER_2"));
  const models = modelsOf(items);
  const printed = () => ({
    sizes: items.map(elementExtents),
    ...withFrontsShut(models, () => ({
      edges: technicalViewSegments(items),
      view: frontView(items),
    })),
  });
  // Taken before anything is opened, as the reference for the second `printed()` below.
  const plain = printed();

  // From here the models are open, wired and marked all at once. The 3000 mm bar is far wider than
  // a unit, so it would show in the sizes if it were counted. Its flag sits on the group and not
  // on the mesh, so it is found only by walking up the mesh's ancestors.
  workspace.openItemIds = new Set(items.map(({ id }) => id));
  showOpenElements();
  toggleWireframe();
  const markers = new Group().add(new Mesh(new BoxGeometry(3000, 8, 8)));
  markers.userData.cncDebugMarkers = true;
  models[0].add(markers);
  const open = wireframeSegments(items)!;
  // The room's wireframe keeps open fronts: they reach 360 mm beyond the depth of 580, which makes
  // 940. The marker is in these edges too, but it is only 8 mm deep.
  expect(sizeOn(open.bounds, "z")).toBe(580 + 360);
  expect(printed()).toEqual(plain);
  // `printed()` has shut the fronts in between, so equal edges show that they went back to their
  // open places.
  expect(wireframeSegments(items)).toEqual(open);
  // The wire view is switched by a toggle, so a second call turns it off again for the tests that
  // follow.
  toggleWireframe();
});

// The flags run parallel to the segments, so an edge is picked by its index. A box has 12 edges,
// hence 4 × 12 for four boards. No flagged edge may rise by 19 mm or more, which a door's upright
// edges would do.
test("a pantry's shelves and back are dashed, its doors are not", () => {
  const edges = technicalViewSegments(build(sampleCabinet("HIGH_PANTRY")))!;
  const flagged = (flags: boolean[] = []) => edges.segments.filter((_, index) => flags[index]);
  expect(flagged(edges.shelfEdges)).toHaveLength(4 * 12);
  expect(flagged(edges.shelfEdges).every(([a, b]) => Math.abs(a.y - b.y) < 19)).toBe(true);
  expect(flagged(edges.fullBackEdges).length).toBeGreaterThan(0);
});

// The overall height exceeds the carcass by 100 mm in both cases: 820 against 720, and 2200
// against 2100. Other labels may be present as well.
test.each([
  ["DOOR", {}, ["600 mm", "820 mm", "720 mm"]],
  ["HIGH_PANTRY", { verticalGola: "L" as const }, ["600 mm", "2200 mm", "2100 mm"]],
])(
  "the front view of %s %j has its overall sizes and the carcass's height",
  (model, change, sizes) => {
    const { labels } = frontView(build(sampleCabinet(model, change)));
    expect(labels).toEqual(expect.arrayContaining(sizes));
  },
);

// The unit's top lies at 2100 mm and its own height is 700 mm, and both must be labelled. The
// drawing must still be over 25 mm high, with no text outside the box.
test("a wall unit is measured from the floor and still drawn large", () => {
  const { labels, height, outside } = frontView(build(sampleCabinet("UPPER_1")));
  expect(labels).toEqual(expect.arrayContaining(["600 mm", "2100 mm", "700 mm", "564 mm"]));
  expect(height).toBeGreaterThan(25);
  expect(outside).toEqual([]);
});

// The second unit at x 3800 makes the row long, which leaves little paper for the corner's edges.
// A label that isn't drawn is undefined here, and reading its position fails the test.
test("the lengths of a diagonal corner unit's slanted edges don't cover each other beside a long row", () => {
  const items = build(
    sampleCabinet("LOWER_CORNER_DIAGONAL"),
    sampleCabinet("DOOR", { id: "far", x: 3800 }),
  );
  const { document, texts } = recordPdf("landscape");
  drawOrthographicView(document, technicalViewSegments(items)!, 13, 192.5, 48, 106.5, "x", "z", {
    ...{ items, dimensionLayout: "plan", compactDimensions: true },
    constructionParts: collectConstructionParts(modelsOf(items), items),
  });
  const places = ["425 mm", "427,1 mm", "455,4 mm"].map(
    (label) => texts.find(({ text }) => text === label)!,
  );
  // Each pair is compared once, and a gap on one axis is enough: more than 14 mm across or more
  // than 3 mm down.
  for (const [index, { x, y }] of places.entries()) {
    for (const other of places.slice(index + 1)) {
      const isApart = Math.abs(x - other.x) > 14 || Math.abs(y - other.y) > 3;
      expect(isApart, other.text).toBe(true);
    }
  }
});

// The same unit is measured without and with a light on the lower face of its bottom board. Three
// separate ways of measuring must agree on 700 mm. The technical view still holds the light's
// edges and only leaves them out of its bounds.
test("a light below a wall unit doesn't count in its sizes", () => {
  const unit = sampleCabinet("UPPER_1");
  const bottom = elementPartTags(unit, contextOf(unit)).find(({ partName }) => partName === "Pod")!;
  const light = { partKey: bottom.partKey, face: "y-", axis: "x" };
  for (const ledPlacements of [[], [light]]) {
    const [item] = build({ ...unit, ledPlacements });
    expect(elementExtents(item).height).toBe(700);
    expect(measureModels(workspace.itemRootGroup, [item.id])?.height).toBeCloseTo(700);
    expect(sizeOn(technicalViewSegments([item])!.bounds, "y")).toBeCloseTo(700);
  }
});

// Sizes are rounded to whole millimetres and joined in the order of `axes`, so the place of the 16
// tells in which direction a board is thin.
test("a drawer's boards are measured at the sizes of the cutting list", () => {
  const items = build(sampleCabinet("D3L"));
  const sizes = collectConstructionParts(modelsOf(items), items).map(({ bounds }) =>
    axes.map((axis) => Math.round(sizeOn(bounds, axis))).join("×"),
  );
  expect(sizes).toEqual(expect.arrayContaining(["489×16×476", "477×84×16", "477×199×16"]));
});

// The legs get their own label only while the pedestal stands alone; beside another unit the 77 mm
// is dropped. The 620 mm already includes them.
test("a single pedestal shows its legs", () => {
  const pedestal = sampleCabinet("WARDROBE_PEDESTAL", { legHeight: 77 });
  expect(frontView(build(pedestal)).labels).toEqual(expect.arrayContaining(["620 mm", "77 mm"]));
  expect(frontView(build(pedestal, sampleCabinet("UPPER_1"))).labels).not.toContain("77 mm");
});

// The exact match allows one text outside the box, the notice that less important dimensions were
// left out for lack of space. A stray label would fail it.
test("a kitchen's many dimensions leave room for the drawing, and the page says that some are left out", () => {
  const { labels, width, outside } = frontView(build(...furnitureItems(benchProject(18))));
  expect(labels).toEqual(expect.arrayContaining(["720 mm", "2100 mm", "596 mm"]));
  expect(width).toBeGreaterThan(130);
  expect(outside.map(({ text }) => text)).toEqual([
    "Zbog manjka prostora izostavljene su manje važne kote.",
  ]);
});
