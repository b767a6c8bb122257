import { createHash } from "node:crypto";
import { rmSync } from "node:fs";
import { connect, createServer, type Server } from "node:net";
import { join } from "node:path";
import type { SystemFolders } from "./platform/shell";

/**
 * The socket through which a second instance of the same user finds this one. The folder's
 * permissions keep other users out.
 */
function instanceSocketPath({ program }: SystemFolders): string {
  if (process.platform !== "win32") return join(program, "running.sock");
  return `\\\\.\\pipe\\veltrano-${createHash("sha256").update(program).digest("hex").slice(0, 16)}`;
}

/** Asks a running instance to bring its window to the front. Returns false when none is running. */
export function activateRunningInstance(folders: SystemFolders): Promise<boolean> {
  const point = instanceSocketPath(folders);
  return new Promise((answered) => {
    const socket = connect(point);
    socket.setTimeout(10_000, () => socket.destroy(new Error("Program ne odgovara.")));
    socket.once("data", () => {
      socket.end();
      answered(true);
    });
    socket.once("error", ({ code }: NodeJS.ErrnoException) => {
      // A killed program left this socket behind, and it would keep the next one from listening.
      if (code === "ECONNREFUSED" && process.platform !== "win32") rmSync(point, { force: true });
      answered(false);
    });
    socket.once("close", () => answered(false));
  });
}

/** Listens for later starts. Null when it can't, as when a start of the same moment listens already. */
export function listenForSecondInstance(
  folders: SystemFolders,
  bringToFront: () => Promise<void>,
): Promise<Server | null> {
  const server = createServer((socket) => {
    socket.on("error", () => {}); // the later start can be gone already
    bringToFront()
      .catch(console.error)
      .finally(() => socket.end("ok"));
  });
  return new Promise((settled) => {
    server.on("error", () => settled(null));
    server.listen(instanceSocketPath(folders), () => settled(server)).unref();
  });
}
