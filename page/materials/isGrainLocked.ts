import type { ProjectRecord } from "../shell/project/projectRecord";
import { isWoodMaterial } from "./isWoodMaterial";

/** Woods keep their grain and other decors may be turned, unless the user chose otherwise in this project. */
export const isGrainLocked = (
  { optimizerPrefs }: Pick<ProjectRecord, "optimizerPrefs">,
  material: string,
): boolean => optimizerPrefs?.grainLocks?.[material] ?? isWoodMaterial(material);
