import { spawn } from "node:child_process";
import { findProgram, installOnDebian } from "./programs.mjs";
import { stop } from "./run.mjs";

/** Starts a virtual display on a computer that has none. */
export async function startDisplay() {
  const hasDisplay = process.env.DISPLAY || process.env.WAYLAND_DISPLAY;
  if (process.platform !== "linux" || hasDisplay) return { stop() {} };
  const program =
    findProgram(["Xvfb"]) ??
    (installOnDebian("xvfb") && findProgram(["Xvfb"])) ??
    stop("Instaliraj Xvfb ili pokreni testove na računalu sa zaslonom.");

  // The server picks a free display number and prints it.
  const server = spawn(program, ["-displayfd", "3", "-screen", "0", "1600x1100x24"], {
    stdio: ["ignore", "ignore", "ignore", "pipe"],
  });
  const number = await new Promise((told, failed) => {
    server.stdio[3].once("data", (text) => told(String(text).trim()));
    server.once("exit", () => failed(new Error("Xvfb nije pokrenut.")));
  });
  process.env.DISPLAY = `:${number}`;
  return { stop: () => server.kill() };
}
