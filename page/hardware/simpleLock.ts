/*
 * Decides whether a wardrobe gets a simple lock, where it sits on the door and which parts it adds
 * to the part list. `wardrobeLockHardware` asks `hasSimpleWardrobeLock` first and adds nothing
 * when it says no. The position is worked out from the door's size and the reference edge alone,
 * without that check.
 */
import type { HardwareLine } from "../elements/partListRecords";
import type { HandleFields } from "../elements/units/handles";

/** The bolt's row in the supplier database. */
export const simpleLockLatchRow = {
  Šifra: "10003201110",
  Naziv: "114.0000.50 zasun s pripadajućim limićem, nikal",
  Proizvođač: "",
  Kategorija: "Bravice",
  Jedinica: "kom",
  "Cijena EUR": "0.65",
  Napomena:
    "Forest Katalog 2025, 13.11 (PDF 658). Forest webshop prema korisnikovoj slici 2026-11-02: redovna cijena 0,52 EUR bez PDV-a + 25% PDV = 0,65 EUR MPC/kom. Akcijska cijena 0,35 EUR nije osnova obračuna. Zasun 70 × 15 × 15,7 mm s pripadajućim limićem; 2 kom na desnim vratima.",
} as const;

type LockFields = Pick<HandleFields, "type" | "model" | "vtSimpleLock"> & {
  doorCount?: number;
  frontStyle?: string;
};

/** A wardrobe's lock on the left door of two, with bolts on the right one. */
export function hasSimpleWardrobeLock(item: LockFields): boolean {
  // A missing model becomes empty text, which fails the prefix test; a missing or zero `doorCount`
  // counts as two doors.
  const model = item.model ?? "";
  return (
    item.type === "cabinet" &&
    model.startsWith("WARDROBE_") &&
    model !== "WARDROBE_PEDESTAL" &&
    model !== "WARDROBE_DRAWER_DOOR" &&
    Number(item.doorCount || 2) === 2 &&
    item.frontStyle !== "none" &&
    item.vtSimpleLock === "yes"
  );
}

/** From the door's middle; null when the lock would reach over the door's edge. */
export function simpleLockPosition(
  width: number,
  height: number,
  reference = "top",
): { x: number; y: number } | null {
  // Measured up from the lower edge; any reference but "bottom" counts as the top. A door 2000
  // high gives 1880 from the top, so y is 880, or 1000 from the bottom, so y is 0.
  const aboveEdge = reference === "bottom" ? 1000 : height - 120;
  // Exactly 9 from an edge still fits: from the top, height 129 passes and 128 gives null.
  if (aboveEdge < 9 || aboveEdge > height - 9) return null;
  return { x: -width / 2 + 24, y: aboveEdge - height / 2 };
}

export function wardrobeLockHardware(item: LockFields): HardwareLine[] {
  if (!hasSimpleWardrobeLock(item)) return [];
  const line = { supplier: "Forest Agram", unit: "kom", catalogConfirmed: true };
  return [
    {
      ...line,
      code: "10003240000",
      name: "HB-01 bravica za vrata, nikal",
      qty: 1,
      doorSide: "right",
      catalogSource: "Forest Katalog 2025, 13.4",
    },
    {
      ...line,
      code: simpleLockLatchRow.Šifra,
      name: simpleLockLatchRow.Naziv,
      qty: 2,
      doorSide: "left",
      catalogSource:
        "Forest Katalog 2025, 13.11 (PDF 658); Forest webshop, korisnička slika 2026-11-02",
      status: "MPC 0,65 EUR/kom potvrđen iz redovne cijene bez PDV-a",
    },
  ];
}
