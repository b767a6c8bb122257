/*
 * Tests the markers that buildCncPreview adds to a real element model. They must move with an open
 * door yet be recorded as if it were shut, survive a call with an equal item, and vanish without
 * changing the model's measured bounds.
 */
import { Box3, type Object3D, Vector3 } from "three";
import { expect, test } from "vitest";
import { machinedModel, paletteItem } from "../../../tests/samples/machinedElement";
import { closedBoundingBox } from "../../elements/view/closedBounds";
import { elementModelOf } from "../../elements/view/rebuildScene";
import { workspace } from "../../shell/view/workspaceState";
import { buildCncPreview } from "./cncPreview";
import { readCncModel } from "./readCncModel";

function objectsOf(model: Object3D, flag: string): Object3D[] {
  const found: Object3D[] = [];
  model.traverse((object) => object.userData[flag] && found.push(object));
  return found;
}

test("markers on an open door follow it, and are recorded as on the shut door", () => {
  const item = paletteItem("doorcab", { x: 900, rotation: 30, flipX: true });
  const shut = machinedModel(item).markers.map(({ operation }) => operation);
  const model = elementModelOf(item.id)!;
  // Looks the marker up anew on each call, because a rebuild replaces the marker objects.
  const cupInRoom = () => objectsOf(model, "cncOperation")[0].getWorldPosition(new Vector3());
  const before = cupInRoom();

  const [pivot] = model.userData.doorPivots;
  pivot.rotation.y = 1.4;
  // The new name makes the item differ from the recorded inputs; with an equal item the preview
  // would return early and nothing would be redrawn.
  buildCncPreview({ ...item, name: "Otvoren" });
  // Markers are made with the fronts shut, so the door must be back at its open angle afterwards.
  expect(pivot.rotation.y).toBe(1.4);
  expect(cupInRoom().distanceTo(before)).toBeGreaterThan(20);
  const [cup] = readCncModel(model).markers;
  expect(new Vector3(-276.5, 202, -281.3).distanceTo(cup.position)).toBeCloseTo(0);
  expect(readCncModel(model).markers.map(({ operation }) => operation)).toEqual(shut);
});

test("markers are kept while the item is unchanged, take few draw calls, and leave nothing behind", () => {
  const item = paletteItem("upperCorner90");
  machinedModel(item);
  const model = elementModelOf(item.id)!;
  const [group] = objectsOf(model, "cncDebugMarkers");
  // The copy is a new object with equal content. Items are compared by content, so the very same
  // group must still be there.
  buildCncPreview({ ...item });
  expect(objectsOf(model, "cncDebugMarkers")[0]).toBe(group);
  // Surfaces and lines of the carcass, and the surfaces on each of the two doors.
  expect(objectsOf(model, "cncDebugMarker").filter(({ visible }) => visible)).toHaveLength(4);

  const bounds = () => [closedBoundingBox(model), new Box3().setFromObject(model)];
  const withMarkers = bounds();
  workspace.cncViewEnabled = false;
  buildCncPreview(item);
  expect(objectsOf(model, "cncDebugMarker")).toEqual([]);
  // The merged marker geometry carries an empty bounding box, so measuring with or without markers
  // must give the same result.
  expect(bounds()).toEqual(withMarkers);
});
