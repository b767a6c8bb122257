/*
 * Writes meshes as VRML text: each one becomes a Shape with its colour, points, normals and
 * triangles. Of the finish, the colour alone is carried over.
 */
import type { ModelMesh } from "./meshes";

/**
 * Expects three numbers to a row. Going back through Number drops trailing zeros, so 12.50 is
 * written as 12.5.
 */
function rows(values: ArrayLike<number>, digits: number): string {
  const texts: string[] = [];
  for (let index = 0; index < values.length; index += 3)
    texts.push(
      [0, 1, 2].map((axis) => Number(values[index + axis]!.toFixed(digits)).toString()).join(" "),
    );
  return texts.join(",");
}

function screenColor(color: string): string {
  const value = Number.parseInt(color.slice(1), 16);
  // "#ff8000" splits into 255, 128 and 0 and becomes "1.000 0.502 0.000".
  return [value >> 16, (value >> 8) & 255, value & 255]
    .map((channel) => (channel / 255).toFixed(3))
    .join(" ");
}

/** A VRML 2.0 file with one shape for each mesh, lengths in millimetres. */
export function vrmlFile(meshes: readonly ModelMesh[]): string {
  const shapes = meshes.map(({ finish, positions, normals, indices }) => {
    const faces: string[] = [];
    // The −1 ends a face. Normals have no index list of their own and follow this one, so there
    // must be one per point.
    for (let index = 0; index < indices.length; index += 3)
      faces.push(`${indices[index]},${indices[index + 1]},${indices[index + 2]},-1`);
    return `Shape {
appearance Appearance { material Material { diffuseColor ${screenColor(finish.color)} } }
geometry IndexedFaceSet {
coord Coordinate { point [${rows(positions, 2)}] }
normal Normal { vector [${rows(normals, 3)}] }
coordIndex [${faces.join(",")}]
}
}`;
  });
  return `#VRML V2.0 utf8\n${shapes.join("\n")}\n`;
}
