/** Fittings as a customer reads them, by the row of the drawing's table that lists them. */
interface HardwareTexts {
  doorConnectors: string[];
  drawerSystems: string[];
  other: string[];
}

const fastener = /vijak|vijci|vijaka|spax|tipl|lamel|ekscent|excent/i;
const hinge = /[šs]ark|hinge|clip.top|blumotion/i;
/**
 * The system and its variant may stand in either order, such as "FDS Slim" or "slim-fds".
 */
const drawerSystem = /antaro|fds[\s-]*(classic|slim)|(classic|slim)[\s-]*fds/i;
const runner = /vodil|runner|kliza/i;

/** Leaves out screws and the like, and calls articles by their system. The texts may repeat. */
export function sortHardwareNames(
  names: readonly string[],
  { hasRod }: { hasRod: boolean },
): HardwareTexts {
  const texts: HardwareTexts = { doorConnectors: [], drawerSystems: [], other: [] };
  for (const fullName of names) {
    // Tested on the full name, so a word in the closing brackets can also rule an article out. The
    // wardrobe rod is listed only when `hasRod` is set.
    if (fastener.test(fullName) || (!hasRod && /garderobni štap/i.test(fullName))) continue;
    // Drops one pair of brackets at the end: "Nosač (bijeli)" becomes "Nosač".
    const name = hangerName(fullName.replace(/\s*\([^)]*\)\s*$/, ""));
    if (hinge.test(name)) texts.doorConnectors.push("Blum-blumotion");
    else if (drawerSystem.test(name)) texts.drawerSystems.push(drawerSystemName(name));
    else if (!runner.test(name) || texts.drawerSystems.length === 0) {
      // A runner gets here only while no drawer system has come before it in `names`.
      texts.other.push(/aventos/i.test(name) ? aventosName(name) : name);
    }
  }
  return texts;
}

function hangerName(name: string): string {
  if (/camar.*(807|donj)|donj.*camar/i.test(name)) return "Nosač donjih elemenata Camar";
  if (/camar.*(806|gornj|ovjes)|gornj.*camar/i.test(name)) return "Nosač gornjih elemenata Camar";
  return name;
}

/**
 * Expects a name that `drawerSystem` matched. Its FDS forms contain "classic" or "slim", so what
 * remains is Antaro.
 */
function drawerSystemName(name: string): string {
  if (/classic/i.test(name)) return "FDS Classic";
  return /slim/i.test(name) ? "FDS Slim" : "Blum Antaro";
}

/**
 * The keys are what `aventosName` leaves of a match. A type added to its pattern needs an entry
 * here, or the text would read "undefined".
 */
const aventosTypes: Record<string, string> = {
  HKXS: "HK-XS",
  HKS: "HK-S",
  HKTOP: "HK top",
  HF: "HF",
};

function aventosName(name: string): string {
  // Separators and case are removed for the lookup: "hk - xs" becomes "HKXS" and gives "Aventos
  // HK-XS Blum".
  const type = /HK\s*[-–—]?\s*(?:XS|S|TOP)|HF/i.exec(name)?.[0].replace(/\W/g, "").toUpperCase();
  return type ? `Aventos ${aventosTypes[type]} Blum` : "Aventos Blum";
}
