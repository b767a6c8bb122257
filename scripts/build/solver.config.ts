import { join } from "node:path";
import { defineConfig } from "vite";

/**
 * The cutting solver, a script of its own beside the page: `npm run build:solver` writes
 * dist/page/solver/packingsolver.js, which the page loads from "/solver/packingsolver.js" as a plain
 * script before its own. Build it after the page, whose build empties dist/page.
 */
const root = join(import.meta.dirname, "..", "..");

export default defineConfig({
  root,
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
