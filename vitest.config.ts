import { defineConfig } from "vitest/config";

export default defineConfig({
  test: {
    environment: "node",
    setupFiles: "tests/program/startAtNoon.ts",
    projects: [
      {
        extends: true,
        test: {
          name: "parts",
          include: ["{desktop,page,data,scripts}/**/*.test.ts"],
          testTimeout: 120_000,
          hookTimeout: 120_000,
          expect: { poll: { timeout: 15_000 } },
        },
      },
      {
        extends: true,
        test: {
          // Walks through the running program. Their browsers draw without a graphics card, which takes
          // all processors: few at a time, and patience.
          name: "walks",
          include: ["tests/**/*.test.ts"],
          maxWorkers: 3,
          sequence: { groupOrder: 1 },
          testTimeout: 300_000,
          hookTimeout: 300_000,
          expect: { poll: { timeout: 60_000 } },
        },
      },
    ],
  },
});
