/*
 * Tests custom assemblies from the element file to what is made of it: refusals, part lists, drawn
 * geometry, form fields and edits of parts. Most tests lay a change over a sample element and
 * import the result, so the checks of the import run before the behaviour under test. Models and
 * pictures are put together in memory as small byte buffers.
 */
import { Box3, type BufferAttribute, Vector3 } from "three";
import { expect, test } from "vitest";
import { asGlbDataUrl, sampleElement } from "../../../../tests/samples/sampleElement";
import { contextOf } from "../../../../tests/samples/sampleUnits";
import { changeElement } from "../../../editor/changeElement";
import { elementForm } from "../../../editor/elementForm";
import { collectProjectPartLists } from "../../../partlists/elementPartList";
import { cloneRecord } from "../../../shell/cloneRecord";
import type { BoxPanel } from "../../elementDrawing";
import { elementPartTags } from "../../parts/partTagging";
import { bentPanelMesh, bentPanelTriangles } from "./bentPanelMesh";
import {
  changeAssemblyPart,
  hideAssemblyPart,
  moveAssemblyPart,
  restoreAssemblyPart,
} from "./changeAssemblyPart";
import { customAssemblyFromFile } from "./customAssemblyFromFile";
import type { CustomAssemblyItem } from "./customRecords";
import { drawCustomAssembly } from "./drawCustomAssembly";
import { evaluateAssembly } from "./evaluateAssembly";
import { piecewrightPartList } from "./piecewrightPartList";
import { buildPartShapeGeometry } from "./view/buildPartShapeGeometry";

/**
 * The change replaces whole top-level fields of the sample: giving `parts` drops all the sample's
 * own parts. A bad file throws here, at the import.
 */
const itemOf = (change: object = {}): CustomAssemblyItem => ({
  id: "1",
  ...customAssemblyFromFile({ ...sampleElement(), ...change }),
});
/**
 * Facing front, `first` runs upwards and `second` across, so this panel is 400 wide and 700 high.
 * Four different tapes show in the results which edge each of them went to.
 */
const panel = {
  id: "a",
  kind: "panel",
  name: "A",
  orientation: "front",
  first: "700",
  second: "400",
  edges: ["1", "2", "3", "4"],
};
const withPart = (change: object) => ({ parts: [{ ...panel, ...change }] });
/**
 * The points are fractions of the panel, measured from its middle: [-0.5, 0] to [0, 0.5] runs from
 * the middle of the left edge to the middle of the top one.
 */
const line = (start: number[], end: number[], side = 0) => ({
  type: "line",
  points: [start, end],
  side,
});
const fitting = { kind: "hardware", asset: "handle" };

/**
 * Each plain object becomes a JSON chunk and each Buffer a binary one, in the order given, so a
 * test can also write a second JSON chunk.
 */
function glbOf(...contents: object[]): string {
  const chunks = contents.flatMap((content) => {
    const [kind, chunk] = Buffer.isBuffer(content)
      ? [0x004e4942, content]
      : [0x4e4f534a, Buffer.from(JSON.stringify(content))];
    // Length and kind come before the content. Uint32Array uses the machine's byte order, which on
    // common platforms is the little-endian one that the reader expects.
    return [Buffer.from(Uint32Array.of(chunk.length, kind).buffer), chunk];
  });
  // The total includes the 12 bytes of this header; the reader refuses a file whose stated length
  // differs from its real one.
  const header = Uint32Array.of(0x46546c67, 2, 12 + Buffer.concat(chunks).length);
  return asGlbDataUrl(Buffer.concat([Buffer.from(header.buffer), ...chunks]));
}
const withModel = (...contents: object[]) => ({ assets: { handle: glbOf(...contents) } });
/**
 * Refused by the start of its address alone, so nothing has to answer there.
 */
const outside = { buffers: [{ uri: "http://127.0.0.1:9/model.bin" }] };
const badModel = "Neispravan sadržaj GLB modela.";

/**
 * The 48 hex digits make 24 bytes, with width and height as big-endian words at 16 and 20, where
 * PNG keeps them. There are no pixels, so a huge picture costs the test nothing.
 */
function pngOf(side: number): Buffer {
  const header = Buffer.from("89504e470d0a1a0a0000000d49484452".padEnd(48, "0"), "hex");
  header.writeUInt32BE(side, 16);
  header.writeUInt32BE(side, 20);
  return header;
}
const pictures = (count: number, side: number) =>
  withModel({
    images: Array(count).fill({ uri: `data:image/png;base64,${pngOf(side).toString("base64")}` }),
  });
/**
 * The picture lies in the model's binary chunk instead of a data URL; the 24 bytes are the length
 * of what `pngOf` returns.
 */
