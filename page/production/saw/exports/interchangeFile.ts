/*
 * Serialises the whole layout record as JSON indented by two spaces, adding no check or conversion
 * of its own, and asks for no button in the dialog.
 */
import type { SawExport } from "../sawExport";

/** The hand-over record itself. */
export const interchangeFile: SawExport = {
  control: "exportSawData",
  label: "Spremi VT shemu za pilu (JSON)",
  kind: "json",
  fileName: (project) => `${project}-VT-krojna-shema.json`,
  failure: "Spremanje nije uspjelo",
  withoutLayout: "Prvo pokreni optimizaciju.",
  withoutPieces: "Nema dijelova za izvoz.",
  fileType: "Veltrano krojna shema (JSON)",
  hidden: true,
  write: (layout) => ({ text: JSON.stringify(layout, null, 2) }),
};
