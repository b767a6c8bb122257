/**
 * The classes of KPD 2025 (Državni zavod za statistiku) that a joinery needs most. The picker knows
 * these until the workshop loads the whole table.
 */
export const joineryKpdCodes = [
  ["31.00.12", "Uredski drveni namještaj"],
  ["31.00.13", "Drveni namještaj za trgovine"],
  ["31.00.20", "Kuhinjski namještaj"],
  ["31.00.42", "Drveni namještaj za opremanje spavaćih soba, dnevnih boravaka i blagovaonica"],
  ["31.00.43", "Ostali drveni namještaj"],
  ["31.00.80", "Dijelovi namještaja, osim sjedala"],
  ["43.32.01", "Radovi na ugradnji drvne stolarije"],
  ["49.41.19", "Usluge cestovnog prijevoza robe, d. n."],
] as const;
