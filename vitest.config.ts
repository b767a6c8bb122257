import { defineConfig } from "vitest/config";

export default defineConfig({
  test: {
    include: ["{desktop,page,data,scripts,tests}/**/*.test.ts"],
    environment: "node",
    testTimeout: 20_000,
    // Walks through the program share the machine with all other tests.
    expect: { poll: { timeout: 10_000 } },
  },
});
