import {
  type Board,
  type Column,
  columnWidth,
  isTurned,
  kindKey,
  stripHeight,
} from "./cuttingProblem";
import type { SolverInstance } from "./solverContract";

const intermediate = -2;
const rest = -1;

/** A rectangle as it is searched: strips along x, sizes without kerf, the usable board at (0, 0). */
interface Area {
  readonly x: number;
  readonly y: number;
  readonly w: number;
  readonly h: number;
}

/**
 * The cut tree as lines of text. Per board: the whole sheet, the trimmed sheet, the strips over its
 * full length, the pieces of each strip. A piece smaller than its place lies one level deeper,
 * beside its rest, because it takes one more cut. Every rest is a node: the cut metres are counted
 * where the next node begins.
 */
export function writeCertificate(instance: SolverInstance, boards: readonly Board[]): string {
  const bin = instance.bin_types[0];
  const kerf = instance.cut_thickness;
  const turned = isTurned(instance);
  const lines = ["PLATE_ID,COPIES,NODE_ID,X,Y,WIDTH,HEIGHT,TYPE,CUT,PARENT"];
  const takeItem = itemsByKind(instance);
  let plate = 0;

  const add = (area: Area, type: number, cut: number, parent: number | "", shift = true) => {
    const { x, y, w, h } = turned ? { x: area.y, y: area.x, w: area.h, h: area.w } : area;
    const left = shift ? bin.left_trim : 0;
    const bottom = shift ? bin.bottom_trim : 0;
    const node = lines.length - 1;
    lines.push([plate, 1, node, x + left, y + bottom, w, h, type, cut, parent].join());
    return node;
  };
  const addRest = (area: Area, cut: number, parent: number) => {
    if (area.w > 0 && area.h > 0) add(area, rest, cut, parent);
  };

  const addColumn = (column: Column, area: Area, parent: number) => {
    const only = column[0]!;
    if (column.length === 1 && only.height - kerf === area.h) {
      add(area, takeItem(only.kind), 2, parent);
      return;
    }
    const node = add(area, intermediate, 2, parent);
    let y = area.y;
    for (const piece of column) {
      const place = { x: area.x, y, w: area.w, h: piece.height - kerf };
      const w = piece.width - kerf;
      if (w === area.w) add(place, takeItem(piece.kind), 3, node);
      else {
        const wider = add(place, intermediate, 3, node);
        add({ ...place, w }, takeItem(piece.kind), 4, wider);
        addRest({ ...place, x: place.x + w + kerf, w: place.w - w - kerf }, 4, wider);
      }
      y += piece.height;
    }
    addRest({ ...area, y, h: area.y + area.h - y }, 3, node);
  };

  for (const board of boards) {
    const sheet = { x: 0, y: 0, w: bin.width, h: bin.height };
    const usable = {
      x: 0,
      y: 0,
      w: bin.width - bin.left_trim - bin.right_trim,
      h: bin.height - bin.bottom_trim - bin.top_trim,
    };
    const turn = (area: Area) => (turned ? { x: 0, y: 0, w: area.h, h: area.w } : area);
    const { w: width, h: height } = turn(usable);
    const root = add(turn(sheet), intermediate, 0, "", false);
    const trimmed = add(turn(usable), intermediate, 0, root);
    let y = 0;
    for (const strip of board) {
      const h = stripHeight(strip) - kerf;
      const node = add({ x: 0, y, w: width, h }, intermediate, 1, trimmed);
      let x = 0;
      for (const column of strip) {
        const w = columnWidth(column) - kerf;
        addColumn(column, { x, y, w, h }, node);
        x += w + kerf;
      }
      addRest({ x, y, w: width - x, h }, 2, node);
      y += h + kerf;
    }
    addRest({ x: 0, y, w: width, h: height - y }, 1, trimmed);
    plate++;
  }
  return lines.join("\n");
}

/** Hands out the item types of a kind, each as often as it has copies. */
function itemsByKind(instance: SolverInstance): (kind: number) => number {
  const kinds = new Map<string, number[]>();
  instance.item_types.forEach((item, index) => {
    const indices = kinds.get(kindKey(item)) ?? [];
    for (let copy = 0; copy < item.copies; copy++) indices.push(index);
    kinds.set(kindKey(item), indices);
  });
  const items = [...kinds.values()].map((indices) => indices.values());
  return (kind) => {
    const next = items[kind]!.next();
    if (next.done) throw new Error("Raspored krojenja sadrži komad previše.");
    return next.value;
  };
}
