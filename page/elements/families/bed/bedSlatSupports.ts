/*
 * Builds the fir parts under the slats from the frame's opening and the mattress size. Battens and
 * beam share one top height so the slats lie level. The result is complete or empty, which lets
 * callers read an empty list as supports that don't fit.
 */
import { type Board, board } from "../../boards";
import type { Axis } from "../../geometry";
import type { ListedBoard } from "../../listedBoards";
import type { LineName } from "../../partListRecords";
import { sideName } from "../../sides";
import { type BedFrameLayout, bedBoard } from "./bedFrameLayout";
import { type BedItem, hasBedSlatSupport, needsBedCentralBeam } from "./bedItem";

export const bedCentralBeamWidth = 80;
const beamHeight = 45;

const batten = "Jelova letva 25 × 30 mm";
const beam = "Jelova greda 80 × 45 mm";

/** The fir that carries the slats: a batten on each side, and a beam under a wide mattress. Empty when it doesn't fit. */
export function bedSlatSupports(item: BedItem, { opening }: BedFrameLayout): ListedBoard[] {
  const { mattressLength: length, mattressWidth: width } = item;
  // Below these sizes a batten would have no length, the two would meet, or the side would end
  // below the batten's top.
  if (!hasBedSlatSupport(item) || length <= 150 || width <= 50 || item.bedSideHeight < 40)
    return [];
  const fir = (
    name: LineName,
    material: string,
    body: Board,
    axes: readonly [Axis, Axis],
  ): ListedBoard => ({
    ...bedBoard(item, name, body, axes, { material, edges: "Bez kantiranja", notFromSheet: true }),
    surface: { color: "#dcc08f", roughness: 0.8 },
  });
  // Measured from the sides' lower edge: an opening of 200 puts the top at 240, with the battens
  // from 210 to 240.
  const top = opening + 40;
  const battens = [-1, 1].map((sign) =>
    fir(
      sideName(item, sign, "Nosač podnice lijevi", "Nosač podnice desni"),
      batten,
      board(25, 30, length - 150, (sign * (width - 25)) / 2, top - 15, 0),
      ["z", "y"],
    ),
  );
  if (!needsBedCentralBeam(item)) return battens;

  const legHeight = top - beamHeight;
  // Drops the battens too, as a wide bed isn't given supports without its beam. This happens at an
  // opening of 5 or less.
  if (legHeight <= 0) return [];
  const beamLength = length - 10;
  const central = board(bedCentralBeamWidth, beamHeight, beamLength, 0, top - beamHeight / 2, 0);
  // Cut from the same 80 × 45 section. For a beam of 1990 the legs stand about 332 mm either side
  // of the middle.
  const legAt = (sign: number) =>
    board(bedCentralBeamWidth, legHeight, beamHeight, 0, legHeight / 2, (sign * beamLength) / 6);
  return [
    ...battens,
    fir({ name: "Srednji nosač podnice" }, beam, central, ["z", "y"]),
    ...[-1, 1].map((sign) => fir({ name: "Noga srednjeg nosača" }, beam, legAt(sign), ["y", "z"])),
  ];
}