const inBuffer = { images: [{ bufferView: 0 }], bufferViews: [{ buffer: 0, byteLength: 24 }] };
const bigPictures = "Slike 3D modela su prevelike. Smanji ih i ponovno izvezi model.";
/**
 * A node without a mesh still counts as one object, so empty nodes are enough to reach the limit.
 */
const nodes = (count: number) => withModel({ nodes: Array(count).fill({}) });

// Each row lays one fault over the sample. The accessor asks for 1e8 × 3 × 4 bytes, or 1.2 GB,
// from a tiny file. Two nodes that are each other's child leave no root, and a child listed twice
// counts as having two parents. The hidden part shows that hiding doesn't exempt a part from the
// checks. The arch needs half of 400, so 190 is too low; the 45° cut drops 400 over a width of
// 400, the whole height. The envelope needs a radius above 600 / 2 - 19 = 281.
test.each([
  [{ version: 2 }, "Datoteka nije podržan Piecewright VT element."],
  [{ parts: Array(1001).fill(panel) }, "Element može sadržavati do 1000 dijelova."],
  [{ parts: [] }, "Element ne sadrži dijelove."],
  [{ name: "<b>" }, "Tekst sadrži nedopušten znak."],
  [{ name: { toString: 1 } }, "Tekst sadrži nedopušten znak."],
  [{ parts: [panel, panel] }, "Dio nema jedinstven identitet."],
  [{ parts: [null] }, "Dio nema jedinstven identitet."],
  [{ assets: { handle: "http://127.0.0.1:9/model.glb" } }, "Neispravan ugrađeni GLB model."],
  [withModel(outside), "3D model mora imati ugrađene teksture i geometriju."],
  [withModel({}, outside), badModel],
  [withModel({ buffers: { 0: outside.buffers[0] } }), badModel],
  [withModel({ images: [{ uri: ["http://127.0.0.1:9/a.png"] }] }), badModel],
  [withModel({ accessors: [{ count: 1e8, type: "VEC3", componentType: 5126 }] }), badModel],
  [withModel({ nodes: [{ children: [1] }, { children: [0] }] }), badModel],
  [withModel({ nodes: [{ children: [1, 1] }, {}] }), badModel],
  [pictures(13, 4096), bigPictures],
  [withModel({ ...inBuffer, buffers: [{}] }, pngOf(16_384)), bigPictures],
  [nodes(50_001), "3D model ima previše dijelova. Pojednostavni ga i ponovno izvezi."],
  [withPart({ ...fitting, asset: "constructor" }), "Nedostaje 3D model okova: A"],
  [withPart({ ...fitting, unitPrice: "1e999" }), "Cijena okova nije ispravna."],
  [withPart({ first: "0", hidden: true }), "Dio „A” ima neispravne mjere."],
  [withPart({ shape: "circle", second: "700.002" }), "Krug mora imati jednake dvije mjere."],
  [withPart({ shape: "arch", first: "190" }), "Visina lučne fronte mora biti barem pola širine."],
  [withPart({ shape: "angled", first: "400", cutAngle: "45" }), "Kosi rez prelazi visinu ploče."],
  [
    withPart({ shape: "curved", second: "1000", radius: "300" }),
    "Luk po svakoj osi mora biti manji od 180°.",
  ],
  [
    withPart({
      shape: "curved",
      curveDimensions: "envelope",
      second: "600",
      radius: "280",
      thickness: "19",
    }),
    "Širina: za 600 mm unutarnji radijus mora biti veći od 281 mm.",
  ],
  [
    withPart({ shape: "cut", cutProfile: line([-0.5, -0.5], [0.5, -0.5], 1) }),
    "Rez ne odvaja dio ploče.",
  ],
  [withPart({ cutProfile: line([0, 0], [0.5, 0]) }), "Početak i kraj reza postavi na rub ploče."],
  [
    withPart({
      cutProfile: {
        type: "curve",
        points: [
          [-0.5, 0.5],
          [0.5, -0.5],
          [0.45, 0.45],
        ],
      },
    }),
    "Krivulja izlazi izvan ploče. Pomakni srednju točku.",
  ],
])("a bad file is refused: %#", (change, message) => {
  // The item is built inside the callback, or the error would escape before `toThrow` could catch
  // it.
  expect(() => itemOf(change)).toThrow(message);
});

// The accepted side of the limit that 13 such pictures exceed in the table above.
test("a model with four pictures of 4096 × 4096 opens", () => {
  expect(Object.keys(itemOf(pictures(4, 4096)).piecewright.assets)).toEqual(["handle"]);
});

