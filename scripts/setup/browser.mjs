import { accessSync, constants, existsSync, readFileSync } from "node:fs";
import { delimiter, join } from "node:path";
import { run, stop } from "./run.mjs";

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
  const setting = JSON.parse(readFileSync(join(root, "veltrano.config.json"), "utf8")).browser;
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

/** The first of these programs that lies on the PATH. */
export function findProgram(wanted) {
  const folders = (process.env.PATH ?? "").split(delimiter).filter(Boolean);
  return wanted
    .flatMap((name) => folders.map((folder) => join(folder, name)))
    .find((file) => {
      try {
        accessSync(file, constants.X_OK);
        return true;
      } catch {
        return false;
      }
    });
}

/** Undefined where it can't be done: elsewhere than on Debian, or without the rights. */
export function installOnDebian(...packages) {
  if (process.getuid?.() !== 0 || !findProgram(["apt-get"])) return undefined;
  console.log(`Instaliram ${packages.join(", ")}…`);
  const env = { ...process.env, DEBIAN_FRONTEND: "noninteractive" };
  const quiet = { env, stdio: ["ignore", "ignore", "inherit"] };
  run("apt-get", ["update", "-qq"], quiet);
  return (
    run("apt-get", ["install", "-y", "-qq", "--no-install-recommends", ...packages], quiet) ||
    undefined
  );
}
