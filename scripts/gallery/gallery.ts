/**
 * Pictures of elements, to look at while building them:
 *   npx tsx scripts/gallery/gallery.ts                          every palette entry that is cut
 *   npx tsx scripts/gallery/gallery.ts cabinet3 sinkCab         these
 *   npx tsx scripts/gallery/gallery.ts doorcab '{"width":900}'  with other fields
 *   npx tsx scripts/gallery/gallery.ts project.json             a whole project: {items, eye, target}
 * They go to the folder in GALLERY_OUT, else to /tmp/gallery. GALLERY_CNC=1 adds the CNC markers.
 */
import { mkdirSync, readFileSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import puppeteer from "puppeteer-core";
import { createServer } from "vite";
import type { Gallery } from "./page";

declare const gallery: Gallery;

const root = join(import.meta.dirname, "../..");
const out = process.env.GALLERY_OUT ?? "/tmp/gallery";
mkdirSync(out, { recursive: true });

const server = await createServer({
  root,
  configFile: false,
  logLevel: "error",
  publicDir: join(root, "assets"),
  cacheDir: join(out, ".vite"),
  server: { port: 0, host: "127.0.0.1", hmr: false, watch: null },
  optimizeDeps: { include: ["three"] },
});
await server.listen();
const address = server.httpServer?.address();
const port = typeof address === "object" ? address?.port : undefined;

const browser = await puppeteer.launch({
  executablePath: process.env.CHROMIUM ?? "/usr/bin/chromium",
  args: ["--no-sandbox", "--enable-unsafe-swiftshader", "--ignore-gpu-blocklist"],
});
try {
  const page = await browser.newPage();
  page.on("console", (message) => {
    if (message.type() === "error") console.error("  ", message.text());
  });
  page.on("pageerror", (error) => console.error("  ", error));
  await page.goto(
    `http://127.0.0.1:${port}/scripts/gallery/index.html${process.env.GALLERY_CNC ? "?cnc" : ""}`,
  );
  await page.waitForFunction("window.gallery", { timeout: 60_000 });

  const save = (name: string, data: string) => {
    if (!data) return console.error(`${name}: nije prikazan`);
    const file = join(out, `${name}.png`);
    writeFileSync(file, Buffer.from(data.split(",")[1], "base64"));
    console.log(file);
  };

  const [first, ...rest] = process.argv.slice(2);
  if (first?.endsWith(".json")) {
    const { items, eye, target, size = [1372, 869] } = JSON.parse(readFileSync(first, "utf8"));
    const data = await page.evaluate((...all) => gallery.picture(...all), items, eye, target, size);
    save("project", data);
  } else {
    const words = first === undefined ? [] : [first, ...rest];
    const changes = JSON.parse(words.find((word) => word.startsWith("{")) ?? "{}");
    const named = words.filter((word) => !word.startsWith("{"));
    const kinds = named.length > 0 ? named : await page.evaluate(() => gallery.kinds());
    for (const kind of kinds) {
      save(kind, await page.evaluate((...all) => gallery.element(...all), kind, changes));
    }
  }
} finally {
  await browser.close();
  await server.close();
}
