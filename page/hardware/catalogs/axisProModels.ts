/** A drawer model of the AXIS PRO range, drawn for one inner width between its sides. */
export interface AxisProModel {
  url: string;
  /** Name of the model, as the drawings show it. */
  source: string;
  sourceInside: number;
}

/** These were drawn for a wider unit. */
const wideModels = /^(soft|push)-[ACD]-500$/;

/** Lengths from 300 to 550 in steps of 50; null for what is not made. */
export function axisProModelFor(
  type: string,
  length: number,
  motion: "soft" | "push" = "soft",
): AxisProModel | null {
  const key = `${motion}-${type}-${length}`;
  if (!/^(soft|push)-[A-D]-(300|350|400|450|500|550)$/.test(key)) return null;
  return {
    url: `/models/axis-pro/${key}.glb`,
    source: key,
    sourceInside: wideModels.test(key) ? 564 : 364,
  };
}
