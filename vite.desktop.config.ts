import { defineConfig } from "vite";

/** The desktop host: built into dist/desktop. Its packages stay in node_modules. */
export default defineConfig({
  publicDir: false,
  build: {
    ssr: "desktop/main.ts",
    outDir: "dist/desktop",
    emptyOutDir: true,
    target: "node20",
  },
});
