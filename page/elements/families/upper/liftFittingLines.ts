/*
 * Turns the flaps of a wall unit into purchase lines for their lifting fittings. The item and its
 * flap layout become a load; a select function checks it against the limits of the system and
 * picks a power unit by load factor, and the matching hardware function writes the lines for one
 * flap, which are then multiplied by the number of flaps. A load that fits nothing travels the
 * same path as a problem text and ends as a single line with quantity 0. HF goes its own way: one
 * fitting serves the whole unit, and only its load factor is worked out.
 */
import type { CabinetItem } from "../../../shell/project/projectRecord";
import { doorHingeSet, tipOnUnit } from "../../lines/hingeLines";
import type { HardwareLine } from "../../partListRecords";
import type { FlapLayout } from "./upperFronts";

/**
 * Blum AVENTOS fittings of flaps. A power unit is chosen by its load factor LF: height of the cabinet
 * in millimetres × weight in kilograms.
 */

/** The maker's ranges overlap; the last that fits, the strongest, is taken. */
interface PowerUnit {
  /**
   * Both limits are inclusive and hold for one fitting; choosePowerUnit multiplies them when two
   * share the load.
   */
  min: number;
  max: number;
  code: string;
  /**
   * Absent where a table is already split into standard and TIP-ON; the plain code is used then.
   */
  tipOnCode?: string;
}

/**
 * Rows must stay in order of rising strength, because the search runs from the end. An LF of 935
 * fits the first two rows and gets 22K2510.
 */
const aventosHkTopRanges: readonly PowerUnit[] = [
  { min: 420, max: 1610, code: "22K2310", tipOnCode: "22K2310T" },
  { min: 930, max: 2800, code: "22K2510", tipOnCode: "22K2510T" },
  { min: 1730, max: 5200, code: "22K2710", tipOnCode: "22K2710T" },
  { min: 3200, max: 9000, code: "22K2910", tipOnCode: "22K2910T" },
];

const aventosHkSRanges: readonly PowerUnit[] = [
  { min: 220, max: 500, code: "20K2B00.06", tipOnCode: "20K2B00T06" },
  { min: 400, max: 1000, code: "20K2C00.06", tipOnCode: "20K2C00T06" },
  { min: 960, max: 2215, code: "20K2E00.06", tipOnCode: "20K2E00T06" },
];

/** For one fitting; a flap has one or two. */
const aventosHkXsRanges: Readonly<Record<"standard" | "tipOn", readonly PowerUnit[]>> = {
  standard: [
    { min: 200, max: 1000, code: "20K1101" },
    { min: 500, max: 1500, code: "20K1301" },
    { min: 800, max: 1800, code: "20K1501" },
  ],
  tipOn: [
    { min: 180, max: 800, code: "20K1101T" },
    { min: 500, max: 1200, code: "20K1301T" },
    { min: 800, max: 1600, code: "20K1501T" },
  ],
};

/** One flap as its fittings have to carry it. */
interface FlapLoad {
  /**
   * Height of the part that one flap closes; for HF, of the whole unit.
   */
  cabinetHeight: number;
  frontWidth: number;
  frontHeight: number;
  /** 0 or absent: estimated. */
  frontWeightKg?: number;
  /**
   * Weight of one handle; 0 or absent adds nothing.
   */
  handleWeightKg?: number;
  tipOn?: boolean;
}

/** The power unit for a flap, or the reason why there is none. */
type LiftChoice = { code: string; lf: number } | { problem: string };

/**
 * Millimetres cubed become cubic metres by 1e9; the front counts as an 18 mm board whatever its
 * style. 596 × 496 mm at 720 kg/m³ gives 3.83 kg.
 */
const boardWeightKg = ({ frontWidth, frontHeight }: FlapLoad, density: number) =>
  (frontWidth * frontHeight * 18 * density) / 1e9;

const frontWeightKg = (load: FlapLoad, density = 720) =>
  load.frontWeightKg || boardWeightKg(load, density);

/**
 * The handle counts twice. With a 2 kg handle, a front of 3.83 kg on 500 mm has LF 500 × (3.83 +
 * 4) = 3916 instead of 1916.
 */
