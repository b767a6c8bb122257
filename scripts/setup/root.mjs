/*
 * Stops on Node older than 20.19, then derives the program's folder from this module's own
 * location.
 */
import { fileURLToPath } from "node:url";
import { stop } from "./run.mjs";

const [major = 0, minor = 0] = process.versions.node.split(".").map(Number);
if (major < 20 || (major === 20 && minor < 19)) stop("Veltrano treba Node 20.19 ili noviji.");

/** The program's folder. */
export const root = fileURLToPath(new URL("../../", import.meta.url));
