import { readNumber } from "../numbers";
import { maxLength } from "../valueChecks";
import { defaultDecor, type ProjectRecord, type WallItem } from "./projectRecord";

interface NewProject {
  name: string;
  roomLength: number;
  roomWidth: number;
  roomHeight: number;
  corpusMaterial: string;
  frontMaterial: string;
}

const wallDepth = 100;

/**
 * A project starts from its room: two walls that meet in a corner. Their inner faces run from half a
 * wall's depth off the origin, one along +x, the other along -z; the outer corner stays open.
 */
export function createProjectRecord(room: NewProject, newId: () => string): ProjectRecord {
  const { roomLength, roomWidth, roomHeight } = room;
  const wall = (name: string, width: number, x: number, z: number, rotation: number): WallItem => ({
    id: newId(),
    type: "wall",
    name,
    width,
    height: roomHeight,
    depth: wallDepth,
    x,
    z,
    rotation,
  });
  return {
    id: newId(),
    name: room.name || "Novi projekt",
    selected: null,
    defaults: {
      corpusMaterial: room.corpusMaterial.trim() || defaultDecor,
      frontMaterial: room.frontMaterial.trim() || defaultDecor,
      roomLength,
      roomWidth,
      roomHeight,
      wallDepth,
    },
    items: [
      wall("Zid · 1", roomLength, (wallDepth + roomLength) / 2, 0, 0),
      wall("Zid · 2", roomWidth, 0, -(wallDepth + roomWidth) / 2, 90),
    ],
  };
}

/** A room size as typed, in whole millimetres; null when it is no number from 500 to `maxLength`. */
export function readRoomSize(text: string): number | null {
  const size = readNumber(text);
  return size >= 500 && size <= maxLength ? Math.round(size) : null;
}
