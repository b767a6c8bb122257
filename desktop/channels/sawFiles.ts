/*
 * Saves cutting data that arrives as text, either as a .saw file or as JSON. Both channels read
 * the request with `readSawFile` and end in `saveSawFile`; they differ in extension, default name
 * and dialog texts.
 */
import { join } from "node:path";
import { askNewPath } from "../askNewPath";
import { channel } from "../channel";
import { lastComponent, writeWhole } from "../files";
import type { Shell } from "../platform/shell";
import { readRecord, readText } from "../readRequest";

interface SawFile {
  fileName: string;
  data: string;
}

export const saveSawProbe = channel({
  name: "ombrel:save-saw-probe",
  read: (request) => ({ ...readSawFile(request), mode: readText(readRecord(request).mode) }),
  handle({ fileName, data, mode }, { shell }) {
    // The mode changes only the dialog's title and filter, not the data. A value other than
    // "program" gets the title that warns against cutting.
    const isProgram = mode === "program";
    return saveSawFile(shell, "saw", fileName || "VT-PROBA-UVOZA.saw", data, {
      title: isProgram
        ? "Spremi HOMAG SAW za simulaciju"
        : "SAW PROBA UVOZA – bez rezova, nije za piljenje",
      filterName: isProgram ? "HOMAG SAW" : "SAW proba uvoza",
    });
  },
});

export const saveSawInterchange = channel({
  name: "ombrel:save-saw-interchange",
  read: readSawFile,
  handle: ({ fileName, data }, { shell }) =>
    saveSawFile(shell, "json", fileName || "VT-krojna-shema.json", data, {
      title: "Spremi VT krojnu shemu",
      filterName: "VT krojna shema (JSON)",
    }),
});

function readSawFile(request: unknown): SawFile {
  const { fileName, data } = readRecord(request);
  return { fileName: readText(fileName), data: readText(data) };
}

/**
 * Proposes a name in which each character outside the allowed set is an underscore: "Krojna šema
 * 1.saw" becomes "Krojna__ema_1.saw". Without a chosen path it writes nothing and returns null.
 */
async function saveSawFile(
  shell: Shell,
  extension: string,
  fileName: string,
  data: string,
  { title, filterName }: { title: string; filterName: string },
): Promise<string | null> {
  // Controllers of panel saws read nothing but these characters in a file name.
  const proposed = lastComponent(fileName).replace(/[^A-Za-z0-9_.-]/g, "_");
  const path = await askNewPath(shell, extension, {
    title,
    startAt: join(shell.folders.documents, proposed),
    filters: [{ name: filterName, extensions: [extension] }],
  });
  if (path !== null) writeWhole(path, data);
  return path;
}
