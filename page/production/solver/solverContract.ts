/*
 * Checks the solver's two JSON texts and turns them into typed values. Both readers parse through
 * `readObject`, then take single fields through `list`, `whole` and `oneOf`, which throw an error
 * in Croatian at the first field that breaks a rule. The instance is built anew from the checked
 * fields, so whatever else the text holds is dropped.
 */
import { isRecord } from "../../shell/isRecord";

/**
 * The solver's input and output, as JSON texts. Lengths are whole numbers in instance units:
 * millimetres, or tenths of them when kerf or trim need a decimal.
 */
export interface SolverInstance {
  readonly objective: "bin-packing-with-leftovers" | "knapsack";
  readonly number_of_stages: 2 | 3;
  readonly cut_type: "non-exact";
  readonly first_stage_orientation: "horizontal" | "vertical";
  readonly cut_thickness: number;
  /**
   * Exactly one sheet format, which lets `writeCertificate` read `bin_types[0]` without a check.
   */
  readonly bin_types: readonly [BinType];
  /**
   * The order matters: the certificate names a piece's item type by its index in this list.
   */
  readonly item_types: readonly ItemType[];
}

/**
 * Width and height are those of the whole sheet. The trims lie inside them: a width of 2800 with
 * 10 trimmed left and right leaves 2780 to use.
 */
interface BinType {
  readonly width: number;
  readonly height: number;
  readonly copies: number;
  readonly left_trim: number;
  readonly right_trim: number;
  readonly bottom_trim: number;
  readonly top_trim: number;
}

export interface ItemType {
  readonly width: number;
  readonly height: number;
  readonly copies: number;
  readonly oriented: boolean;
}

interface SolverParameters {
  /** Seconds after which an answer must be there; the solver stops earlier when it can. */
  readonly time_limit: number;
}

export interface SolverAnswer {
  readonly output: {
    readonly Solution: {
      readonly Feasible: { readonly Feasible: boolean };
      readonly NumberOfItems: number;
      readonly NumberOfBins: number;
    };
  };
  /** One line per node of the cut tree, see `writeCertificate`. */
  readonly certificate: string;
}

type Fields = Record<string, unknown>;

/**
 * Throws unless every field read here is present and in range; nothing is filled in by default.
 */
export function readSolverInstance(text: string): SolverInstance {
  const instance = readObject(text, "Zadatak krojenja");
  const objective = oneOf(instance, "objective", ["bin-packing-with-leftovers", "knapsack"]);
  const bins = list(instance, "bin_types");
  if (bins.length !== 1) throw new Error("Zadatak krojenja mora imati točno jedan format ploče.");
  const bin = bins[0]!;
  // The trim types are checked but not returned: with "hard" as the one accepted value, `BinType`
  // needs no field for them.
  for (const side of ["left", "right", "bottom", "top"]) oneOf(bin, `${side}_trim_type`, ["hard"]);
  return {
    objective,
    number_of_stages: oneOf(instance, "number_of_stages", [2, 3]),
    cut_type: oneOf(instance, "cut_type", ["non-exact"]),
    first_stage_orientation: oneOf(instance, "first_stage_orientation", ["horizontal", "vertical"]),
    cut_thickness: whole(instance, "cut_thickness", 0),
    bin_types: [
      {
        width: whole(bin, "width", 1),
        height: whole(bin, "height", 1),
        copies: whole(bin, "copies", 1),
        left_trim: whole(bin, "left_trim", 0),
        right_trim: whole(bin, "right_trim", 0),
        bottom_trim: whole(bin, "bottom_trim", 0),
        top_trim: whole(bin, "top_trim", 0),
      },
    ],
    item_types: list(instance, "item_types").map((item) => ({
      width: whole(item, "width", 1),
      height: whole(item, "height", 1),
      copies: whole(item, "copies", 1),
      oriented: oneOf(item, "oriented", [true, false]),
    })),
  };
}

export function readSolverParameters(text: string): SolverParameters {
  const limit = readObject(text, "Postavke krojenja").time_limit;
  // A missing limit fails the type test. Fractions pass, so 0.5 is accepted while 0 is not.
  if (typeof limit !== "number" || !(limit > 0)) {
    throw new Error("Vrijeme za krojenje mora biti broj sekundi veći od nule.");
  }
  return { time_limit: limit };
}

function readObject(text: string, what: string): Fields {
  let value: unknown;
  try {
    value = JSON.parse(text);
  } catch (cause) {
    throw new Error(`${what} nije čitljiv JSON zapis.`, { cause });
  }
  if (!isRecord(value)) throw new Error(`${what} nije potpun.`);
  return value;
}

/**
 * Gives back the parsed array itself. An empty one passes, which is why the sheet formats need
 * their own count, while an instance without items is accepted.
 */
function list(record: Fields, name: string): Fields[] {
  const value = record[name];
  if (!Array.isArray(value) || !value.every(isRecord)) {
    throw new Error(`Zadatak krojenja nema ispravan popis „${name}”.`);
  }
  return value;
}

/**
 * Numbers written as text, fractions and integers too large to be exact are refused. `least` is 1
 * for sizes and copies, and 0 for kerf and trims, which may be absent from a cut but not from the
 * text.
 */
function whole(record: Fields, name: string, least: number): number {
  const value = record[name];
  if (typeof value !== "number" || !Number.isSafeInteger(value) || value < least) {
    throw new Error(`Zadatak krojenja: „${name}” mora biti cijeli broj od najmanje ${least}.`);
  }
  return value;
}

/**
 * Returns the entry of `allowed`, so the result has the narrow literal type without a cast. The
 * comparison is strict: the text "2" is not the number 2.
 */
function oneOf<const T>(record: Fields, name: string, allowed: readonly T[]): T {
  const value = allowed.find((candidate) => candidate === record[name]);
  // Compared with undefined because `false` is a valid find for `oriented`.
  if (value === undefined) {
    throw new Error(`Zadatak krojenja: „${name}” mora biti ${allowed.join(" ili ")}.`);
  }
  return value;
}
