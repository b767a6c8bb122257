/*
 * Decides what a panel is from its size and name. Clear shapes are tested first and win over the
 * name; the name patterns serve the panels that no shape rule has claimed. The confidence tells
 * which of the two ways decided.
 */
import type { Xyz } from "../faces";
import { isBetween } from "../measures";
import { sideName } from "../partBox";
import type { ManufacturingPart, PartRole } from "./auditRecords";

interface PartClassification {
  role: PartRole;
  name: string;
  confidence: ManufacturingPart["roleConfidence"];
  /** The part's shape contradicts its name. */
  mismatch: boolean;
}

/**
 * The first matching pattern wins, so the order matters for a name that fits two. Patterns are
 * lower case because they are tested against the lowered name.
 */
const rolesByName: readonly [RegExp, PartRole][] = [
  [sideName, "SIDE"],
  [/veznik/, "TIE"],
  [/vrata|front/, "FRONT"],
  [/\bpod\b/, "BOTTOM"],
  [/\bstrop\b/, "TOP"],
];

export function classifyPartRole(name: string, [x, y, z]: Xyz): PartClassification {
  const words = name.toLowerCase();
  const isNamedBack = /leđ|lesonit|hardboard|back/.test(words);
  const isWideAndDeep = x > 100 && z > 100;
  const liesLikeShelf = isWideAndDeep && isBetween(y, 12, 30);
  const byShape = (role: PartRole, trueName = name, mismatch = false): PartClassification => ({
    role,
    name: trueName,
    confidence: "geometry",
    mismatch,
  });

  // A panel of 560 × 720 × 3 is a back whatever its name; a name without a back word only sets the
  // mismatch.
  if (x > 100 && y > 100 && z <= 6) return byShape("HARDBOARD_BACK", "Lesonit", !isNamedBack);
  if (isWideAndDeep && y <= 6) return byShape("THIN_HORIZONTAL_PANEL");
  // A panel of 564 × 18 × 500 named as a back is too thick and lies flat, so it becomes a shelf
  // and gets the shelf's name.
  if (liesLikeShelf && isNamedBack) return byShape("SHELF", "Pomična polica", true);
  if (liesLikeShelf && words.includes("polic")) return byShape("SHELF");
  const role = rolesByName.find(([pattern]) => pattern.test(words))?.[1];
  return {
    role: role ?? "UNVERIFIED",
    name,
    confidence: role ? "name" : "unverified",
    mismatch: false,
  };
}
