import { forestHardwareCatalog } from "../../hardware/catalogs/forestHardwareCatalog";
import { clamp } from "../../shell/arithmetic";
import { board, drawBoard } from "../boards";
import type { DrawingGroup, DrawingNode, PanelMaterial, RoundBody } from "../elementDrawing";
import { point } from "../geometry";
import type { SupportSelection } from "./supports";

/** The shape of one caster of a drawer pedestal. */
export interface CasterSpec {
  /** From the floor to the top of the plate. */
  height: number;
  /** Of the wheel. */
  diameter: number;
  plate: readonly [number, number];
  brake: boolean;
  white: boolean;
  /** Empty when no article is chosen. */
  code: string;
}

interface StandingItem {
  supportSelection?: SupportSelection;
}

const casters = forestHardwareCatalog.filter(({ category }) => category === "Kotači");
const defaultPlate = [38, 38] as const;

/** `position`: 0 and 2 stand in front. */
export function resolveCasterSpec(
  item: StandingItem,
  position: number,
  height: number,
): CasterSpec {
  const code = chosenCodes(item)[position] || defaultCode(position, height);
  const article = casters.find((caster) => caster.code === code);
  const alike = casters.find((caster) => caster.height === height);
  const plate = /stopica\s+(\d+)\s*×\s*(\d+)/i.exec(article?.details ?? "");
  return {
    height,
    diameter: article?.diameter ?? alike?.diameter ?? Math.min(50, height),
    plate: plate ? [Number(plate[1]), Number(plate[2])] : defaultPlate,
    brake: article?.brake === true,
    white: article?.name.includes("bijela") === true,
    code,
  };
}

/** One code for each caster, in the order of the user's rows. */
function chosenCodes({ supportSelection: selection }: StandingItem): string[] {
  if (selection?.mode !== "casters") return [];
  return selection.rows.flatMap(({ code, qty }) => {
    const count = clamp(Number(qty) || 0, 0, 4);
    return Array.from({ length: count }, () => code);
  });
}

/** The pair that the part list orders for 65 mm: those with a brake stand in front. */
function defaultCode(position: number, height: number): string {
  if (height !== 65) return "";
  return position % 2 === 0 ? "10002305230" : "10002305220";
}

/** Always four, whatever quantities were chosen. */
export function pedestalCasterNodes(
  item: StandingItem,
  width: number,
  depth: number,
  height: number,
): DrawingGroup[] {
  const x = width / 2 - 45;
  const z = depth / 2 - 55;
  const places = [point(-x, 0, -z), point(-x, 0, z), point(x, 0, -z), point(x, 0, z)];
  return places.map((at, position) => ({
    type: "group",
    at,
    children: casterNodes(resolveCasterSpec(item, position, height)),
  }));
}

const hub: PanelMaterial = { color: "#363b40", roughness: 0.58 };
const metal: PanelMaterial = { color: "#b5bcc2", metalness: 0.68, roughness: 0.33 };

/** Distance from the axis in wheel radii, place along the axis in tyre widths. */
const tyreProfile = [
  [0, -0.5],
  [0.84, -0.5],
  [0.96, -0.43],
  [1, -0.28],
  [1, 0.28],
  [0.96, 0.43],
  [0.84, 0.5],
  [0, 0.5],
] as const;

/** A picture of a swivel caster, standing on the floor under its plate: no measure for machining. */
export function casterNodes({ height, diameter, plate, brake, white }: CasterSpec): DrawingNode[] {
  const scale = diameter / 50;
  const radius = diameter / 2;
  const tyre = 18 * scale;
  const bridge = Math.max(radius + 5, height - 11);
  // The fork stands a little behind the wheel's axle.
  const back = 2 * scale;

  const box = (w: number, h: number, d: number, x: number, y: number, z: number) =>
    drawBoard(board(w, h, d, x, y, z), metal, { untagged: true });
  const axle = (x: number, bodyRadius: number, length: number, material: PanelMaterial) =>
    round({ centre: point(x, radius, 0), radius: bodyRadius, length, axis: "x", material });
  const swivel = (bodyRadius: number, length: number, y: number) =>
    round({ centre: point(0, y, back), radius: bodyRadius, length, material: metal });

  return [
    round({
      centre: point(0, radius, 0),
      radius,
      profile: tyreProfile.map(([out, along]) => [out * radius, along * tyre]),
      axis: "x",
      material: { color: white ? "#e5e7e4" : "#202327", roughness: 0.78 },
    }),
    ...[-1, 1].flatMap((side) => [
      axle(side * (tyre / 2 + 0.2), 0.42 * radius, 1.8 * scale, hub),
      axle(side * (tyre / 2 + 1), 3.2 * scale, 2 * scale, metal),
      box(
        3 * scale,
        bridge - radius,
        15 * scale,
        side * (tyre / 2 + 3 * scale),
        (bridge + radius) / 2,
        back,
      ),
    ]),
    box(tyre + 9 * scale, 3, 20 * scale, 0, bridge, back),
    swivel(11 * scale, 4, height - 7),
    swivel(5 * scale, 5, height - 4.5),
    box(plate[0], 3, plate[1], 0, height - 1.5, 0),
    ...(brake ? brakeNodes(radius, scale) : []),
  ];
}

const round = (body: Omit<RoundBody, "type">): RoundBody => ({ type: "round", ...body });

/** The lever hangs down a little behind the wheel. */
function brakeNodes(radius: number, scale: number): DrawingNode[] {
  const tilt = -0.25;
  const [halfDepth, halfHeight] = [10 * scale, 1.5 * scale];
  const corners = [
    [-halfDepth, -halfHeight],
    [halfDepth, -halfHeight],
    [halfDepth, halfHeight],
    [-halfDepth, halfHeight],
  ].map(
    ([z, y]) =>
      [
        0.9 * radius + z * Math.cos(tilt) + y * Math.sin(tilt),
        1.65 * radius + y * Math.cos(tilt) - z * Math.sin(tilt),
      ] as const,
  );
  return [
    {
      type: "shape",
      plane: "side",
      outline: corners,
      thickness: 11 * scale,
      from: -5.5 * scale,
      material: hub,
      untagged: true,
    },
    drawBoard(board(8 * scale, 0.45 * radius, 4 * scale, 0, 1.4 * radius, 0.88 * radius), hub, {
      untagged: true,
    }),
  ];
}
