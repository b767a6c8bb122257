import type { Box3 } from "three";
import { axes } from "../../geometry";

/** Boards count as this much larger all round, which closes the joints between fronts. */
const halfJoint = 2.5;
/** The grid grows with the cube of the boards; an element with more cells is taken to hide nothing. */
const maxCells = 50_000;
const [air, board, outside] = [0, 1, 2];

/**
 * Returns a test of whether these boards shut a box in on every side. Their faces divide space into a
 * grid, which is flooded from the outside: a box is enclosed when the flood doesn't touch it.
 */
export function enclosureOf(boards: readonly Box3[]): (box: Box3) => boolean {
  const grown = boards.map((box) => box.clone().expandByScalar(halfJoint));
  const planes = axes.map((axis) =>
    [...new Set(grown.flatMap(({ min, max }) => [min[axis], max[axis]]))].sort((a, b) => a - b),
  );
  const [nx, ny, nz] = planes.map(({ length }) => length + 1);
  if (nx * ny * nz > maxCells) return () => false;
  const cells = new Uint8Array(nx * ny * nz).fill(air);

  /** Visits the rows of cells that a box overlaps, until `visit` returns true. */
  function someRow({ min, max }: Box3, visit: (from: number, to: number) => boolean): boolean {
    const [x0, y0, z0] = axes.map((axis, at) => countWhile(planes[at], (p) => p <= min[axis]));
    const [x1, y1, z1] = axes.map((axis, at) => countWhile(planes[at], (p) => p < max[axis]));
    for (let z = z0; z <= z1; z++) {
      for (let y = y0; y <= y1; y++) {
        const row = nx * (y + ny * z);
        if (visit(row + x0, row + x1 + 1)) return true;
      }
    }
    return false;
  }

  for (const box of grown) {
    someRow(box, (from, to) => {
      cells.fill(board, from, to);
      return false;
    });
  }
  flood(cells, [1, nx, nx * ny]);

  return (box) =>
    !someRow(box.clone().expandByScalar(halfJoint + 0.1), (from, to) => {
      for (let cell = from; cell < to; cell++) if (cells[cell] === outside) return true;
      return false;
    });
}

function countWhile(values: readonly number[], holds: (value: number) => boolean): number {
  let count = 0;
  while (count < values.length && holds(values[count])) count++;
  return count;
}

/** The grid's border cells all lie outside, so a step that wraps around to the next row does no harm. */
function flood(cells: Uint8Array, strides: readonly number[]): void {
  const reached = [0];
  cells[0] = outside;
  const enter = (cell: number) => {
    if (cell < 0 || cell >= cells.length || cells[cell] !== air) return;
    cells[cell] = outside;
    reached.push(cell);
  };
  for (let cell = reached.pop(); cell !== undefined; cell = reached.pop()) {
    for (const stride of strides) {
      enter(cell - stride);
      enter(cell + stride);
    }
  }
}
