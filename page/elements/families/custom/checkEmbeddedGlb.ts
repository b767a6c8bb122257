import { base64ToBytes } from "../../../shell/base64ToBytes";
import { isRecord } from "../../../shell/isRecord";

const glbPrefix = "data:model/gltf-binary;base64,";
export const badGlbContent = "Neispravan sadržaj GLB modela.";

const magic = 0x46546c67;
const jsonChunk = 0x4e4f534a;

/** By content, so that editing one part of an element decodes none of its models again. */
const accessorBytesByModel = new Map<string, number>();

export function isGlbDataUrl(value: unknown): value is string {
  if (typeof value !== "string" || !value.startsWith(glbPrefix)) return false;
  // Search for one bad character: a pattern for the whole text would backtrack over megabytes.
  return accessorBytesByModel.has(value) || !/[^A-Za-z\d+/=]/.test(value.slice(glbPrefix.length));
}

/**
 * Throws unless the data URL holds a GLB model that loads nothing from outside and has no cycle of
 * nodes.
 */
export function checkEmbeddedGlb(dataUrl: string): void {
  accessorBytesOf(dataUrl);
}

/** The memory that a model's accessors declare, which can be far more than the file's size. */
export function accessorBytesOf(dataUrl: string): number {
  const bytes = accessorBytesByModel.get(dataUrl) ?? inspect(dataUrl);
  accessorBytesByModel.set(dataUrl, bytes);
  return bytes;
}

export const glbBytesOf = (dataUrl: string): Uint8Array<ArrayBuffer> =>
  base64ToBytes(dataUrl.slice(dataUrl.indexOf(",") + 1));

function inspect(dataUrl: string): number {
  let description: Record<string, unknown>;
  try {
    description = readDescription(glbBytesOf(dataUrl));
  } catch (error) {
    throw new Error(badGlbContent, { cause: error });
  }
  const { buffers = [], images = [], accessors = [], nodes = [] } = description;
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
  return accessors.reduce((sum, accessor) => sum + accessorBytes(accessor), 0);
}

const isRecordList = (value: unknown): value is Record<string, unknown>[] =>
  Array.isArray(value) && value.every(isRecord);

function readDescription(bytes: Uint8Array): Record<string, unknown> {
  const view = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength);
  const word = (offset: number) => view.getUint32(offset, true);
  const jsonEnd = 20 + word(12);
  const hasHeader = word(0) === magic && word(4) === 2 && word(8) === bytes.length;
  if (!hasHeader || word(16) !== jsonChunk || jsonEnd > bytes.length)
    throw new Error("No GLB header.");
  // The loader takes the last JSON chunk, so a second one would escape every check.
  for (let chunk = jsonEnd; chunk < bytes.length; chunk += 8 + word(chunk)) {
    if (word(chunk + 4) === jsonChunk) throw new Error("A second JSON chunk.");
  }
  const description: unknown = JSON.parse(new TextDecoder().decode(bytes.subarray(20, jsonEnd)));
  if (!isRecord(description)) throw new Error("The JSON chunk is no object.");
  return description;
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
