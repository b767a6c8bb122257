/*
 * Turns a finished plan of sliding doors into the nodes that are drawn and listed: the wooden box
 * around the run, the metal rails and the rolling leaves. Sizes, decors and leaf positions come
 * from the plan, while the item adds its metal colour, side names and grain. Heights start at the
 * floor, x at the middle of the run, and depths outside the leaf groups count forward from the
 * plan's `frontZ`. Wooden boards carry a `line` for the part list; rails and profiles are plain
 * drawn panels without one.
 */
import { type Board, board, drawBoard } from "../../boards";
import type { BoxPanel } from "../../elementDrawing";
import type { ElementContext } from "../../elementFamily";
import { point } from "../../geometry";
import { frontGrain } from "../../lines/kitchenBoards";
import type { LayoutGroup, LayoutNode, ListedBoard } from "../../listedBoards";
import type { LineName } from "../../partListRecords";
import { partSlug } from "../../parts/groupTemplates";
import { sideName } from "../../sides";
import { maxStockLength, splitSpanAtJoints } from "../runs/stockLengths";
import type { SlidingDoorPlan } from "./planSlidingDoors";
import { slidingColorOf } from "./slidingColors";
import type { SlidingDoorsItem } from "./slidingDoorsItem";

/**
 * The ceiling boards reach this far forward from `frontZ`, whatever the depth of the side panels.
 */
const ceilingDepth = 200;
/** Of all rails and profiles. */
const wall = 1.5;
/** The leaves roll this far above the floor. */
const leafBaseY = 12;

/** The box, its rails and its leaves, about the middle of the wardrobe run. */
export function slidingDoorsLayout(
  item: SlidingDoorsItem,
  plan: SlidingDoorPlan,
  context: ElementContext,
): LayoutNode[] {
  // The item's colour sets the metal of rails and leaf profiles alike, so both stay in one finish.
  const metal = { color: slidingColorOf(item).metal, metalness: 0.65, roughness: 0.32 };
  const inMetal = (body: Board): BoxPanel => drawBoard(body, metal, { untagged: true });
  // A leaf's boards are placed about the leaf's own middle, and the group carries them to
  // `closedX` and to the depth of the track. Moving the leaf between `closedX` and `openX`
  // therefore needs no change to its children.
  const leaves = plan.leaves.map(
    ({ track, closedX, openX }, index): LayoutGroup => ({
      type: "group",
      at: point(closedX, 0, trackZ(plan, track)),
      movement: { kind: "sliding", closedX, openX },
      children: [leafPanel(item, plan, index), ...leafProfiles(plan).map(inMetal)],
    }),
  );
  return [...frameBoards(item, plan, context), ...rails(plan).map(inMetal), ...leaves];
}

/**
 * Depth of the middle of a track. Track 0 lies 19.5 mm before `frontZ` and track 1 at 58.5 mm,
 * halfway between the webs that `rails` puts at about 0, 39 and 78. The two must change together,
 * or leaves and webs would meet.
 */
const trackZ = ({ frontZ }: SlidingDoorPlan, track: number) => frontZ + 19.5 + 39 * track;

