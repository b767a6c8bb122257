import { once } from "node:events";
import { createServer } from "node:net";

/**
 * A port that a walk can leave and take again. It lies below the range from which the system gives
 * ports to other programs, so none of them takes it in between.
 */
export async function freePort(): Promise<number> {
  for (let port = 24_100 + (process.pid % 800); ; port++) {
    const server = createServer().listen(port, "127.0.0.1");
    try {
      await once(server, "listening");
    } catch (error) {
      if ((error as NodeJS.ErrnoException).code === "EADDRINUSE") continue;
      throw error;
    }
    await once(server.close(), "close");
    return port;
  }
}