// Each row gives the change, the listed width and height, the edge lengths and the tapes. Grain
// along `second` swaps the two sizes, and the pairs of edges with them. The semicircle has an arc
// of π × 200 = 628.32 and a straight edge of 400; the arch has the same arc above sides of 700 -
// 200 = 500. The angled panel loses 400 on one side, which leaves 300 and a slope of 400 × √2 =
// 565.69.
test.each([
  [{}, [400, 700], [700, 700, 400, 400], "1234"],
  [{ grain: "second" }, [700, 400], [400, 400, 700, 700], "3412"],
  [{ shape: "circle", first: "400" }, [400, 400], [1256.64, 0, 0, 0], "1"],
  [{ shape: "semicircle", first: "200" }, [400, 200], [628.32, 400, 0, 0], "12"],
  [{ shape: "arch" }, [400, 700], [628.32, 400, 500, 500], "1234"],
  [{ shape: "angled", cutAngle: "-45" }, [400, 700], [300, 700, 565.69, 400], "1234"],
  // The chord of 600 over a radius of 319 spans 140.25°, cut along the radius 309.5.
  [
    { shape: "curved", curveDimensions: "envelope", second: "600", radius: "300", thickness: "19" },
    [757.62, 700],
    [700, 700, 757.62, 757.62],
    "1234",
  ],
  // The upper left corner is kept; its borders are measured on the blank.
  [{ shape: "cut", cutProfile: line([-0.5, 0], [0, 0.5]) }, [200, 350], [350, 0, 0, 200], "14"],
])("the line of %j", (change, sizes, lengths, tapes) => {
  const [{ w, h, edgeLengths = {}, edgeTapes = {} }] = piecewrightPartList(
    itemOf(withPart(change)),
  ).parts;
  // One decimal allows a difference below 0.05, which covers expected values rounded to two
  // decimals.
  expect([w, h, ...Object.values(edgeLengths)]).toEqual(
    [...sizes, ...lengths].map((size) => expect.closeTo(size, 1)),
  );
  expect(Object.values(edgeTapes).join("")).toBe(tapes);
});

test("a fitting without a code is bought as its components, without a bad price; a hidden one is not", () => {
  const components = [
    { name: "Vijak", unitPrice: "abc", qty: 9 },
    { name: "Šarka", unitPrice: 2 },
  ];
  const parts = [
    { ...panel, ...fitting, components },
    { ...panel, ...fitting, id: "b", hidden: true },
  ];
  // The 9 in the file doesn't count: a component is listed as one piece. The price "abc" is
  // dropped, while the component itself stays.
  expect(piecewrightPartList(itemOf({ parts })).hardware).toEqual([
    { name: "Vijak", code: "", supplier: "", unit: "kom", qty: 1 },
    { name: "Šarka", code: "", supplier: "", unit: "kom", qty: 1, unitPrice: 2, hasOwnPrice: true },
  ]);
});

test("every shape is drawn in the size that was evaluated, in every orientation", () => {
  const cornerCut = { ...panel, id: "corner", shape: "cut", cutProfile: line([-0.5, 0], [0, 0.5]) };
  // A radius in each direction makes this panel double-curved.
  const bowl = { ...panel, id: "bowl", shape: "curved", radius: "300", radiusHeight: "500" };
  for (const orientation of ["front", "side", "horizontal"]) {
    // Curved parts and profile doors keep their own orientation in all three rounds.
    const parts = [...sampleElement().parts, cornerCut, bowl].map((part) =>
      part.shape === "curved" || part.shape === "profileDoor" ? part : { ...part, orientation },
    );
    for (const part of evaluateAssembly(itemOf({ parts })).parts) {
      const box = new Box3().setFromBufferAttribute(
        buildPartShapeGeometry(part).attributes.position as BufferAttribute,
      );
      const { w, h, d } = part.size;
      expect(box.getSize(new Vector3()).toArray(), part.id).toEqual(
        [w, h, d].map((size) => expect.closeTo(size)),
      );
      // The corner is the piece that lies off the middle of its blank, so its place is checked
      // too: the right size in the wrong corner would pass the check above.
      if (part.id !== "corner") continue;
      // The kept piece spans 200 × 350 of a blank of 400 × 700, so its middle lies 100 to the left
      // and 175 up. The orientation decides which axes these fall on.
      const centre = { front: [-100, 175, 0], side: [0, 175, 100], horizontal: [175, 0, -100] }[
        orientation
      ]!;
      expect(box.getCenter(new Vector3()).toArray()).toEqual(
        centre.map((place) => expect.closeTo(place)),
      );
    }
  }
});

