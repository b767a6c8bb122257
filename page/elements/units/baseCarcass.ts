/*
 * Works out the boards of a base unit's carcass and turns them into drawing nodes. `baseCarcass`
 * only calculates, and picks one of three builds: a sink unit open behind, construction B with a
 * top, or sides held by two ties. `drawBaseCarcass` then draws whichever boards are there and adds
 * names, materials and part keys. Heights count from the floor, x and z from the middle of the
 * unit, with the front at -z.
 */
import type { CabinetItem } from "../../shell/project/projectRecord";
import {
  type Board,
  board,
  boardsOverlap,
  drawBoard,
  drawNotchedSide,
  moveBack,
  reachBack,
} from "../boards";
import type { DrawingNode, PanelMarks, PanelMaterial } from "../elementDrawing";
import { builtInGroupTemplates } from "../parts/builtInGroupTemplates";
import { noRoomForParts } from "../parts/checkPartSizes";
import type { PartDefinition } from "../parts/partTags";
import { sideName } from "../sides";
import { baseSize, boardThickness, corpusDecor, isGola } from "./baseUnit";
import { corpusBDimensions, golaRecessDepth, lamaReach, supportsCorpusB } from "./corpusB";
import { baseDrawerLayout } from "./drawers/baseDrawers";
import { type Notch, topNotch } from "./drawers/drawerLayout";
import { legNodes } from "./legNodes";

/** Carcass of every base unit that stands along one wall. */
export interface BaseCarcass {
  /**
   * The one at -x comes first; drawing picks the part key by this order.
   */
  sides: [Board, Board];
  /** Cut-outs for GOLA profiles, from the sides' lower edge. */
  notches: Notch[];
  bottom: Board;
  /** Construction B only; else rails hold the sides together. */
  top?: Board;
  frontTie?: Board;
  rearTie?: Board;
  back?: Board;
  /** Sink units are open behind: an upright rail at the rear and a board in front of the pipes. */
  sinkRail?: Board;
  sinkBack?: Board;
}

export function baseCarcass(item: CabinetItem): BaseCarcass {
  const { width, height, depth, legHeight } = baseSize(item);
  const model = item.model || "D3L";
  const gola = isGola(item);
  const t = boardThickness;
  // Clear width between the sides: 564 for a unit of 600.
  const inner = width - 2 * t;
  const caps =
    item.corpusConstruction === "B" && supportsCorpusB(model)
      ? corpusBDimensions(width, height, depth)
      : null;
  const middleY = legHeight + height / 2;
  const bottomY = legHeight + t / 2;
  const topY = legHeight + height - t / 2;

  const sideHeight = caps?.sideHeight ?? height;
  const sideX = (width - t) / 2;
  const sides: [Board, Board] = [
    board(t, sideHeight, depth, -sideX, middleY, 0),
    board(t, sideHeight, depth, sideX, middleY, 0),
  ];
  // With caps the sides start one board above the carcass's lower edge, so a notch from 600 to 650
  // is cut from 582 to 632 of the side.
  const sideBase = caps ? t : 0;
  const notches = golaNotches(model, height, item).map(({ lo, hi }) => ({
    lo: lo - sideBase,
    hi: hi - sideBase,
  }));

  if (model.endsWith("SINK")) {
    const bottomDepth = Math.min(500, depth);
    // The shift keeps the front edge flush: at a depth of 560 the bottom is 500 deep and centred
    // at -30, so it starts at -280.
    const bottom = board(inner, t, bottomDepth, 0, bottomY, (bottomDepth - depth) / 2);
    const sinkRail = board(inner, 100, t, 0, legHeight + height - 50, depth / 2 - 29);
    const sinkBack = board(inner, 250, t, 0, legHeight + t + 125, bottomDepth - (depth + t) / 2);
    // At a depth of 520 both boards are centred at z = 231, so they collide once the carcass is
    // lower than 368.
    if (boardsOverlap(sinkRail, sinkBack)) throw new Error(noRoomForParts);
    return { sides, notches, bottom, sinkRail, sinkBack };
  }
  const backHeight = caps?.backHeight ?? height - 5;
  // At a width of 600 the back is 585 wide and enters each side by 10.5 mm.
  const back = board(width - 15, backHeight, 3, 0, middleY, depth / 2 - 20);
  if (caps) {
    // Beside GOLA profiles the bottom loses its 20 mm at the rear and the top its recess at the
    // front; the opposite shifts keep the other edges in place.
    const bottomInset = gola ? 20 : 0;
    const topInset = gola ? golaRecessDepth : 0;
    return {
      sides,
      notches,
      bottom: board(caps.capWidth, t, caps.capDepth - bottomInset, 0, bottomY, -bottomInset / 2),
      top: board(caps.capWidth, t, caps.capDepth - topInset, 0, topY, topInset / 2),
      back,
    };
  }
  const frontTieInset = gola ? golaRecessDepth : 0;
  const frontTie = board(inner, t, 100, 0, topY, -depth / 2 + 50 + frontTieInset);
  const rearTie = board(inner, t, 100, 0, topY, depth / 2 - 70);
  // Each tie is 100 deep and the rear one ends 20 mm before the rear edge, so the depth must be at
  // least 220, plus the recess for GOLA.
  if (boardsOverlap(frontTie, rearTie)) throw new Error(noRoomForParts);
  const bottom = board(inner, t, depth - 20, 0, bottomY, -10);
  return { sides, notches, bottom, frontTie, rearTie, back };
}

