/*
 * Decides which CNC choices a cabinet is offered, from its model name and kind, and turns the
 * choices back into a record to store. settingsControls fills each control with the stored value,
 * or with a fallback if that value isn't an option. chosenSettings then lays the controls' values
 * over the stored settings.
 */
import { storedSides } from "../../elements/sides";
import { type CncItem, hasRunners, isDiagonal, isTall, isUpper } from "../cncItem";
import { blindFillerMode, type CncSettings, cncJointOptions } from "../cncSettings";

/** One choice of the CNC settings dialog. */
export interface SettingsControl {
  field: keyof CncSettings;
  label: string;
  /** Labels by value. */
  options: Readonly<Record<string, string>>;
  value: string;
  /** Shown as a check box, which is ticked for the first of the two options. */
  isCheckBox?: boolean;
}

const shelfOptions = {
  single: "Polica · 4 rupe",
  adjustable: "Pomična polica · ±50 mm",
  raster: "Raster polica · 32 mm",
  fixed: "Fiksna polica",
};
const fixingOptions = { drill: "Bušenje Ø5 mm", mark: "Točkanje · 2 mm" };
const hangerOptions = {
  none: "Bez nosača",
  lama: "LAMA",
  camar807: "Nosač donjih elemenata · Camar",
  camar806: "Nosač gornjih elemenata · Camar",
};

/** The controls that this cabinet is offered, with its stored choices. */
export function settingsControls(item: CncItem): SettingsControl[] {
  const { model = "", cncSettings: stored = {} } = item;
  const control = (
    field: keyof CncSettings,
    label: string,
    options: SettingsControl["options"],
    fallback: string,
  ): SettingsControl => {
    // Matching against the option keys keeps an outdated or unknown value out of the dialog, and
    // so out of the next saved record.
    const value = Object.keys(options).find((option) => option === stored[field]) ?? fallback;
    return { field, label, options, value };
  };
  // An undefined fallback also becomes "standard". The diagonal joints below rely on this when no
  // blind joint is stored.
  const joint = (field: keyof CncSettings, label: string, fallback = "standard") =>
    control(field, label, cncJointOptions, fallback);

  const [left, right] = storedSides(item);
  // The pattern is tied to the end of the name: LOWER_CORNER and LOWER_CORNER_SINK match,
  // LOWER_CORNER_90 doesn't.
  const isBlindCorner = /_CORNER(_SINK)?$/.test(model);
  const standsOnFloor = isTall(item) || /^(GOLA_)?LOWER(_|$)/.test(model);
  // The order matters: a check box is ticked for the first option, so "lama" must stay ahead of
  // "camar806".
  const upperHangers = { lama: hangerOptions.lama, camar806: hangerOptions.camar806 };
  // A condition that fails leaves false in the list, and the filter at the end removes it. The
  // array order is the order of the controls.
  return [
    joint(left, "Lijeva stranica"),
    joint(right, "Desna stranica"),
    isBlindCorner && joint("blindSideJoin", "Slijepa stranica – bočna stranica"),
    isBlindCorner && joint("blindFloorJoin", "Slijepa stranica – pod/strop"),
    isBlindCorner &&
      !isUpper(item) &&
      joint("blindFillerJoin", "Slijepa stranica – L-blenda", blindFillerMode(item)),
    isDiagonal(item) &&
      joint("solidBackFloorJoin", "Puna leđa – spoj s podom/stropom", stored.blindFloorJoin),
    isDiagonal(item) &&
      joint("solidBackSideJoin", "Puna leđa – spoj sa stranicom", stored.blindSideJoin),
    control("shelfMode", "Police – CNC", shelfOptions, "single"),
    control("hingeFixing", "Blum pločice na korpusu", fixingOptions, "mark"),
    hasRunners(item) && control("runnerFixing", "Pričvršćenja vodilica", fixingOptions, "drill"),
    isUpper(item)
      ? { ...control("hanger", "LAMA nosač", upperHangers, "camar806"), isCheckBox: true }
      : !standsOnFloor && control("hanger", "Viseći nosač", hangerOptions, "none"),
  ].filter((offered) => offered !== false);
}

/** The record to store. Fields without a control keep their stored values. */
export function chosenSettings(item: CncItem, controls: readonly SettingsControl[]): CncSettings {
  const choices = Object.fromEntries(controls.map(({ field, value }) => [field, value]));
  // Later spreads win: defaults first, then stored settings, then the choices. The defaults cover
  // cabinets that have no runner or hanger control.
  return { runnerFixing: "drill", hanger: "none", ...item.cncSettings, ...choices };
}
