/*
 * Builds an element file whose sizes are formulas over named parameters, with a small handle model
 * embedded as a data URL. The model is made once, when the module loads. Each call gives new
 * parameters, assets and parts, so a test may change them, but the `edges` array and the cut
 * profile are shared between parts and calls and must not be altered in place.
 */
import { glbFile } from "../../scripts/assets/models/glbFile";
import { joinParts } from "../../scripts/assets/models/meshes";
import { box } from "../../scripts/assets/models/shapes";

export const asGlbDataUrl = (bytes: Buffer): string =>
  `data:model/gltf-binary;base64,${bytes.toString("base64")}`;

/**
 * Read as size and centre, the bar spans z −25 to −15 and the two feet −15 to 5, so that they just
 * meet.
 */
const handle = glbFile(
  joinParts([
    box("steel", [160, 10, 10], [0, 0, -20]),
    box("steel", [10, 10, 20], [-70, 0, -5]),
    box("steel", [10, 10, 20], [70, 0, -5]),
  ]),
);

const oak = { kind: "panel", material: "H1180 ST37", edges: Array(4).fill("ABS 1 mm H1180 ST37") };
/**
 * With H at 720 the row stands at y 1020, above sides that reach from 0 to 720. The panels follow
 * each other every 500 in x, which leaves 100 between two that are 400 wide.
 */
const front = { ...oak, orientation: "front", first: "400", second: "400", y: "H+300" };
const arc = {
  type: "curve",
  points: [
    [-0.5, -0.5],
    [-0.5, 0.5],
    [0, 0],
  ],
  side: 0,
};

/** An element file with a small carcass, a fitting, and above them a row with every panel shape. */
export const sampleElement = () => ({
  format: "piecewright-vt-element",
  version: 1,
  id: "sample",
  name: "Ogledni element",
  parameters: [
    { name: "W", value: 800 },
    { name: "H", value: 720 },
    { name: "D", value: "W/2" },
    { name: "T", value: "18" },
  ],
  assets: { handle: asGlbDataUrl(handle) } as Record<string, string>,
  parts: [
    { ...oak, id: "left", name: "Bok", first: "H", second: "D", x: "(T-W)/2", y: "H/2" },
    { ...oak, id: "right", name: "Bok", first: "H", second: "D", x: "(W-T)/2", y: "H/2" },
    {
      ...oak,
      id: "shelf",
      name: "Polica",
      orientation: "horizontal",
      first: "W-2*T",
      second: "D",
      y: "H/2",
    },
    { ...front, id: "circle", name: "Krug", shape: "circle", x: "-1500", color: "#d08060" },
    {
      ...front,
      id: "half",
      name: "Polukrug",
      shape: "semicircle",
      first: "200",
      x: "-1000",
      rz: "30",
    },
    { ...front, id: "arch", name: "Luk", shape: "arch", x: "-500", grain: "second" },
    { ...front, id: "angled", name: "Kosina", shape: "angled", cutAngle: "30" },
    { ...front, id: "curved", name: "Zaobljena", shape: "curved", radius: "300", x: "500" },
    { ...front, id: "cut", name: "Rezana", shape: "cut", cutProfile: arc, x: "1000" },
    { ...front, id: "profile", name: "Profilna", shape: "profileDoor", cutProfile: arc, x: "1500" },
    {
      ...{
        id: "handle",
        kind: "hardware",
        name: "Ručka",
        asset: "handle",
        code: "R-1",
        unitPrice: 4.5,
      },
      ...{
        orientation: "front",
        first: "40",
        second: "300",
        thickness: "60",
        y: "H/2",
        z: "-D/2-30",
      },
    },
  ] as Record<string, unknown>[],
});
