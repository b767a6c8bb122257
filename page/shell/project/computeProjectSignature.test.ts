/*
 * Pins the signature to two known values, then checks which changes to a project alter it.
 */
import { expect, test } from "vitest";
import { computeProjectSignature } from "./computeProjectSignature";
import type { ProjectRecord } from "./projectRecord";

/** An id and nothing else, as the second known value was made. */
const withoutMember = Object.assign([], { toJSON: () => undefined });

test("signatures of older files and snapshots still match", () => {
  const empty: ProjectRecord = { name: "Ime", selected: null, items: [] };
  // The signed text is {"items":[]}, 12 units long: name and selected are not part of it, and
  // undefined members drop out.
  expect(computeProjectSignature(empty)).toBe("12:c40d336857f1b39b");
  // Here toJSON removes the items and leaves {"id":"š"}. That is 10 UTF-16 units, though 11 bytes
  // in UTF-8.
  expect(computeProjectSignature({ ...empty, id: "š", items: withoutMember })).toBe(
    "10:9709b63caede055d",
  );
});

test("only what changes the price changes the signature", () => {
  const base = {
    id: "a",
    type: "cabinet",
    x: 0,
    z: 0,
    width: 600,
    height: 720,
    depth: 560,
  } as const;
  const signature = (change: object, project: object = {}) =>
    computeProjectSignature({
      name: "Kuhinja",
      selected: null,
      items: [{ ...base, ...change }],
      ...project,
    });
  const before = signature({});
  // The replacer drops both group fields at any depth.
  expect(signature({ groupTemplateId: "t", groupSchemaVersion: 3 })).toBe(before);
  expect(signature({}, { name: "Druga", selected: "a", guides: [] })).toBe(before);
  expect(signature({ width: 601 })).not.toBe(before);
});
