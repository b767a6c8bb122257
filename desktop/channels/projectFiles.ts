/*
 * Lets the user pick where a project is saved, writes it there and opens one again. Choosing a
 * path writes nothing: it only answers with the path, and a separate request brings a path and the
 * data. Both dialogs start in the projects folder, and a cancelled dialog answers null.
 */
import { readFileSync } from "node:fs";
import { basename, join, resolve } from "node:path";
import { askNewPath } from "../askNewPath";
import { channel, nothing } from "../channel";
import { dialogFolder } from "../documentFolders";
import { keepBackup, lastComponent, writeWhole } from "../files";
import { readRecord, readText } from "../readRequest";

const projectFilter = { name: "Veltrano projekt", extensions: ["vt"] };
const projectEnding = /\.vt$/i;

export const chooseProjectSavePath = channel({
  name: "ombrel:choose-project-save-path",
  read: (request) => ({ suggestedName: readText(readRecord(request).suggestedName) }),
  async handle({ suggestedName }, { shell }) {
    const folder = dialogFolder(shell.folders, "projects");
    const name = lastComponent(suggestedName) || "Novi-projekt.vt";
    // An old ending is replaced and a missing one added: "Kuhinja.ombrel" and "Kuhinja" both
    // become "Kuhinja.vt", while "Kuhinja.VT" stays as it is.
    const proposed = projectEnding.test(name) ? name : `${name.replace(/\.ombrel$/i, "")}.vt`;
    const filePath = await askNewPath(shell, "vt", {
      title: "Spremi projekt kao",
      startAt: join(folder, proposed),
      filters: [projectFilter],
    });
    if (filePath === null) return null;
    return { filePath, projectName: basename(filePath).replace(projectEnding, "") };
  },
});

export const saveProjectPath = channel({
  name: "ombrel:save-project-path",
  read(request) {
    const { filePath, data } = readRecord(request);
    return { filePath: readText(filePath), data: readText(data) };
  },
  handle({ filePath, data }) {
    const path = resolve(filePath);
    // The path comes from the request and not from the dialog, so its ending is tested here,
    // before a file is touched.
    if (!projectEnding.test(path)) throw new Error("Projekt mora imati nastavak .vt.");
    // Must run before the write: afterwards the path holds the new data and its earlier content
    // could no longer be kept.
    keepBackup(path, new Date(), ".vt");
    writeWhole(path, data);
    return path;
  },
});

export const openProjectFile = channel({
  name: "ombrel:open-project-file",
  read: nothing,
  async handle(_request, { shell }) {
    const filePath = await shell.askOpenPath({
      title: "Učitaj Veltrano projekt",
      startAt: dialogFolder(shell.folders, "projects"),
      filters: [
        projectFilter,
        { name: "Stariji projekt", extensions: ["ombrel"] },
        { name: "JSON datoteka", extensions: ["json"] },
        { name: "Sve datoteke", extensions: [] },
      ],
    });
    if (filePath === null) return null;
    // Editors on Windows put a byte-order mark in front, which the page would take for content.
    return { filePath, data: readFileSync(filePath, "utf8").replace(/^\uFEFF/, "") };
  },
});
