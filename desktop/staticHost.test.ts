/*
 * Starts one real host over a temporary folder tree and checks its answers to plain HTTP requests:
 * status, headers, launch token and failing routes. All tests share that host and the cookie that
 * is rebuilt from its launch address, so none of them may close it.
 */
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from "node:fs";
import { request } from "node:http";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterAll, beforeAll, expect, test } from "vitest";
import { type StaticHost, startStaticHost } from "./staticHost";

const folder = mkdtempSync(join(tmpdir(), "veltrano-page-"));
let host: StaticHost;
let cookie: string;

beforeAll(async () => {
  mkdirSync(join(folder, "page", "assets"), { recursive: true });
  mkdirSync(join(folder, "more", "decors"), { recursive: true });
  // It lies beside the served root, not in it, so only a path that climbs out could reach it.
  writeFileSync(join(folder, "secret.txt"), "x");
  writeFileSync(join(folder, "page", "index.html"), "<h1>Veltrano</h1>");
  writeFileSync(join(folder, "page", "window.html"), "");
  writeFileSync(join(folder, "page", "assets", "a.js"), "1");
  // The upper-case ending checks that the media type is looked up in lower case, and the second
  // folder that the search goes on after the root.
  writeFileSync(join(folder, "more", "decors", "F501_ST2.JPG"), "1");
  host = await startStaticHost(join(folder, "page"), {
    moreRoots: [join(folder, "more")],
    openPaths: ["/window.html"],
    routes: {
      "/host/key": { type: ".json", body: () => '"ab"' },
      "/host/broken": {
        type: ".json",
        body() {
          throw new Error("Baza je prevelika.");
        },
      },
    },
  });
  cookie = `vtLaunch=${new URL(host.url).searchParams.get("launch")}`;
});
afterAll(async () => {
  await host.close();
  rmSync(folder, { recursive: true });
});

/** The address goes out as written: a client's own address parser would resolve "..". */
function get(path: string, headers: Record<string, string> = {}) {
  const { port } = new URL(host.url);
  return new Promise<{ status?: number; headers: Record<string, unknown>; body: string }>(
    (done, failed) => {
      request({ host: "127.0.0.1", port, path, headers }, (response) => {
        let body = "";
        response.on("data", (chunk) => {
          body += chunk;
        });
        response.on("end", () =>
          done({ status: response.statusCode, headers: response.headers, body }),
        );
      })
        .on("error", failed)
        .end();
    },
  );
}

// The host checks address, token, encoding and folder in this order, so a request without the
// token gets 403 before its file is looked up. In "/assets/../a%2f../window.html" the URL parser
// resolves only the first "..", which leaves "/a%2f../window.html". That is not the open path,
// though it would decode to the same file. Likewise "/..%2fsecret.txt" stays one segment until it
// is decoded, and then it resolves outside the root.
for (const [path, withToken, status, type] of [
  ["/", true, 200, "text/html; charset=utf-8"],
  ["/assets/a.js?v=2", true, 200, "text/javascript; charset=utf-8"],
  ["/decors/F501_ST2.JPG", true, 200, "image/jpeg"],
  ["/host/key", true, 200, "application/json"],
  ["/window.html", false, 200, "text/html; charset=utf-8"],
  ["/", false, 403],
  ["/assets/../a%2f../window.html", false, 403],
  ["/index.html?launch=wrong", false, 403],
  ["/host/key", false, 403],
  ["/assets/", true, 404],
  ["/missing.js", true, 404],
  ["/a%00b", true, 404],
  ["/%zz", true, 400],
  ["//", false, 400], // any web page can send this one
  ["/..%2fsecret.txt", true, 403],
  ["/..%2f..%2fetc/passwd", true, 403],
] as const) {
  test(`${path} ${withToken ? "with" : "without"} the token gets ${status}`, async () => {
    // The foreign cookie in front makes the host split the header and trim the space before its
    // own piece.
    const answer = await get(path, withToken ? { cookie: `other=1; ${cookie}` } : {});
    expect(answer.status).toBe(status);
    if (status !== 200) return expect(answer.body).toBe("");
    expect(answer.headers).toMatchObject({
      "content-type": type,
      "cache-control": "no-store",
      "cross-origin-opener-policy": "same-origin",
      "cross-origin-embedder-policy": "require-corp",
    });
  });
}

test("the launch address hands the token over, also for a missing file", async () => {
  for (const path of ["/index.html", "/missing"]) {
    const { search } = new URL(host.url);
    // The cookie is set before the file is looked up, so the 404 for "/missing" carries it too.
    const answer = await get(path + search);
    expect(answer.headers["set-cookie"]).toEqual([`${cookie}; HttpOnly; SameSite=Strict; Path=/`]);
  }
});

test("a route that fails says why", async () => {
  const answer = await get("/host/broken", { cookie });
  expect([answer.status, answer.body]).toEqual([500, "Baza je prevelika."]);
});

test("a taken port refuses the start", async () => {
  // The shared host still holds this port. The listen error has to reject the start, or the caller
  // would wait forever.
  const port = Number(new URL(host.url).port);
  await expect(startStaticHost(folder, { port })).rejects.toMatchObject({ code: "EADDRINUSE" });
});
