import type { Axis, Point3 } from "../../elements/geometry";
import {
  faceAxis,
  type LedFace,
  type LedPlacement,
  ledCrossAxis,
  ledFaces,
  ledProfile,
} from "../../elements/parts/ledPlacements";
import type { SeenEnds } from "../../elements/sides";
import type { ProjectItem } from "../../shell/project/projectRecord";

/** A part that an LED profile may be set into. */
export interface LedPanel {
  partKey: string;
  name: string;
  size: Point3;
  /** Its place across the group that holds it. */
  x: number;
  ends: SeenEnds;
}

export const canCarryLed = ({ size: { x, y, z } }: LedPanel): boolean =>
  [x, y, z].filter((size) => size > 30).length >= 2;

/** Of numbered sides, the first is at -x. */
export function ledPanelLabel({ name, ends }: LedPanel, index: number): string {
  const side = /^bočna (?:stranica )?([12])$/i.exec(name)?.[1];
  if (side) return (side === "1") === (ends.left === "min") ? "Lijeva stranica" : "Desna stranica";
  return name || `Ploča ${index + 1}`;
}

/** In their own order, but a board on the left comes before its twin on the right. */
export function leftBeforeRight(panels: readonly LedPanel[]): LedPanel[] {
  const ordered = [...panels];
  const labels = panels.map(ledPanelLabel);
  labels.forEach((label, index) => {
    const twin = labels.indexOf(label.replace("Desn", "Lijev").replace("desn", "lijev"));
    if (twin > index) [ordered[index], ordered[twin]] = [ordered[twin], ordered[index]];
  });
  return ordered;
}

/** The face that takes this one's place on a panel whose left is at -x or whose front is at +z. */
function asSeen(face: LedFace, { ends }: LedPanel): LedFace {
  const axis = faceAxis(face);
  const isReversed =
    (axis === "x" && ends.left === "min") || (axis === "z" && ends.front === "max");
  return isReversed ? `${axis}${face.endsWith("+") ? "-" : "+"}` : face;
}

/** The broad faces of a panel, left before right. */
export function ledFaceChoices(panel: LedPanel): LedFace[] {
  const { size } = panel;
  const largest = Math.max(size.x, size.y, size.z);
  return ledFaces
    .map((face) => asSeen(face, panel))
    .filter((face) => size[faceAxis(face)] < largest / 2);
}

const faceLabels: Readonly<Record<LedFace, string>> = {
  "x+": "Lijeva ploha",
  "x-": "Desna ploha",
  "y-": "Donja ploha",
  "y+": "Gornja ploha",
  "z-": "Prednja ploha",
  "z+": "Stražnja ploha",
};

export const ledFaceLabel = (panel: LedPanel, face: LedFace): string =>
  faceLabels[asSeen(face, panel)];

/** The inner face of a side, and the underside of anything else. */
export function defaultLedFace({ name, size, x }: LedPanel): LedFace {
  if (!/stranic|bok|dbs/i.test(name)) return "y-";
  if (size.x > size.z) return "z+";
  return x < 0 ? "x+" : "x-";
}

const directionNames = { x: "Po širini", y: "Po visini", z: "Po dubini" };

export const ledDirectionLabel = ({ size }: LedPanel, axis: Axis): string =>
  `${directionNames[axis]} (${Math.round(size[axis])} mm)`;

/** Throws when the profile doesn't lie on the panel. */
export function addLedPlacement(
  item: ProjectItem,
  { partKey, size }: LedPanel,
  choice: Pick<LedPlacement, "face" | "axis" | "offset" | "length">,
): void {
  const offsetLimit = size[ledCrossAxis(choice)] / 2 - 5;
  if (!(choice.length >= 0) || !(Math.abs(choice.offset) <= offsetLimit)) {
    throw new Error("Provjeri duljinu i pomak LED profila.");
  }
  // Mesh sizes are single-precision floats: 566.3 comes back as 566.29998.
  if (choice.length > size[choice.axis] + 0.001) {
    throw new Error("LED profil ne može biti dulji od odabrane ploče.");
  }
  const earlier = Array.isArray(item.ledPlacements) ? item.ledPlacements : [];
  item.ledPlacements = [...earlier, { partKey, ...choice, ...ledProfile }];
}
