/*
 * Gives `openExternally` a fake `start`, so no program runs and one machine covers both platforms.
 */
import { expect, test } from "vitest";
import { openExternally } from "./openExternally";

const endsWith = (code: number) => async () => ({ code, output: "" });

test("an opener's failure is reported, but not Explorer's usual exit code", async () => {
  await expect(openExternally("a.eml", "win32", endsWith(1))).resolves.toBeUndefined();
  await expect(openExternally("a.eml", "linux", endsWith(3))).rejects.toThrow("pogrešku 3");
  // null is how `run` reports a missing program.
  await expect(openExternally("a.eml", "linux", async () => null)).rejects.toThrow("nije pronađen");
});
