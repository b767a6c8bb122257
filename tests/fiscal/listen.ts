import type { Server } from "node:http";
import type { AddressInfo } from "node:net";

/** Opens a server on a free port of this computer. */
export async function listen(server: Server): Promise<{ host: string; close(): void }> {
  await new Promise<void>((listening) => server.listen(0, "127.0.0.1", listening));
  return {
    host: `127.0.0.1:${(server.address() as AddressInfo).port}`,
    close() {
      server.close();
      server.closeAllConnections();
    },
  };
}
