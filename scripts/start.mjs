// `npm start`: sets up what is missing, then opens the program. Needs nothing but Node.
import { join } from "node:path";
import { pathToFileURL } from "node:url";
import { findOrInstallBrowser, installDialogs } from "./setup/browser.mjs";
import { buildProgram } from "./setup/build.mjs";
import { installPackages } from "./setup/packages.mjs";
import { root } from "./setup/root.mjs";
import { stop } from "./setup/run.mjs";

/**
 * On Linux without a display this is false: the browser search and dialogs are skipped, and the
 * page is served without a window.
 */
const hasDisplay =
  process.platform !== "linux" || Boolean(process.env.DISPLAY || process.env.WAYLAND_DISPLAY);

// Comes before the build, whose npm scripts need the packages.
installPackages(root);
const browser = hasDisplay && findOrInstallBrowser(root);
if (hasDisplay) installDialogs();
if (!buildProgram(root)) stop("Program se ne može izgraditi.");

/**
 * Imported only now, because the build above writes this file. Windows paths need the file URL.
 */
const host = await import(pathToFileURL(join(root, "dist", "desktop", "main.js")).href);
await (hasDisplay ? host.runProgram(root, browser) : host.servePage(root));
