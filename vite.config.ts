import { defineConfig } from "vite";

/** The page: built into dist/page, from where the page host serves it together with assets/. */
export default defineConfig({
  root: "page",
  publicDir: false,
  base: "/",
  build: {
    outDir: "../dist/page",
    emptyOutDir: true,
    target: "chrome120",
    // The host serves ".js" as scripts, so every chunk keeps that ending.
    chunkSizeWarningLimit: 4000,
  },
  worker: { format: "es" },
});