/** Side panels and ceiling. One that no sheet gives whole is split where two units meet. */
function frameBoards(
  item: SlidingDoorsItem,
  plan: SlidingDoorPlan,
  context: ElementContext,
): ListedBoard[] {
  const { run, frameHeight, frameDepth, frontZ, corpusDecor } = plan;
  const material = `${corpusDecor} 18 mm`;
  // Cuts a length into pieces that stock sheets can give, with `cross` as the size across the cut
  // length. `middle` is measured from the start of the span, not from the middle of the run. A
  // number is added to the name just when there is more than one piece, so an undivided board
  // keeps its plain name.
  const piecesOf = (max: number, cross: number, joints: readonly number[]) => {
    const maxLength = maxStockLength(item, material, cross, true, context);
    const spans = splitSpanAtJoints({ max, joints, maxLength });
    return spans.map(({ min, length }, index) => ({
      number: spans.length > 1 ? ` ${index + 1}` : "",
      length,
      middle: min + length / 2,
    }));
  };
  // Upright boards, those whose second axis is y, are listed with a vertical grain; the ceiling
  // gets no grain entry.
  const listed = (lineName: LineName, body: Board, axes: ListedBoard["axes"]): ListedBoard => ({
    ...body,
    line: {
      group: "Korpus",
      ...lineName,
      material,
      edges: "Prednja duža ABS 2 mm",
      ...(axes[1] === "y" && { grain: "Okomito" }),
    },
    axes,
    rank: 1,
    surface: { decor: corpusDecor },
    marks: {
      definition: {
        id: `sliding-${partSlug(lineName.keyName ?? lineName.name)}`,
        name: lineName.name,
      },
    },
  });

  // A side panel may be split where the first lower unit ends, legs included: a unit of 2000 mm on
  // 100 mm legs gives a joint at 2100.
  const [{ height, legHeight = 0 }] = run.lowers;
  const side = (sign: number) =>
    piecesOf(frameHeight, frameDepth, [height + legHeight]).map(({ number, length, middle }) => {
      const [left, right] = ["lijevi", "desni"].map((word) => `DBS ${word} kliznih vrata${number}`);
      const name = sideName(item, sign, left, right);
      // The 18 mm panel stands outside the run, touching it: for a run of 2000 mm its middle is at
      // 1009 and it fills 1000 to 1018. Two such panels account for the 36 mm by which the item is
      // wider than its run.
      const x = sign * (run.width / 2 + 9);
      return listed(name, board(18, length, frameDepth, x, middle, frontZ + frameDepth / 2), [
        "z",
        "y",
      ]);
    });
  const ceiling = piecesOf(run.width, ceilingDepth, run.joints).map(
    ({ number, length, middle }) => {
      const name = `Stropna ploča kliznih vrata${number}`;
      // Pieces are measured from the left end of the run, so half its width is taken off. In a run
      // of 3000 mm, a piece from 0 to 1500 has its middle at 750 and lands at x -750.
      const [x, z] = [middle - run.width / 2, frontZ + ceilingDepth / 2];
      return listed({ name }, board(length, 18, ceilingDepth, x, run.height + 9, z), ["x", "z"]);
    },
  );
  return [...side(-1), ...side(1), ...ceiling];
}

/**
 * The panel sits at x 0 and z 0 because its group supplies both. Only the height is absolute: a
 * leaf of 2400 mm has its middle at 1212, which leaves its lower edge 12 mm above the floor.
 */
function leafPanel(item: SlidingDoorsItem, plan: SlidingDoorPlan, index: number): ListedBoard {
  const { panelWidth, leafHeight, frontDecor } = plan;
  const name = `Klizna vratnica ${index + 1}`;
  return {
    ...board(panelWidth, leafHeight, 18, 0, leafBaseY + leafHeight / 2, 0),
    line: {
      group: "Fronte",
      name,
      material: `${frontDecor} 18 mm`,
      edges: "",
      grain: frontGrain(item),
    },
    axes: ["x", "y"],
    rank: 2,
    surface: { decor: frontDecor },
    marks: { role: "front", definition: { id: `sliding-leaf-${index}`, name } },
  };
}

/** The upper rail is a plate with three webs, the lower one a plate with a rib for each track. */
function rails(plan: SlidingDoorPlan): Board[] {
  // The upper plate ends flush with the run's height, and its webs hang from the plate's underside
  // down to 40 mm below that height. The lower ribs stand on their plate from 1.5 to 7.5 mm, so a
  // leaf whose lower edge is at 12 clears them by 4.5 mm.
  const { width, height } = plan.run;
  const { frontZ } = plan;
  return [
    board(width, wall, 78, 0, height - wall / 2, frontZ + 39),
    ...[0.75, 39, 77.25].map((z) => board(width, 38.5, wall, 0, height - 20.75, frontZ + z)),
    board(width, wall, 49, 0, wall / 2, frontZ + 38.5),
    ...[0, 1].map((track) => board(width, 6, wall, 0, 4.5, trackZ(plan, track))),
  ];
}

function leafProfiles({
  leafWidth,
  leafHeight,
  horizontalProfileLength,
  profile,
}: SlidingDoorPlan): Board[] {
  // Both upright profiles stay within `leafWidth`: half the profile's own width is taken off, so
  // its outer face ends at the leaf's edge. The wide handle strip lies 15 mm behind the leaf's
  // middle, and a horizontal profile is drawn at the lower edge alone.
  const { handleDepth, handleWidth } = profile;
  const y = leafBaseY + leafHeight / 2;
  return [
    ...[-1, 1].flatMap((edge) => [
      board(wall, leafHeight, handleDepth, (edge * (leafWidth - wall)) / 2, y, 0),
      board(handleWidth, leafHeight, wall, (edge * (leafWidth - handleWidth)) / 2, y, -15),
    ]),
    board(horizontalProfileLength, wall, 19, 0, leafBaseY + wall / 2, 0),
  ];
}
