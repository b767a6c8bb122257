import { join } from "node:path";
import { defineConfig } from "vite";

const pages = join(import.meta.dirname, "desktop", "fiscal", "pages");

/**
 * The three small windows of fiscalisation: built into dist/page/fiscal. Build them after the page,
 * whose build empties dist/page.
 */
export default defineConfig({
  root: pages,
  base: "/fiscal/",
  publicDir: false,
  build: {
    outDir: "../../../dist/page/fiscal",
    emptyOutDir: true,
    target: "chrome120",
    modulePreload: { polyfill: false },
    rolldownOptions: {
      input: ["certificate", "production", "demo"].map((name) => join(pages, `${name}.html`)),
    },
  },
});
