import { defineConfig } from "vite";

/** The page: built into dist/page, from where the page host serves it together with assets/. */
export default defineConfig(({ command }) => ({
  root: "page",
  // The development server replaces the page host, which serves assets/ itself.
  publicDir: command === "serve" ? "../assets" : false,
  server: {
    headers: {
      "Cross-Origin-Opener-Policy": "same-origin",
      "Cross-Origin-Embedder-Policy": "require-corp",
    },
  },
  base: "/",
  build: {
    outDir: "../dist/page",
    emptyOutDir: true,
    target: "chrome120",
    // The host serves ".js" as scripts, so every chunk keeps that ending.
    chunkSizeWarningLimit: 4000,
    rolldownOptions: {
      output: {
        // The start's code comes in three files of similar size, which the browser parses side by side.
        codeSplitting: {
          groups: [
            { name: "three", test: (id) => id.includes("/three/build/") },
            { name: "furniture", test: (id) => id.endsWith("/page/elements/families.ts") },
            { name: "start", test: (id) => id.endsWith("/page/shell/app/start.ts") },
          ],
        },
      },
    },
  },
  worker: { format: "es" },
}));
