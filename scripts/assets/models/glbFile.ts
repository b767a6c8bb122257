/*
 * Packs meshes into one binary glTF buffer: a 12-byte header, a JSON chunk that describes the
 * scene and a binary chunk with the numbers. The inner add function appends to shared lists and a
 * running byte length, so all primitives must be built before the description is turned into JSON.
 */
import { bounds, linearColor, type ModelMesh } from "./meshes";
import type { Finish } from "./shapes";

const arrayBuffer = 34962;
const elementBuffer = 34963;
const float = 5126;
const unsignedShort = 5123;

function material({ color, metalness = 0, roughness = 1, opacity, glow }: Finish) {
  return {
    pbrMetallicRoughness: {
      baseColorFactor: [...linearColor(color), opacity ?? 1],
      metallicFactor: metalness,
      roughnessFactor: roughness,
    },
    ...(opacity === undefined ? {} : { alphaMode: "BLEND" }),
    ...(glow === undefined ? {} : { emissiveFactor: linearColor(glow) }),
  };
}

/**
 * The stored length counts the padding but not the 8 header bytes: 13 bytes of data are padded to
 * 16 in a buffer of 24. JSON is filled up with spaces (0x20) so that it still parses.
 */
function chunk(type: string, bytes: Uint8Array, filler: number): Buffer {
  const padded = Buffer.alloc(8 + Math.ceil(bytes.length / 4) * 4, filler);
  padded.writeUInt32LE(padded.length - 8, 0);
  padded.write(type, 4, "latin1");
  padded.set(bytes, 8);
  return padded;
}

/** A binary glTF file: one node for each mesh, lengths in millimetres. */
export function glbFile(meshes: readonly ModelMesh[]): Buffer {
  const bufferViews: object[] = [];
  const accessors: object[] = [];
  const pieces: Buffer[] = [];
  let length = 0;
  // Returns the accessor's index for use in a primitive. The filler keeps the next offset a
  // multiple of four: three indices take 6 bytes, the view says 6, and the running length grows by
  // 8.
  const add = (values: Float32Array | Uint16Array, target: number, accessor: object): number => {
    const bytes = Buffer.from(values.buffer, values.byteOffset, values.byteLength);
    const filler = Buffer.alloc((4 - (bytes.length % 4)) % 4);
    bufferViews.push({ buffer: 0, byteOffset: length, byteLength: bytes.length, target });
    accessors.push({ bufferView: bufferViews.length - 1, ...accessor });
    pieces.push(bytes, filler);
    length += bytes.length + filler.length;
    return accessors.length - 1;
  };
  // Finishes are compared by object identity, so equal copies would become separate materials. The
  // index in this list is the material number.
  const finishes = [...new Set(meshes.map((mesh) => mesh.finish))];
  const primitives = meshes.map((mesh) => {
    const { low, high } = bounds([mesh]);
    const count = mesh.positions.length / 3;
    return {
      attributes: {
        POSITION: add(mesh.positions, arrayBuffer, {
          componentType: float,
          count,
          type: "VEC3",
          min: low,
          max: high,
        }),
        NORMAL: add(mesh.normals, arrayBuffer, { componentType: float, count, type: "VEC3" }),
      },
      indices: add(mesh.indices, elementBuffer, {
        componentType: unsignedShort,
        count: mesh.indices.length,
        type: "SCALAR",
      }),
      material: finishes.indexOf(mesh.finish),
    };
  });
  const description = {
    asset: { version: "2.0", generator: "Veltrano" },
    scene: 0,
    scenes: [{ nodes: meshes.map((_, index) => index) }],
    nodes: meshes.map(({ name, extras }, mesh) => ({ mesh, name, ...(extras && { extras }) })),
    meshes: primitives.map((primitive) => ({ primitives: [primitive] })),
    materials: finishes.map(material),
    accessors,
    bufferViews,
    buffers: [{ byteLength: length }],
  };
  const body = Buffer.concat([
    chunk("JSON", Buffer.from(JSON.stringify(description)), 0x20),
    chunk("BIN\0", Buffer.concat(pieces), 0),
  ]);
  const header = Buffer.alloc(12);
  header.write("glTF", 0, "latin1");
  header.writeUInt32LE(2, 4);
  header.writeUInt32LE(12 + body.length, 8);
  return Buffer.concat([header, body]);
}
