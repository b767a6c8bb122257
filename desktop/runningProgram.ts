import { createHash } from "node:crypto";
import { rmSync } from "node:fs";
import { connect, createServer, type Server } from "node:net";
import { join } from "node:path";
import type { SystemFolders } from "./platform/shell";

/** Where a later start of the same user finds this one. The folder's rights keep other users out. */
function meetingPoint({ program }: SystemFolders): string {
  if (process.platform !== "win32") return join(program, "running.sock");
  return `\\\\.\\pipe\\veltrano-${createHash("sha256").update(program).digest("hex").slice(0, 16)}`;
}

/** Asks a program that is already running to come forward. False: there is none, or none any more. */
export function callRunningProgram(folders: SystemFolders): Promise<boolean> {
  return new Promise((answered) => {
    const socket = connect(meetingPoint(folders));
    socket.setTimeout(10_000, () => socket.destroy(new Error("Program ne odgovara.")));
    socket.once("data", () => {
      socket.end();
      answered(true);
    });
    socket.once("error", () => answered(false));
    socket.once("close", () => answered(false));
  });
}

/** Listens for later starts. Call it only when no program answers. */
export function awaitLaterStarts(folders: SystemFolders, comeForward: () => Promise<void>): Server {
  const point = meetingPoint(folders);
  // What a killed program left behind would keep this one from listening.
  if (process.platform !== "win32") rmSync(point, { force: true });
  const server = createServer((socket) => {
    socket.on("error", () => {}); // the later start can be gone already
    comeForward()
      .catch(console.error)
      .finally(() => socket.end("ok"));
  });
  // Without it the program still works; a later start then finds its port taken and says so.
  server.on("error", (error) => console.error(error));
  server.listen(point);
  server.unref();
  return server;
}
