import type { ConnectorKind } from "../../joints/connectorSpacing";
import { biscuitDepth } from "../../joints/sideJointProfile";
import type { FaceSpot } from "../../partBox";
import { pilotHole, type RuleOperation } from "../cncMarker";
import { addCncMarker, type PreviewRun } from "../previewRun";

/** The holes of a corner unit's extra joints, where the end of one board meets the face of another. */
const bores = {
  screw: { diameter: 5, depth: 20 },
  faceSlot: { diameter: 4, depth: biscuitDepth },
  endSlot: { diameter: 4, depth: biscuitDepth },
  faceDowel: { diameter: 8, depth: 13 },
  endDowel: { diameter: 8, depth: 27 },
  camPilot: pilotHole,
  camChannel: { diameter: 8, depth: 30 },
  camHousing: { diameter: 15, depth: 11 },
};
type Bore = keyof typeof bores;

/** The operation type of each hole, and the fields that all operations of the joint carry. */
export interface ConnectorStyle {
  types: Record<Bore, string>;
  fields: Omit<RuleOperation, "type">;
  housingFields?: Omit<RuleOperation, "type">;
}

export interface ConnectorSpots {
  face: FaceSpot;
  end: FaceSpot;
  /** Null where the board has no room for a cam housing. */
  housing: FaceSpot | null;
}

const boresOf: Record<ConnectorKind, Partial<Record<keyof ConnectorSpots, Bore>>> = {
  screw: { face: "screw" },
  biscuit: { face: "faceSlot", end: "endSlot" },
  dowel: { face: "faceDowel", end: "endDowel" },
  cam: { face: "camPilot", end: "camChannel", housing: "camHousing" },
};

/** A connector is marked only when `fits` accepts the holes in both boards. */
export function addConnector(
  run: PreviewRun,
  kind: ConnectorKind,
  spots: ConnectorSpots,
  { types, fields, housingFields }: ConnectorStyle,
  fits: (spot: FaceSpot, diameter: number) => boolean = () => true,
): void {
  const holes = (["face", "end", "housing"] as const).flatMap((place) => {
    const [bore, spot] = [boresOf[kind][place], spots[place]];
    return bore && spot ? [{ bore, spot, isHousing: place === "housing" }] : [];
  });
  if (!holes.every(({ bore, spot, isHousing }) => isHousing || fits(spot, bores[bore].diameter))) {
    return;
  }
  for (const { bore, spot, isHousing } of holes) {
    const operation = {
      type: types[bore],
      ...bores[bore],
      ...fields,
      ...(isHousing && housingFields),
    };
    addCncMarker(run, spot, operation, { shape: kind === "biscuit" ? "slot" : "round" });
  }
}