function golaNotches(model: string, height: number, item: CabinetItem): Notch[] {
  if (!model.startsWith("GOLA_")) return [];
  const hasDrawers = model === "GOLA_D3L" || model === "GOLA_D2L";
  return hasDrawers ? baseDrawerLayout(item).notches : [topNotch(height)];
}

/** Carcass panels in their fixed order, then the legs. */
export function drawBaseCarcass(item: CabinetItem, carcass: BaseCarcass): DrawingNode[] {
  const { width, depth, legHeight } = baseSize(item);
  const corpus = corpusDecor(item);
  const { caps: reach } = lamaReach(item);
  const named = partDefinitions(item);
  const nodes: DrawingNode[] = [];
  const add = (
    part: Board | undefined,
    material: PanelMaterial,
    line: string,
    marks: PanelMarks = {},
  ) => {
    // Boards that this build doesn't have are skipped, so callers needn't know which build it is.
    if (part) nodes.push(drawBoard(part, material, { line, ...marks }));
  };

  // Key and text can disagree: on an unmirrored unit the first side has the key `side-left` but is
  // named "Desna stranica", as -x is on the viewer's right.
  carcass.sides.forEach((side, index) => {
    const part = named[index === 0 ? "side-left" : "side-right"];
    const { name } = sideName(item, side.centre.x, "Lijeva stranica", "Desna stranica");
    const definition = part && { ...part, name };
    if (carcass.notches.length === 0) add(side, corpus, "Bočna stranica", { definition });
    else {
      // No definition is lost here: notches need a GOLA model, and definitions exist for D3L
      // alone.
      nodes.push(drawNotchedSide(side, carcass.notches, corpus, { line: "Bočna stranica" }));
    }
  });
  add(reachBack(carcass.bottom, reach), { base: "cabinetBottom" }, "Pod", {
    definition: named["cabinet-bottom"],
  });
  add(carcass.sinkRail, { ...corpus, grain: "horizontal" }, "Zadnji veznik");
  add(carcass.sinkBack, corpus, "Leđa sudopera");
  add(carcass.top && reachBack(carcass.top, reach), corpus, "Strop", { partName: "Strop" });
  add(carcass.frontTie, corpus, "Prednji veznik", { definition: named["tie-front"] });
  add(carcass.rearTie, corpus, "Zadnji veznik", { definition: named["tie-rear"] });
  add(carcass.back && moveBack(carcass.back, reach), { base: "back" }, "Leđa elementa", {
    definition: named.back,
  });
  return [...nodes, ...legNodes(width, depth, legHeight)];
}

/** Panels of the three-drawer unit carry the keys of its built-in template. */
function partDefinitions(item: CabinetItem): Record<string, PartDefinition> {
  if (item.model !== "D3L" || item.corpusConstruction === "B") return {};
  return Object.fromEntries(builtInGroupTemplates.D3L.parts.map((part) => [part.id, part]));
}
