import { cutCheck } from "./exports/cutCheck";
import { homagSaw } from "./exports/homagSaw";
import { interchangeFile } from "./exports/interchangeFile";
import { sawImportProbe } from "./exports/sawImportProbe";
import type { SawExport } from "./sawExport";

/** In the order of the export panel. */
export const sawExports: readonly SawExport[] = [
  sawImportProbe,
  cutCheck,
  homagSaw,
  interchangeFile,
];