test("a thousand double-curved panels are drawn coarser, and keep their size", () => {
  const bowl = {
    ...panel,
    shape: "curved",
    first: "900",
    second: "900",
    radius: "300",
    radiusHeight: "300",
  };
  const item = itemOf({ parts: Array.from({ length: 1000 }, (_, id) => ({ ...bowl, id })) });
  const { part, detail } = (drawCustomAssembly(item).nodes[0] as BoxPanel).body!;
  // At most 2000 triangles each keeps the thousand panels within two million; at full detail they
  // would pass a hundred million.
  expect(bentPanelMesh(part, detail).indices.length / 3).toBeLessThanOrEqual(2000);
  expect(bentPanelTriangles(part)).toBeGreaterThan(100_000);
  expect(bentPanelMesh(part).size.d).toBeCloseTo(part.size.d);
});

test("a decor shows its grain along the size that the list keeps it on", () => {
  const grainOf = (change: object) =>
    (
      drawCustomAssembly(itemOf(withPart({ material: "H1180 ST37", ...change })))
        .nodes[0] as BoxPanel
    ).material;
  expect(grainOf({})).toMatchObject({ grain: "vertical" });
  expect(grainOf({ grain: "second" })).toMatchObject({ grain: "horizontal" });
  // On a lying panel `first` runs along x, so the same grain shows as horizontal.
  expect(grainOf({ orientation: "horizontal" })).toMatchObject({ grain: "horizontal" });
});

test("a typed parameter resizes the element; a refused one changes nothing", () => {
  const item = itemOf();
  const context = contextOf(item);
  const type = (label: string, text: string) =>
    changeElement(
      item,
      elementForm(item, context)
        .flat()
        .find((field) => field.label === label)!,
      text,
      context,
    );
  const { piecewright } = item;
  // Evaluated once before typing, so that a result for the old parameters would show up if it were
  // used again.
  evaluateAssembly(item);
  type("W (mm)", "H+280");
  expect(() => type("W (mm)", "0")).toThrow("Parametar W mora biti pozitivan.");
  // The refused "0" left no trace: the width and the formula are still those of the first entry,
  // with H at 720.
  expect(item).toMatchObject({ width: 1000, depth: 500, modelParameters: { W: "H+280" } });
  expect(piecewrightPartList(item).parts[2]).toMatchObject({ w: 500, h: 964 });
  // Typing stores a formula beside the definition; the definition stays the very same object.
  expect(item.piecewright).toBe(piecewright);
});

test("parts are changed, moved, hidden and restored in the item's own definition", () => {
  const item = itemOf();
  // Taken before the first edit, because the edits below change the item itself.
  const copy = cloneRecord(item);
  expect(() => changeAssemblyPart(item, "qz-left", (part) => ({ ...part, first: "Q" }))).toThrow(
    "Nepoznat parametar: Q",
  );
  moveAssemblyPart(item, "qz-right", { x: -40, y: 0, z: 0 });
  // The part stood at x = 391, so a number takes the formula's place there; y didn't move and
  // keeps its formula.
  expect(item.piecewright.parts[1]).toMatchObject({ x: "351", y: "H/2" });
  hideAssemblyPart(item, "qz-left");
  const tags = elementPartTags(item, contextOf(item));
  const { parts } = piecewrightPartList(item);
  // Tags point into the part list by index, so a hidden part has to be missing from both or the
  // later tags would name the wrong parts.
  expect(tags.map((tag) => `qz-${parts[tag.partCalculationIndex].piecewrightPartId}`)).toEqual(
    tags.map(({ partKey }) => partKey),
  );
  expect(tags[0].partKey).toBe("qz-right");
  restoreAssemblyPart(item, "qz-left");
  restoreAssemblyPart(item, "qz-right");
  // Equal to the untouched copy again: the formula of the moved part is back, not just its
  // position.
  expect(item.piecewright).toEqual(copy.piecewright);
});

test("a definition in a project file is checked too", () => {
  // The change is laid over the item after its import, so the bad definition gets past the checks
  // made there, as one read from a project would.
  const stored = (change: object) => ({
    ...itemOf(),
    piecewright: { ...itemOf().piecewright, ...change },
  });
  const { nodes } = drawCustomAssembly(stored(withModel(outside)));
  // A refused model doesn't stop the drawing: the fitting keeps its node, which carries the
  // message.
  expect(nodes).toHaveLength(11);
  expect(nodes[10]).toMatchObject({
    source: { refusal: "3D model mora imati ugrađene teksture i geometriju." },
  });

  const broken = stored(withPart({ first: "Q" }));
  // The item's name precedes the message, which tells the user which element of the project to
  // look at.
  expect(() => collectProjectPartLists(contextOf(broken))).toThrow(
    "Ogledni element: Nepoznat parametar: Q",
  );
  // Only the parts are broken, so the parameters can still be read and the form opens with its
  // fields.
  expect(elementForm(broken, contextOf(broken)).flat()).toHaveLength(5);
});
