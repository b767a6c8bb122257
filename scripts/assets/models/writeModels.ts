/*
 * Writes the models one after another below the given folder, joining the parts of each into
 * meshes first; paths ending in .glb get glbFile's output, others VRML text.
 */
import { mkdir, writeFile } from "node:fs/promises";
import { dirname, join } from "node:path";
import { glbFile } from "./glbFile";
import { joinParts } from "./meshes";
import { modelFiles } from "./modelFiles";
import { vrmlFile } from "./vrmlFile";

export async function writeModels(folder: string): Promise<void> {
  for (const [path, parts] of modelFiles()) {
    const meshes = joinParts(parts);
    const file = join(folder, path);
    await mkdir(dirname(file), { recursive: true });
    await writeFile(file, path.endsWith(".glb") ? glbFile(meshes) : vrmlFile(meshes));
  }
}