const loadFactor = (load: FlapLoad) =>
  load.cabinetHeight * (frontWeightKg(load) + 2 * (load.handleWeightKg || 0));

/**
 * Has to run before the limits are compared: a height of NaN is neither below nor above a limit
 * and would pass them. A missing, zero or NaN weight counts as 0 and is accepted; a negative or
 * infinite one is refused.
 */
function isSound(load: FlapLoad): boolean {
  const { cabinetHeight, frontWidth, frontHeight, frontWeightKg = 0, handleWeightKg = 0 } = load;
  const sizes = [cabinetHeight, frontWidth, frontHeight];
  const weights = [frontWeightKg || 0, handleWeightKg || 0];
  return (
    [...sizes, ...weights].every(Number.isFinite) &&
    sizes.every((size) => size > 0) &&
    weights.every((weight) => weight >= 0)
  );
}

/**
 * `problem` is the text returned when no range holds the load factor. `fittings` widens both ends
 * of each range, so 800–1800 becomes 1600–3600 for two.
 */
function choosePowerUnit(
  load: FlapLoad,
  ranges: readonly PowerUnit[],
  problem: string,
  fittings = 1,
): LiftChoice {
  const lf = loadFactor(load);
  const unit = ranges.findLast(({ min, max }) => min * fittings <= lf && lf <= max * fittings);
  if (!unit) return { problem };
  // The load factor goes along unrounded, because the HK-XS line prints it.
  return { code: (load.tipOn && unit.tipOnCode) || unit.code, lf };
}

function selectAventosHkTop(load: FlapLoad): LiftChoice {
  if (!isSound(load)) return { problem: "Nevaljane dimenzije/težina" };
  // This is the part behind one flap: a unit of 1200 mm with two flaps is checked as 600 mm and
  // passes.
  if (load.cabinetHeight < 205 || load.cabinetHeight > 600) {
    return { problem: "HK top je za korpus visine 205–600 mm" };
  }
  // A limit of its own beside the load factor: 18.01 kg on 400 mm gives LF 7204, which the
  // strongest unit would carry, yet it is refused. Exactly 18 kg passes.
  if (frontWeightKg(load) > 18) {
    return {
      problem:
        "Dva HK top mehanizma podržavaju najviše 18 kg fronte; potreban zaseban projektni proračun",
    };
  }
  return choosePowerUnit(load, aventosHkTopRanges, "LF izvan raspona HK top, potrebna provjera");
}

function selectAventosHkS(load: FlapLoad): LiftChoice {
  if (!isSound(load)) return { problem: "Nevaljani ulazni podaci" };
  if (load.cabinetHeight > 600) return { problem: "HK-S: visina korpusa najviše 600 mm" };
  const problem = "LF izvan raspona HK-S; provjeriti dimenzije i odabir";
  return choosePowerUnit(load, aventosHkSRanges, problem);
}

/**
 * The number of fittings comes from the item, so anything but 1 or 2 is refused before it can
 * scale the ranges.
 */
function selectAventosHkXs(load: FlapLoad, fittings = 2): LiftChoice {
  if (!isSound(load) || (fittings !== 1 && fittings !== 2)) {
    return { problem: "Nevaljane mjere ili težina fronte" };
  }
  if (load.cabinetHeight < 240 || load.cabinetHeight > 600) {
    return { problem: "HK-XS dopuštena visina korpusa 240–600 mm" };
  }
  return choosePowerUnit(
    load,
    aventosHkXsRanges[load.tipOn ? "tipOn" : "standard"],
    "LF je izvan dosega HK-XS; promijenite izvedbu ili broj mehanizama",
    fittings,
  );
}

/** HF folds two fronts, each with its handle. A unit that became lower has only one. */
function aventosHfLoadFactor(load: FlapLoad, fronts: number): number {
  // HF loads do not pass isSound, so negative weights are cut to 0 here; a front weight of 0 then
  // falls back to the estimate, at 700 kg/m³.
  const handle = Math.max(0, load.handleWeightKg || 0);
  const front = Math.max(0, load.frontWeightKg || 0) || boardWeightKg(load, 700);
  return load.cabinetHeight * fronts * (front + handle);
}

