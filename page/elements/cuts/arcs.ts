/*
 * Turns circular arcs in the plan into rows of points. `arcsByRadius` and `arcThroughPoints` each
 * find a centre, a start angle and a signed sweep, and `sampleArc` makes the points from these. A
 * positive sweep turns from the x axis towards z, a negative one the other way. Ends for which no
 * arc can be determined throw an error with a message in the user's language.
 */
import { type PlanPoint, planAdvance, planCross, planDelta, planLength } from "../geometry";
import { tolerance } from "./splitOutline";

const fullTurnRad = 2 * Math.PI;

const angleAbout = (centre: PlanPoint, { x, z }: PlanPoint) =>
  Math.atan2(z - centre.z, x - centre.x);

/** How far the angle grows from `startRad` to the point: between 0 and a full turn. */
function sweepTo(centre: PlanPoint, point: PlanPoint, startRad: number): number {
  // `%` keeps the sign of the difference, so a negative rest gets a full turn added: from 170° to
  // -170° is -340°, which becomes 20°.
  const sweepRad = (angleAbout(centre, point) - startRad) % fullTurnRad;
  return sweepRad < 0 ? sweepRad + fullTurnRad : sweepRad;
}

/** An arc as points. The ends are passed in so that they stay exact. */
export function sampleArc(
  centre: PlanPoint,
  radius: number,
  startRad: number,
  sweepRad: number,
  first: PlanPoint,
  last: PlanPoint,
): PlanPoint[] {
  // 32 steps for a half turn, 16 for a quarter, and never fewer than 8, so that short arcs stay
  // round too.
  const steps = Math.max(8, Math.ceil((32 * Math.abs(sweepRad)) / Math.PI));
  const inner = Array.from({ length: steps - 1 }, (_, index) => {
    const angleRad = startRad + (sweepRad * (index + 1)) / steps;
    return planAdvance(centre, { x: Math.cos(angleRad), z: Math.sin(angleRad) }, radius);
  });
  return [first, ...inner, last];
}

/** The two short arcs between two ends, one on each side of the chord. */
export function arcsByRadius(first: PlanPoint, last: PlanPoint, radius: number): PlanPoint[][] {
  const chord = planDelta(last, first);
  const length = planLength(chord);
  // The first condition also keeps the division by `length` below from dividing by zero.
  if (length < tolerance || radius < length / 2) {
    throw new Error("Radijus mora biti najmanje polovica udaljenosti krajeva.");
  }
  const height = Math.sqrt(Math.max(0, radius ** 2 - (length / 2) ** 2));
  const middle = planAdvance(first, chord, 0.5);
  return [-1, 1].map((side) => {
    // The chord turned by a right angle is as long as the chord itself, hence the division by
    // `length`.
    const centre = planAdvance(middle, { x: -chord.z, z: chord.x }, (side * height) / length);
    const startRad = angleAbout(centre, first);
    const forwardRad = sweepTo(centre, last, startRad);
    // More than half a turn forward is replaced by the shorter way back: 300° becomes -60°.
    const shorterRad = forwardRad <= Math.PI ? forwardRad : forwardRad - fullTurnRad;
    // In a half circle the centre lies on the chord for both sides and both ways are equally long,
    // so the side has to decide the direction. Otherwise both arcs could come out the same.
    const sweepRad = height < tolerance ? side * Math.PI : shorterRad;
    return sampleArc(centre, radius, startRad, sweepRad, first, last);
  });
}

export function arcThroughPoints(
  first: PlanPoint,
  through: PlanPoint,
  last: PlanPoint,
): PlanPoint[] {
  const [b, c] = [planDelta(through, first), planDelta(last, first)];
  // Close to zero when the points lie on a line or two of them coincide; no circle is then
  // determined.
  const divisor = 2 * planCross(b, c);
  if (Math.abs(divisor) < tolerance) {
    throw new Error("Tri točke luka ne smiju ležati na istoj crti.");
  }
  const [bSquared, cSquared] = [planLength(b) ** 2, planLength(c) ** 2];
  // The centre is equally far from all three points. For (100, 0), (0, 100) and (0, -100) the
  // divisor is 40000 and both squares are 20000, which gives (0, 0).
  const centre = {
    x: first.x + (bSquared * c.z - cSquared * b.z) / divisor,
    z: first.z + (b.x * cSquared - c.x * bSquared) / divisor,
  };
  const radius = planLength(planDelta(first, centre));
  const startRad = angleAbout(centre, first);
  const throughRad = sweepTo(centre, through, startRad);
  const restRad = sweepTo(centre, last, startRad) - throughRad;
  // If `last` comes before `through` on the way forward, both pieces must run backwards. With
  // `through` at 270° and `last` at 90°, the sweeps are -90° and -180°.
  const firstSweepRad = restRad > 0 ? throughRad : throughRad - fullTurnRad;
  // The first piece drops its end, because the second begins with the same point.
  return [
    ...sampleArc(centre, radius, startRad, firstSweepRad, first, through).slice(0, -1),
    ...sampleArc(centre, radius, startRad + throughRad, restRad, through, last),
  ];
}
