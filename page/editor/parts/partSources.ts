import type { ProjectItem } from "../../shell/project/projectRecord";
import { assemblyParts } from "./assemblyParts";
import { blindCornerParts } from "./blindCornerParts";
import { overrideParts } from "./overrideParts";
import type { PartSource } from "./partSource";

/** Items whose parts are edited in a way of their own: one file, one line here. */
const specialSources: readonly PartSource[] = [blindCornerParts, assemblyParts];

export const partSourceOf = (item: ProjectItem): PartSource =>
  specialSources.find((source) => source.serves(item)) ?? overrideParts;
