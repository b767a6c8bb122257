import { toRadians } from "../../../shell/arithmetic";
import { plainNumber } from "../../../shell/numbers";
import { bentPanelSize } from "./bentPanelMesh";
import {
  defaultFormulas,
  type ElementPart,
  type EvaluatedElement,
  type EvaluatedPart,
  type FormulaName,
  type PiecewrightElement,
} from "./customRecords";
import { cutProfileContour, extentOf, profileDoorOutline } from "./cutProfile";
import { evaluateElementFormula } from "./evaluateElementFormula";
import { maxSize, resolveElementParameters } from "./resolveElementParameters";

const orientationAxes = {
  side: { first: "h", second: "d", thickness: "w" },
  front: { first: "h", second: "w", thickness: "d" },
  horizontal: { first: "w", second: "d", thickness: "h" },
} as const;

type Compute = (formula: string) => number;

/** Computes every part, hidden ones too. `overrides` replace the formulas of parameters, by upper-case name. */
export function evaluatePiecewrightElement(
  element: PiecewrightElement,
  overrides: Readonly<Record<string, string | number>> = {},
): EvaluatedElement {
  const values = resolveElementParameters(
    element.parameters.map(({ name, value }) => ({
      name,
      value: overrides[name.toUpperCase()] ?? value,
    })),
  );
  const compute: Compute = (formula) => evaluateElementFormula(formula, values);
  return {
    name: element.name,
    values,
    parts: element.parts.map((part) => evaluatePart(part, compute)),
  };
}

function evaluatePart(formulas: ElementPart, compute: Compute): EvaluatedPart {
  const { radius, radiusHeight, profileDepth, cutAngle, ...traits } = formulas;
  const numbers = Object.fromEntries(
    Object.keys(defaultFormulas).map((name) => [name, compute(formulas[name as FormulaName])]),
  ) as Record<FormulaName, number>;
  if (
    ![numbers.first, numbers.second, numbers.thickness].every((size) => size > 0 && size <= maxSize)
  ) {
    throw new Error(`Dio „${traits.name}” ima neispravne mjere.`);
  }
  const axes = orientationAxes[traits.orientation];
  const part = {
    ...traits,
    ...numbers,
    axes,
    size: sizeAlong(axes, numbers),
    cutAngle: compute(cutAngle || "0"),
  };
  if (part.kind === "hardware") return part;
  switch (part.shape) {
    case "curved":
      if (part.orientation !== "front")
        throw new Error("Zakrivljena vrata moraju imati položaj fronte.");
      return bentPanel(part, compute(radius || "0"), compute(radiusHeight || "0"));
    case "cut":
      return cutPanel(part);
    case "profileDoor":
      return profileDoor(part, () => compute(profileDepth));
    default:
      checkFlatShape(part);
      return part;
  }
}

function sizeAlong(
  axes: EvaluatedPart["axes"],
  { first, second, thickness }: Pick<EvaluatedPart, "first" | "second" | "thickness">,
) {
  return {
    [axes.first]: first,
    [axes.second]: second,
    [axes.thickness]: thickness,
  } as EvaluatedPart["size"];
}

/** How much lower an angled panel's short side is than its long one. */
export const slopeDrop = ({
  second,
  cutAngle,
}: Pick<EvaluatedPart, "second" | "cutAngle">): number =>
  Math.abs(second * Math.tan(toRadians(cutAngle)));

function checkFlatShape(part: EvaluatedPart): void {
  const { shape, first, second, cutAngle } = part;
  if (shape === "circle" && Math.abs(first - second) > 0.001)
    throw new Error("Krug mora imati jednake dvije mjere.");
  if (shape === "semicircle" && Math.abs(2 * first - second) > 0.001) {
    throw new Error("Širina polukruga mora biti dvostruka visina.");
  }
  if (shape === "arch" && first < second / 2)
    throw new Error("Visina lučne fronte mora biti barem pola širine.");
  // The tolerance refuses 45° on a square, whose tangent comes out just below 1.
  if (shape === "angled" && (Math.abs(cutAngle) >= 89 || slopeDrop(part) >= first - 1e-9)) {
    throw new Error("Kosi rez prelazi visinu ploče.");
  }
}

function bentPanel(part: EvaluatedPart, radius: number, radiusHeight: number): EvaluatedPart {
  if (radius < 0 || radiusHeight < 0 || radius + radiusHeight === 0) {
    throw new Error("Zadaj pozitivan unutarnji radijus barem po jednoj osi.");
  }
  const up = develop(part, "Visina", part.first, radiusHeight);
  const across = develop(part, "Širina", part.second, radius);
  if (Math.max(up.angleRad, across.angleRad) >= Math.PI)
    throw new Error("Luk po svakoj osi mora biti manji od 180°.");
  const bent = {
    ...part,
    radius,
    radiusHeight,
    developedFirst: up.length,
    developedSecond: across.length,
    arcAngle: across.angleRad,
    arcAngleHeight: up.angleRad,
    doubleCurved: radius > 0 && radiusHeight > 0,
  };
  return { ...bent, size: bentPanelSize(bent) };
}

/** The length along the middle surface, which is what is cut. An envelope size is a chord of the outer surface. */
function develop(
  { thickness, curveDimensions }: EvaluatedPart,
  label: string,
  size: number,
  radius: number,
) {
  if (radius === 0) return { length: size, angleRad: 0 };
  const [middle, outer] = [radius + thickness / 2, radius + thickness];
  if (curveDimensions === "arc") return { length: size, angleRad: size / middle };
  if (size >= 2 * outer) {
    const least = plainNumber(Math.max(0, size / 2 - thickness));
    throw new Error(
      `${label}: za ${plainNumber(size)} mm unutarnji radijus mora biti veći od ${least} mm.`,
    );
  }
  const angleRad = 2 * Math.asin(size / (2 * outer));
  return { length: middle * angleRad, angleRad };
}

function cutPanel(part: EvaluatedPart): EvaluatedPart {
  if (!part.cutProfile) throw new Error("Nedostaje obris reza.");
  const cutContour = cutProfileContour(part.cutProfile);
  const blank = { first: part.first, second: part.second };
  const kept = {
    ...part,
    first: extentOf(cutContour, 1) * blank.first,
    second: extentOf(cutContour, 0) * blank.second,
  };
  return { ...kept, cutContour, blank, size: sizeAlong(part.axes, kept) };
}

function profileDoor(part: EvaluatedPart, computeDepth: () => number): EvaluatedPart {
  if (!part.cutProfile || part.orientation !== "front") throw new Error("Nedostaje profil vrata.");
  const profileDepth = computeDepth();
  if (profileDepth <= 0) throw new Error("Dubina profila mora biti pozitivna.");
  const doorOutline = profileDoorOutline(
    part.cutProfile,
    part.second,
    profileDepth,
    part.thickness,
  );
  const size = { w: extentOf(doorOutline, 0), h: part.first, d: extentOf(doorOutline, 1) };
  return { ...part, profileDepth, doorOutline, size };
}
