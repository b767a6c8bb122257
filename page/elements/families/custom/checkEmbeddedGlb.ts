import { base64ToBytes } from "../../../shell/base64ToBytes";
import { isRecord } from "../../../shell/isRecord";
import { entryOf, pictureBytes } from "./pictureBytes";

const glbPrefix = "data:model/gltf-binary;base64,";
export const badGlbContent = "Neispravan sadržaj GLB modela.";

const magic = 0x46546c67;
const jsonChunk = 0x4e4f534a;
const binaryChunk = 0x004e4942;

/** What the page needs to show a model, which can be far more than the file's size. */
export interface ModelDemand {
  accessorBytes: number;
  pictureBytes: number;
  /** Nodes, and the meshes that they show. */
  objects: number;
}

/** By content, so that editing one part of an element decodes none of its models again. */
const demandByModel = new Map<string, ModelDemand>();

export function isGlbDataUrl(value: unknown): value is string {
  if (typeof value !== "string" || !value.startsWith(glbPrefix)) return false;
  // Search for one bad character: a pattern for the whole text would backtrack over megabytes.
  return demandByModel.has(value) || !/[^A-Za-z\d+/=]/.test(value.slice(glbPrefix.length));
}

/**
 * Throws unless the data URL holds a GLB model that loads nothing from outside and has no cycle of
 * nodes.
 */
export function checkEmbeddedGlb(dataUrl: string): ModelDemand {
  const demand = demandByModel.get(dataUrl) ?? inspect(dataUrl);
  demandByModel.set(dataUrl, demand);
  return demand;
}

export const glbBytesOf = (dataUrl: string): Uint8Array<ArrayBuffer> =>
  base64ToBytes(dataUrl.slice(dataUrl.indexOf(",") + 1));

function inspect(dataUrl: string): ModelDemand {
  let glb: GlbContent;
  try {
    glb = readGlb(glbBytesOf(dataUrl));
  } catch (error) {
    throw new Error(badGlbContent, { cause: error });
  }
  const { buffers = [], images = [], accessors = [], nodes = [], meshes } = glb.description;
  const uris = [buffers, images].flat().map((entry) => (isRecord(entry) ? entry.uri : null));
  if (uris.some((uri) => typeof uri === "string" && !uri.startsWith("data:"))) {
    throw new Error("3D model mora imati ugrađene teksture i geometriju.");
  }
  const isSound =
    isRecordList(buffers) &&
    isRecordList(images) &&
    uris.every((uri) => uri === undefined || typeof uri === "string") &&
    isRecordList(nodes) &&
    isForest(nodes) &&
    isRecordList(accessors) &&
    accessors.every(({ count }) => Number.isInteger(count) && Number(count) >= 0);
  if (!isSound) throw new Error(badGlbContent);
  return {
    accessorBytes: sumOf(accessors, accessorBytes),
    pictureBytes: images.length > 0 ? pictureBytes(images, glb) : 0,
    objects: sumOf(nodes, ({ mesh }) => 1 + primitivesOf(meshes, mesh)),
  };
}

const sumOf = <Entry>(entries: readonly Entry[], measure: (entry: Entry) => number): number =>
  entries.reduce((sum, entry) => sum + measure(entry), 0);

const isRecordList = (value: unknown): value is Record<string, unknown>[] =>
  Array.isArray(value) && value.every(isRecord);

export interface GlbContent {
  description: Record<string, unknown>;
  /** The buffer without an address. */
  binary: Uint8Array<ArrayBuffer>;
}

function readGlb(bytes: Uint8Array<ArrayBuffer>): GlbContent {
  const view = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength);
  const word = (offset: number) => view.getUint32(offset, true);
  const jsonEnd = 20 + word(12);
  const hasHeader = word(0) === magic && word(4) === 2 && word(8) === bytes.length;
  if (!hasHeader || word(16) !== jsonChunk || jsonEnd > bytes.length)
    throw new Error("No GLB header.");
  let binary = new Uint8Array();
  // The loader takes the last chunk of each kind, so a second JSON chunk would escape every check.
  for (let chunk = jsonEnd; chunk < bytes.length; chunk += 8 + word(chunk)) {
    const kind = word(chunk + 4);
    if (kind === jsonChunk) throw new Error("A second JSON chunk.");
    if (kind === binaryChunk) binary = bytes.subarray(chunk + 8, chunk + 8 + word(chunk));
  }
  const description: unknown = JSON.parse(new TextDecoder().decode(bytes.subarray(20, jsonEnd)));
  if (!isRecord(description)) throw new Error("The JSON chunk is no object.");
  return { description, binary };
}

/** True when no node has two parents and every node is reached from one without a parent. */
function isForest(nodes: readonly Record<string, unknown>[]): boolean {
  const lists = nodes.map(({ children = [] }) => children);
  if (!lists.every((list) => Array.isArray(list))) return false;
  const children = new Set<number>();
  for (const child of lists.flat()) {
    if (!Number.isInteger(child) || !nodes[child] || children.has(child)) return false;
    children.add(child);
  }
  const reached = [...nodes.keys()].filter((index) => !children.has(index));
  for (const node of reached) for (const child of lists[node]) reached.push(child);
  return reached.length === nodes.length;
}

const componentCounts = new Map<unknown, number>([
  ["SCALAR", 1],
  ["VEC2", 2],
  ["VEC3", 3],
  ["VEC4", 4],
]);
const componentSizes = new Map<unknown, number>([
  [5120, 1],
  [5121, 1],
  [5122, 2],
  [5123, 2],
]);

/** Matrices and unknown types count as the largest that glTF has. */
const accessorBytes = ({ count, type, componentType }: Record<string, unknown>) =>
  Number(count) * (componentCounts.get(type) ?? 16) * (componentSizes.get(componentType) ?? 4);

function primitivesOf(meshes: unknown, mesh: unknown): number {
  const { primitives } = entryOf(meshes, mesh);
  return Array.isArray(primitives) ? primitives.length : 0;
}
