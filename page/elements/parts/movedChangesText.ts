import { formatNumber } from "../../shell/numbers";
import type { MovedPartChanges } from "./movePartChanges";

/** The message about part changes that went with their boards or no longer fit; empty without any. */
export const movedChangesText = ({ lost, kept }: MovedPartChanges): string =>
  [lostText(lost), keptText(kept)].filter(Boolean).join(" ");

function lostText(lost: MovedPartChanges["lost"]): string {
  // Several wardrobes can lose the same door.
  const names = [...new Set(lost)].map((name) => `„${name}”`);
  if (names.length === 0) return "";
  return names.length === 1
    ? `Dijela ${names[0]} više nema, pa su uklonjene i njegove izmjene.`
    : `Dijelova ${names.join(", ")} više nema, pa su uklonjene i njihove izmjene.`;
}

function keptText(kept: MovedPartChanges["kept"]): string {
  const sizes = kept.map(
    ({ name, typed, given }) =>
      `„${name}” ${formatNumber(typed)} mm umjesto ${formatNumber(given)} mm`,
  );
  if (sizes.length === 0) return "";
  const start = sizes.length === 1 ? "Upisana mjera ostaje" : "Upisane mjere ostaju";
  return `${start}: ${sizes.join(", ")}.`;
}
