import { existsSync, readFileSync } from "node:fs";
import { join } from "node:path";
import { parseConfiguration } from "../../desktop/parseConfiguration.mjs";
import { findProgram, installOnDebian } from "./programs.mjs";
import { stop } from "./run.mjs";

const names = [
  "microsoft-edge",
  "microsoft-edge-stable",
  "google-chrome",
  "google-chrome-stable",
  "chromium",
  "chromium-browser",
  "msedge.exe",
  "chrome.exe",
];

const windowsPlaces = [
  "Microsoft\\Edge\\Application\\msedge.exe",
  "Google\\Chrome\\Application\\chrome.exe",
];

const macPlaces = ["Google Chrome", "Microsoft Edge", "Chromium"].map(
  (name) => `/Applications/${name}.app/Contents/MacOS/${name}`,
);

/** The program file of the browser that shows the program's windows. */
export function findOrInstallBrowser(root) {
  const setting = readBrowserSetting(join(root, "veltrano.config.json"));
  if (setting) {
    if (existsSync(setting)) return setting;
    stop(`Preglednik iz datoteke veltrano.config.json ne postoji: ${setting}`);
  }
  return (
    findBrowser() ??
    // Without its translations, Chromium ignores "--lang" and shows dates month first.
    (installOnDebian("chromium", "chromium-l10n") && findBrowser()) ??
    stop("Instaliraj preglednik Chromium, Chrome ili Edge pa ponovno upiši npm start.")
  );
}

function readBrowserSetting(file) {
  try {
    return parseConfiguration(readFileSync(file, "utf8")).browser;
  } catch (error) {
    stop(error.message);
  }
}

function findBrowser() {
  const folders = [
    process.env["ProgramFiles(x86)"],
    process.env.ProgramFiles,
    process.env.LOCALAPPDATA,
  ];
  const places = [
    ...folders
      .filter(Boolean)
      .flatMap((folder) => windowsPlaces.map((place) => join(folder, place))),
    ...(process.platform === "darwin" ? macPlaces : []),
  ];
  return places.find(existsSync) ?? findProgram(names);
}

/** Linux has no file dialog of its own; GNOME and KDE bring one. */
export function installDialogs() {
  if (process.platform !== "linux" || findProgram(["zenity", "kdialog", "yad"])) return;
  // Elsewhere the program names what to install when a dialog is first wanted.
  installOnDebian("yad");
}
