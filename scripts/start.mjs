// `npm start`: sets up what is missing, then opens the program. Needs nothing but Node.
import { join } from "node:path";
import { pathToFileURL } from "node:url";
import { findOrInstallBrowser, installDialogs } from "./setup/browser.mjs";
import { buildProgram } from "./setup/build.mjs";
import { installPackages } from "./setup/packages.mjs";
import { root } from "./setup/root.mjs";
import { stop } from "./setup/run.mjs";

const needsDisplay = process.platform === "linux";
const windows = !needsDisplay || Boolean(process.env.DISPLAY || process.env.WAYLAND_DISPLAY);

installPackages(root);
const browser = findOrInstallBrowser(root);
if (windows) installDialogs();
if (!buildProgram(root)) stop("Program se ne može izgraditi.");

const { runProgram } = await import(pathToFileURL(join(root, "dist", "desktop", "main.js")).href);
await runProgram({ root, browser, windows });
