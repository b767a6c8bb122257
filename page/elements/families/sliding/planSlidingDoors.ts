import { formatNumber } from "../../../shell/numbers";
import { defaultDecor, type ProjectRecord } from "../../../shell/project/projectRecord";
import { type PlanPoint, planAdvance, planAxes, planDelta, planDot } from "../../geometry";
import {
  doorPanelThickness,
  findWardrobeRun,
  nameOf,
  type WardrobeApart,
  type WardrobeRun,
} from "./findWardrobeRun";
import type { SlidingDoorsItem } from "./slidingDoorsItem";

/** The handle profile systems of Forest Katalog 2025, 11.9. */
interface SlidingProfile {
  id: "cosmo" | "fiona";
  name: string;
  /** Of two leaves on different tracks. */
  overlap: number;
  /** How much shorter than its leaf the horizontal profile is. */
  horizontalDeduction: number;
  /** Section of the upright handle profile. */
  handleDepth: number;
  handleWidth: number;
}

export const slidingDoorProfiles: readonly SlidingProfile[] = [
  {
    id: "cosmo",
    name: "Cosmo",
    overlap: 32,
    horizontalDeduction: 62,
    handleDepth: 30,
    handleWidth: 31,
  },
  {
    id: "fiona",
    name: "Fiona",
    overlap: 18,
    horizontalDeduction: 34,
    handleDepth: 27,
    handleWidth: 17,
  },
];

export interface SlidingLeaf {
  /** 0 is the front track. */
  track: number;
  /** Its middle along the run, from the run's middle. */
  closedX: number;
  openX: number;
}

/** The box is a side panel at each end of the run and a ceiling, all reaching before the wardrobes. */
export interface SlidingDoorPlan {
  run: WardrobeRun;
  profile: SlidingProfile;
  /** The allowed numbers of leaves, ascending. */
  choices: number[];
  leaves: SlidingLeaf[];
  /** With its profiles. */
  leafWidth: number;
  leafHeight: number;
  panelWidth: number;
  horizontalProfileLength: number;
  frameHeight: number;
  frameDepth: number;
  /** The front of the box; z is 0 in the middle of the wardrobes. */
  frontZ: number;
  corpusDecor: string;
  frontDecor: string;
}

const maxLeafWidth = 1650;
export const handleProfileLength = 2700;
/** The tracks take this much before the wardrobes. */
export const trackDepth = 100;

/** Throws when the anchor's run can't carry these doors; the message is shown to the user. */
export function planSlidingDoors(item: SlidingDoorsItem, project: ProjectRecord): SlidingDoorPlan {
  const run = findWardrobeRun(project, item.anchorId);
  const profile = slidingDoorProfiles.find(({ id }) => id === (item.slidingProfile || "cosmo"));
  if (!profile) throw new Error("Odaberi Cosmo ili Fiona profil.");

  const leafHeight = run.height - 30 - (item.slidingSoftClose ? 15 : 0);
  const widthOf = (count: number) =>
    (run.width + (count === 3 ? 2 : count / 2) * profile.overlap) / count;
  // One leaf for each wardrobe or for each pair. Track layouts exist for three leaves and for pairs.
  const choices = [run.lowers.length / 2, run.lowers.length].filter(
    (count) =>
      (count === 3 || count % 2 === 0) &&
      widthOf(count) <= maxLeafWidth + 1e-7 &&
      Math.min(leafHeight, widthOf(count) - profile.horizontalDeduction) > 0,
  );
  const count = choices.find((choice) => choice === item.slidingDoorCount) ?? choices.at(-1);
  if (!count) throw new Error(countRefusal(run));
  if (leafHeight > handleProfileLength) {
    throw new Error("Vratnica je viša od raspoloživog profila duljine 2700 mm.");
  }

  const leafWidth = widthOf(count);
  const corpusDecor = item.corpusMaterial || run.anchor.corpusMaterial || defaultDecor;
  return {
    run,
    profile,
    choices,
    leaves: leavesOnTracks(count, run.width, leafWidth, profile.overlap),
    leafWidth,
    leafHeight,
    panelWidth: leafWidth - 7,
    horizontalProfileLength: leafWidth - profile.horizontalDeduction,
    frameHeight: run.height + 18,
    frameDepth: run.depth + trackDepth,
    frontZ: -run.depth / 2 - trackDepth,
    corpusDecor,
    frontDecor: item.frontMaterial || run.anchor.frontMaterial || corpusDecor,
  };
}

function countRefusal({ apart }: WardrobeRun): string {
  if (!apart) return "Nema dopuštenog broja vratnica do 1650 mm za ovaj niz ormara.";
  const need = apart.gap > 0 ? "bez razmaka" : "jedan do drugoga";
  return `Klizna vrata trebaju ormare ${need}. ${gapText(apart)}`;
}

export function gapText({ item, gap, end }: WardrobeApart): string {
  const [a, b] = [end, item].map((wardrobe) => `„${nameOf(wardrobe)}”`);
  const distance = formatNumber(Math.abs(gap));
  return gap > 0
    ? `Između ${a} i ${b} razmak je ${distance} mm.`
    : `${b} ulazi u ${a} ${distance} mm.`;
}

/** The leaves of a pair overlap, and neighbouring pairs meet on one track. */
function leavesOnTracks(
  count: number,
  width: number,
  leafWidth: number,
  overlap: number,
): SlidingLeaf[] {
  const trackOf = (index: number) => (count === 3 ? [1, 0, 1] : [0, 1, 1, 0])[index % 4];
  const direction = (index: number) => (count === 3 ? [0, -1, 0][index] : [1, 0][index % 2]);
  let edge = -width / 2;
  return Array.from({ length: count }, (_, index) => {
    const track = trackOf(index);
    if (index > 0 && track !== trackOf(index - 1)) edge -= overlap;
    const closedX = edge + leafWidth / 2;
    edge += leafWidth;
    return { track, closedX, openX: closedX + direction(index) * (leafWidth - overlap) };
  });
}

/** Throws when the doors' box would stand in that of others, before the same run or a neighbouring one. */
export function requireOwnPlace(plan: SlidingDoorPlan, others: readonly SlidingDoorPlan[]): void {
  if (others.some((other) => boxesOverlap(plan, other))) {
    throw new Error("Ova klizna vrata ulaze u druga. Obriši jedna ili razmakni ormare.");
  }
}

/** Boxes that overlap by no more than this only touch, as the wardrobes of a run do. */
const touch = 1;

function boxesOverlap(a: SlidingDoorPlan, b: SlidingDoorPlan): boolean {
  const [first, second] = [a, b].map(boxOf);
  const between = planDelta(first.centre, second.centre);
  const overlaps = (direction: PlanPoint) =>
    Math.abs(planDot(between, direction)) + touch <
    first.reach(direction) + second.reach(direction);
  return (
    Math.min(first.top, second.top) - Math.max(first.base, second.base) > touch &&
    [...first.directions, ...second.directions].every(overlaps)
  );
}

function boxOf({ run, frameHeight, frameDepth, frontZ }: SlidingDoorPlan) {
  const { x, z } = planAxes(run.anchor.rotation ?? 0);
  const base = run.anchor.y ?? 0;
  return {
    base,
    top: base + frameHeight,
    centre: planAdvance(run, z, frontZ + frameDepth / 2),
    directions: [x, z],
    /** From the centre to the outermost point in that direction. */
    reach: (direction: PlanPoint) =>
      Math.abs(planDot(x, direction)) * (run.width / 2 + doorPanelThickness) +
      (Math.abs(planDot(z, direction)) * frameDepth) / 2,
  };
}
