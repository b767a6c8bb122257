/*
 * Checks `connectionError` against real failures of `fetch`: an HTTPS server with a self-signed
 * certificate, then the same address after the server has closed.
 */
import { createServer } from "node:https";
import { expect, test } from "vitest";
import { listen } from "../tests/fiscal/listen";
import { makeCertificate } from "../tests/fiscal/testAuthority";
import { connectionError } from "./connectionError";

const messageFor = (address: string) =>
  fetch(address).catch((cause) => connectionError("Nije poslano.", "ponovi.", cause).message);

test("a failed request is a Croatian sentence with the code behind it", async () => {
  const server = await listen(createServer(makeCertificate("stranac")));
  const address = `https://${server.host}/`;
  expect(await messageFor(address)).toBe(
    "Nije poslano. Poslužitelj nije potvrđen: provjeri datum i vrijeme na računalu i ponovi. (DEPTH_ZERO_SELF_SIGNED_CERT)",
  );
  // With the port closed, the request fails while connecting and no certificate is seen, so both
  // the code and the advice change.
  server.close();
  expect(await messageFor(address)).toBe(
    "Nije poslano. Provjeri internetsku vezu i ponovi. (ECONNREFUSED)",
  );
});