/**
 * `more` is spread last, so it can replace the defaults, the supplier included. Without a code,
 * blumCode is left out altogether.
 */
const blum = (
  code: string,
  name: string,
  qty: number,
  unit: string,
  more: Partial<HardwareLine> = {},
): HardwareLine => ({
  supplier: "Iverpan",
  code,
  ...(code && { blumCode: code }),
  name,
  qty,
  unit,
  ...more,
});

/** It is never bought; the papers give its name, which holds the reason. */
const impossible = (name: string, unit: string, status: string) =>
  blum("", name, 0, unit, { status, impossible: true });

/**
 * Quantities are for one flap, as in the HK-S and HK-XS functions; liftFittingLines multiplies
 * them.
 */
function aventosHkTopHardware(
  choice: LiftChoice,
  { tipOn, alu }: { tipOn: boolean; alu: boolean },
): HardwareLine[] {
  if ("problem" in choice) {
    const status = "Potreban odabir odgovarajućeg mehanizma";
    return [impossible(`BLUM HK top: ${choice.problem}`, "set", status)];
  }
  const more = {
    unitPrice: null,
    status: "Blum šifra; Iverpan MPC i interna šifra nisu potvrđene",
  };
  const tipOnName = "BLUM TIP-ON – provjeriti duljinu i pribor prema fronti";
  return [
    blum(choice.code, "BLUM AVENTOS HK top par spremnika energije", 1, "set", more),
    blum(alu ? "20S4200A" : "20S4200", "BLUM HK top prihvati fronte (par)", 1, "set", more),
    blum("22K8000", "BLUM HK top pokrovne kapice (par)", 1, "set", more),
    ...(tipOn ? [blum("956.1004", tipOnName, 1, "kom", more)] : []),
  ];
}

function aventosHkSHardware(choice: LiftChoice, tipOn: boolean): HardwareLine[] {
  if ("problem" in choice) {
    return [impossible(`BLUM HK-S: ${choice.problem}`, "kom", "Provjera potrebna")];
  }
  const { code } = choice;
  const kind = tipOn ? "TIP-ON " : "";
  const tipOnName = "BLUM TIP-ON za vrata – provjeriti prikladnu duljinu";
  return [
    blum(code, `BLUM AVENTOS HK-S ${kind}spremnik energije – ${code}`, 1, "par"),
    blum("09175H3100", "BLUM HK-S prihvat fronte – pločica CLIP 3100", 2, "kom"),
    ...(tipOn ? [blum("09956A1004", tipOnName, 1, "kom")] : []),
  ];
}

function aventosHkXsHardware(
  choice: LiftChoice,
  { tipOn, alu, fittings }: { tipOn: boolean; alu: boolean; fittings: number },
): HardwareLine[] {
  if ("problem" in choice) {
    const status = "NE ODABIRATI – potrebno provjeriti";
    return [impossible(`HK-XS: ${choice.problem}`, "kom", status)];
  }
  const more = {
    unitPrice: null,
    status: "BLUM tvornička šifra potvrđena; Iverpan interna šifra i MPC za provjeru",
  };
  const lf = Math.round(choice.lf);
  // Parts come once for each fitting unless a quantity is given; the push-to-open unit is one for
  // each flap, however many fittings lift it.
  const line = (code: string, name: string, qty = fittings) => blum(code, name, qty, "kom", more);
  return [
    line(choice.code, `BLUM AVENTOS HK-XS spremnik energije (${lf} LF)`),
    line("20K5101", "BLUM HK-XS pričvršćenje za korpus – vijčano"),
    line(alu ? "20K4101A" : "20K4101", "BLUM HK-XS prihvat fronte"),
    ...(tipOn ? [line("956.1004", "BLUM TIP-ON kratki s magnetom", 1)] : []),
  ];
}

