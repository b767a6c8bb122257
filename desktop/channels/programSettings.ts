/*
 * Connects two channels to the program settings kept under the shell's folders; a save answers
 * `true` only when the write has come back without throwing.
 */
import { channel, nothing } from "../channel";
import { readProgramSettings, writeProgramSettings } from "../programSettings";
import { readRecord } from "../readRequest";

export const loadProgramSettings = channel({
  name: "veltrano:get-program-settings",
  read: nothing,
  handle: (_request, { shell }) => readProgramSettings(shell.folders),
});

export const saveProgramSettings = channel({
  name: "veltrano:save-program-settings",
  read: readRecord,
  handle(settings, { shell }) {
    writeProgramSettings(shell.folders, settings);
    return true;
  },
});
