import { randomBytes } from "node:crypto";
import { createReadStream } from "node:fs";
import { stat } from "node:fs/promises";
import { createServer, type IncomingMessage, type ServerResponse } from "node:http";
import type { AddressInfo } from "node:net";
import { extname, resolve, sep } from "node:path";
import { errorText } from "../page/shell/errorText";

const mediaTypes: Record<string, string> = {
  ".html": "text/html; charset=utf-8",
  ".js": "text/javascript; charset=utf-8",
  ".css": "text/css",
  ".json": "application/json",
  ".wasm": "application/wasm",
  ".png": "image/png",
  ".jpg": "image/jpeg",
  ".svg": "image/svg+xml",
};

/**
 * The page holds the bridge, and its launch cookie goes to every port of this computer: it runs only its
 * own script files and requests nothing from another origin. Windows that it opens inherit the policy.
 */
const contentSecurityPolicy = [
  // Pictures, fonts and models also come from bytes in projects and settings.
  "default-src 'self' data: blob:",
  "script-src 'self'",
  // Printed documents bring their styles with them.
  "style-src 'self' 'unsafe-inline'",
  "base-uri 'none'",
  "form-action 'self'",
  "frame-ancestors 'self'",
].join("; ");

/** The isolation headers give the page shared memory, which the cutting solver's threads need. */
const pageHeaders = {
  "Cache-Control": "no-store",
  "Content-Security-Policy": contentSecurityPolicy,
  "Cross-Origin-Opener-Policy": "same-origin",
  "Cross-Origin-Embedder-Policy": "require-corp",
} as const;

/** An answer that is made when it is asked for, instead of a file. */
export interface HostRoute {
  type: keyof typeof mediaTypes;
  body(): string;
}

interface StaticHostOptions {
  /** 0 lets the system choose. */
  port?: number;
  /** Folders that are searched after the root, in this order. */
  moreRoots?: readonly string[];
  /** Keyed by request path, behind the launch token like every file. */
  routes?: Readonly<Record<string, HostRoute>>;
  /** Paths of files that are served without the launch token. */
  openPaths?: readonly string[];
}

export interface StaticHost {
  /** The launch address: the only way in for a browser without the cookie. */
  url: string;
  close(): Promise<void>;
}

/** Serves the page files on the loopback interface, to holders of this start's launch token only. */
export async function startStaticHost(
  root: string,
  { port = 0, moreRoots = [], routes = {}, openPaths = [] }: StaticHostOptions = {},
): Promise<StaticHost> {
  const token = randomBytes(24).toString("hex");
  const cookie = `vtLaunch=${token}`;
  const roots = [root, ...moreRoots].map((folder) => resolve(folder));

  async function answer(request: IncomingMessage, response: ServerResponse): Promise<void> {
    const end = (status: number) => {
      response.writeHead(status).end();
    };
    const address = readAddress(request.url);
    if (address === null) return end(400);

    if (address.searchParams.get("launch") === token) {
      response.setHeader("Set-Cookie", `${cookie}; HttpOnly; SameSite=Strict; Path=/`);
    } else if (
      !openPaths.includes(address.pathname) &&
      !request.headers.cookie?.split(";").some((piece) => piece.trim() === cookie)
    ) {
      return end(403);
    }

    const path = decodePath(address.pathname === "/" ? "/index.html" : address.pathname);
    if (path === null) return end(400);
    // The file system throws on a NUL instead of finding nothing.
    if (path.includes("\0")) return end(404);

    const route = Object.hasOwn(routes, path) ? routes[path] : undefined;
    if (route) return sendRoute(route, response);

    const files = roots.map((folder) => ({ folder, file: resolve(folder, `.${path}`) }));
    if (files.some(({ folder, file }) => !file.startsWith(folder + sep))) return end(403);
    for (const { file } of files) {
      if (await isFile(file)) return sendFile(file, response);
    }
    end(404);
  }

  const server = createServer((request, response) => {
    answer(request, response).catch(() => response.destroy());
  });
  await new Promise<void>((listening, failed) => {
    server.once("error", failed);
    server.listen(port, "127.0.0.1", () => {
      server.off("error", failed);
      listening();
    });
  });
  const { port: openPort } = server.address() as AddressInfo;
  return {
    url: `http://127.0.0.1:${openPort}/index.html?launch=${token}`,
    close: () =>
      new Promise((closed) => {
        server.close(() => closed());
        server.closeAllConnections();
      }),
  };
}

/** null for a request target such as "//", which is no address. */
function readAddress(target = "/"): URL | null {
  try {
    return new URL(target, "http://127.0.0.1");
  } catch {
    return null;
  }
}

function decodePath(path: string): string | null {
  try {
    return decodeURIComponent(path);
  } catch {
    return null;
  }
}

async function isFile(path: string): Promise<boolean> {
  try {
    return (await stat(path)).isFile();
  } catch {
    return false;
  }
}

function sendRoute(route: HostRoute, response: ServerResponse): void {
  try {
    const body = route.body();
    response.writeHead(200, { "Content-Type": mediaTypes[route.type], ...pageHeaders }).end(body);
  } catch (error) {
    // The message is for the page's user, so it goes out whole.
    response.writeHead(500, { "Content-Type": "text/plain; charset=utf-8", ...pageHeaders });
    response.end(errorText(error));
  }
}

function sendFile(path: string, response: ServerResponse): void {
  const type = mediaTypes[extname(path).toLowerCase()] ?? "application/octet-stream";
  const stream = createReadStream(path);
  stream.once("open", () => {
    response.writeHead(200, { "Content-Type": type, ...pageHeaders });
    stream.pipe(response);
  });
  // The file can vanish after the look-up: the page notices a destroyed connection, but not a
  // truncated file.
  stream.once("error", () => response.destroy());
  response.once("close", () => stream.destroy());
}
