import type { CadmaticProfile } from "./exports/homagSaw";
import type { SawInterchange } from "./sawInterchange";

/** A file with a button in the export panel. */
export interface SawExport extends SawFile {
  /** Id of its button. */
  control: string;
  label: string;
  /** Built for other programs; the dialog shows no button. */
  hidden?: boolean;
}

/** A file that the optimiser writes of its layout. */
export interface SawFile {
  /** How the file is saved: a trial for the saw, a program for it, or a record for people and programs. */
  kind: "probe" | "program" | "json";
  /** Takes the project's name as file names have it. */
  fileName(project: string): string;
  write(layout: SawInterchange, options: { profile: CadmaticProfile }): ExportedText;
  /** The prefix of an error message. */
  failure: string;
  /** The message while there is no layout; most exports use the default. */
  withoutLayout?: string;
  /** The message while there is nothing to cut. */
  withoutPieces?: string;
  /** The name of its file type. With one, a plain browser asks for the place instead of downloading. */
  fileType?: string;
}

interface ExportedText {
  text: string;
  /** Shown to the user after saving. */
  warning?: string;
}
