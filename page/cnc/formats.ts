/** What machines read; the header's "CNC izvoz" has one entry for each. */
export const cncFormats = [
  { id: "homag", name: "HOMAG / woodWOP", ext: "mpr" },
  { id: "biesse", name: "Biesse / CIX", ext: "cix" },
  { id: "mach3", name: "Mach3 (G-kod)", ext: "nc" },
  { id: "mach4", name: "Mach4 (G-kod)", ext: "nc" },
] as const;
