/*
 * Builds one of the saw's files from the current cutting layout and hands it to the user. The
 * `file` record supplies the file name, the writer and the error texts, so the same path serves
 * each kind. The checks for pieces and layout come first, then the interchange is built and
 * written to text. `save` delivers that text through the desktop app, the file picker or a plain
 * download, and its answer decides between the status message and null.
 */
import { errorText } from "../../shell/errorText";
import { safeFileName } from "../../shell/safeFileName";
import { desktop } from "../../shell/view/desktop";
import { downloadFile } from "../../shell/view/download";
import { saveWithPicker } from "../../shell/view/saveWithPicker";
import { workspace } from "../../shell/view/workspaceState";
import type { CadmaticProfile } from "../saw/exports/homagSaw";
import type { SawFile } from "../saw/sawExport";
import { buildSawInterchange } from "../saw/sawInterchange";
import { upToDateLayout } from "./currentLayout";
import { gatherForCutting } from "./gatherForCutting";

interface SawOptions {
  cncEnabled: boolean;
  profile: CadmaticProfile;
}

/**
 * Writes one of the saw's files where the user chooses. Returns the message for the status line, or
 * null when the user cancelled.
 */
export async function saveSawExport(
  file: SawFile,
  { cncEnabled, profile }: SawOptions,
): Promise<string | null> {
  const { fileName, write, failure, withoutLayout, withoutPieces } = file;
  // Comes before the layout check, so an empty project gets its own message and not the request to
  // optimise first. The pieces are gathered only for files that define `withoutPieces`.
  if (withoutPieces && gatherForCutting().toCut.length === 0) throw new Error(withoutPieces);
  const layout = upToDateLayout();
  if (!layout) throw new Error(withoutLayout ?? "Prvo optimiziraj krojnu listu.");
  const { name: projectName, id: projectId } = workspace.currentProject;
  try {
    const interchange = buildSawInterchange(layout.groups, { projectName, projectId, cncEnabled });
    const { text, warning = "" } = write(interchange, { profile });
    const name = fileName(safeFileName(projectName));
    const isSaved = await save(file, name, text);
    // Without a warning this is an empty string, which callers must tell apart from the null of a
    // cancelled save.
    return isSaved ? warning : null;
  } catch (error) {
    // Covers building, writing and saving. The two checks above throw outside the `try`, so their
    // messages carry no prefix.
    throw new Error(`${failure}: ${errorText(error)}`, { cause: error });
  }
}

/** False when the user cancelled. */
async function save({ kind, fileType }: SawFile, fileName: string, data: string): Promise<boolean> {
  if (kind === "json" && desktop.saveSawInterchange) {
    return (await desktop.saveSawInterchange({ fileName, data })) !== null;
  }
  if (kind !== "json" && desktop.saveSawProbe) {
    const mode = kind === "program" ? "program" : "";
    return (await desktop.saveSawProbe({ fileName, data, mode })) !== null;
  }
  if (fileType) {
    const type = { description: fileType, accept: { "application/json": [".json"] } };
    const isSaved = await saveWithPicker(fileName, data, type);
    // True and false are final, so a cancelled picker doesn't start a download. Only null goes on
    // to it.
    if (isSaved !== null) return isSaved;
  }
  downloadFile(fileName, data, kind === "json" ? "application/json" : "text/plain;charset=utf-8");
  return true;
}
