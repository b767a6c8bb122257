import { defineConfig } from "vite";

/**
 * The cutting solver: built into dist/page/solver, from where the page loads it as a plain script
 * before its own. Build it after the page, whose build empties dist/page.
 */
export default defineConfig({
  publicDir: false,
  build: {
    outDir: "dist/page/solver",
    emptyOutDir: true,
    target: "chrome120",
    lib: {
      entry: "page/production/solver/view/packingSolver.ts",
      formats: ["iife"],
      name: "packingSolverScript",
      fileName: () => "packingsolver.js",
    },
  },
});