/** The power unit of HF is left to the maker's table: it is never chosen here. */
function aventosHfHardware(
  { width, height }: CabinetItem,
  lf: number,
  fronts: number,
): HardwareLine[] {
  // Counted for the whole unit and not multiplied afterwards; the third hinge comes at a width of
  // 900 mm.
  const hinges = width >= 900 ? 3 : 2;
  const joiningHinges = "BLUM HF spojne šarke – međuspojnica drvenih fronti";
  return [
    blum("", `BLUM AVENTOS HF – odabrati spremnik prema LF ${Math.round(lf)}`, 1, "set", {
      unitPrice: null,
      status: "LF izvedba nije potvrđena; nije dopušteno automatsko proizvoljno mapiranje",
    }),
    blum("09020F800B", "BLUM AVENTOS HF pokrov – par", 1, "par"),
    blum("", "BLUM AVENTOS HF teleskopske poluge – odgovarajuća izvedba prema visini", 1, "set", {
      unitPrice: null,
      status: `Potvrditi izvedbu i šifru za visinu ${height} mm; ne miješati s HF TOP`,
    }),
    blum("0970T5550T", "BLUM HF šarke – spojnica 120° bez opruge, gornja fronta", hinges, "kom"),
    ...(fronts > 1 ? [blum("0978Z5500T", joiningHinges, hinges, "kom")] : []),
  ];
}

/** Everything that carries the flaps of a wall unit. */
export function liftFittingLines(
  item: CabinetItem,
  flaps: Pick<FlapLayout, "count" | "width" | "height">,
): HardwareLine[] {
  const { height, liftSystem = "HKS" } = item;
  // Starts with the height of the whole unit, which is what HF needs; the other systems get a copy
  // with the height divided.
  const load: FlapLoad = {
    cabinetHeight: height,
    frontWidth: flaps.width,
    frontHeight: flaps.height,
    frontWeightKg: item.frontWeightKg,
    handleWeightKg: item.handleWeightKg,
    tipOn: item.openingType === "tipon",
  };
  // Must leave before the division and multiplication by flaps: the HF load factor already holds
  // both fronts. Two of 2.60 kg on 700 mm give 700 × 2 × 2.60, about 3643.
  if (liftSystem === "HF") {
    return aventosHfHardware(item, aventosHfLoadFactor(load, flaps.count), flaps.count);
  }
  // Each flap closes its own part of the unit, up to the fixed shelf.
  const flapLoad = { ...load, cabinetHeight: height / flaps.count };
  // A quantity of 0 stays 0 here, so an impossible fitting is still listed once and not bought.
  // Two flaps with two HK-XS fittings each need 4 power units.
  const lift = linesForOneFlap(item, flapLoad, liftSystem).map((line) => ({
    ...line,
    qty: flaps.count * line.qty,
  }));
  // Hinges are already counted for all flaps, so they join after the multiplication. They are
  // listed even when no power unit was found.
  return liftSystem === "XS" ? [...lift, ...hingesBesideLift(item, flaps)] : lift;
}

/** HK-XS only lifts. It brings its own push-to-open unit. */
const hingesBesideLift = (
  { frontStyle, openingType }: CabinetItem,
  { count, height }: Pick<FlapLayout, "count" | "height">,
): HardwareLine[] =>
  doorHingeSet(height, count, frontStyle, openingType).filter(
    ({ code }) => code !== tipOnUnit(1).code,
  );

function linesForOneFlap(item: CabinetItem, load: FlapLoad, liftSystem: string): HardwareLine[] {
  const tipOn = load.tipOn === true;
  const alu = item.frontStyle === "alu";
  switch (liftSystem) {
    case "HKS":
      return aventosHkSHardware(selectAventosHkS(load), tipOn);
    case "HK":
      return aventosHkTopHardware(selectAventosHkTop(load), { tipOn, alu });
    case "XS": {
      // Only a missing value becomes 2; a stored 0 is kept and refused by selectAventosHkXs.
      // Choice and quantities must get the same number.
      const fittings = item.hkxsSides ?? 2;
      return aventosHkXsHardware(selectAventosHkXs(load, fittings), { tipOn, alu, fittings });
    }
    // A system without ranges here gets one set for each flap under its own name, with no check of
    // the load.
    default: {
      const name = `Blum ${liftSystem} okov za otklopna vrata`;
      return [blum("", name, 1, "set", { status: "šifru potvrditi" })];
    }
  }
}
