/*
 * Describes ready-made groups of parts as data plus functions: each part's resolve turns the
 * group's parameters into a box size and the place of the box's middle. The parts share one frame:
 * x and z run from the middle of the group, y runs up from below the legs, and the fronts lie at
 * negative z. The small helpers build parts that differ only in id, name or a distance.
 * instantiateGroup picks a template by its key and calls resolve for its parts.
 */
import { deepFreeze } from "../../shell/deepFreeze";
import { type Point3, point } from "../geometry";
import type { GroupTemplate } from "./groupTemplates";
import type { PartDefinition } from "./partTags";

export interface GroupParameters {
  width: number;
  height: number;
  depth: number;
  /**
   * Added to y of the carcass parts and fronts, so height is the carcass alone, without the legs.
   */
  legHeight: number;
  /**
   * Of the carcass boards only; fronts, hardboard back and drawer boards have fixed thicknesses in
   * their own formulas.
   */
  thickness: number;
}

interface ResolvedPart {
  size: Point3;
  position: Point3;
  /** Listed with the group, but drawn elsewhere by the drawer rules. */
  virtual?: boolean;
}

interface BuiltInPart extends PartDefinition {
  readonly templateId: string;
  /**
   * Wording only: the sizes come from resolve, so a changed formula has to be changed in both
   * places.
   */
  readonly formulaText: string;
  resolve(parameters: GroupParameters): ResolvedPart;
}

interface BuiltInTemplate extends GroupTemplate<BuiltInPart> {
  /**
   * Must give every parameter, because resolve has no fallbacks of its own.
   */
  readonly defaults: GroupParameters;
}

const part = (
  id: string,
  templateId: string,
  name: string,
  formulaText: string,
  resolve: BuiltInPart["resolve"],
): BuiltInPart => ({ id, templateId, name, formulaText, resolve });

/**
 * The sign chooses the end of the x axis: at width 600 and thickness 18 the middle lies at ±291,
 * so the outer face is flush with ±300. Stored changes hang on the id, not on the name, which
 * gives the opposite hand.
 */
const side = (id: string, name: string, sign: -1 | 1) =>
  part(id, "SIDE_PANEL", name, "T=18; H=visina grupe; D=dubina grupe", (p) => ({
    size: point(p.thickness, p.height, p.depth),
    position: point(sign * (p.width / 2 - p.thickness / 2), p.legHeight + p.height / 2, 0),
  }));

/**
 * Lies flat with its top face level with the carcass top. The place in depth is a function because
 * the front tie is measured from the front edge and the rear one from the back: at depth 560 they
 * cover -280 to -180 and 160 to 260.
 */
const tie = (id: string, name: string, z: (depth: number) => number) =>
  part(id, "TIE", name, "W=širina grupe−2×18; H=18; D=100", (p) => ({
    size: point(p.width - 2 * p.thickness, p.thickness, 100),
    position: point(0, p.legHeight + p.height - p.thickness / 2, z(p.depth)),
  }));

/**
 * "below" runs from the carcass top to the middle of the front. With 91 the 176 high front starts
 * 3 under the top, and 270 leaves another 3 between the two. The bottom front takes the rest: 364
 * is two fronts and four gaps of 3, so these numbers must change together. In depth, 11 leaves 2
 * between carcass and front.
 */
const topFront = (id: string, name: string, below: number) =>
  part(id, "DRAWER_FRONT", name, "W=širina grupe−4; H=176", (p) => ({
    size: point(p.width - 4, 176, 18),
    position: point(0, p.legHeight + p.height - below, -p.depth / 2 - 11),
  }));

/**
 * Without a back height this is a drawer bottom, with one a drawer back. Both start from the inner
 * width: 600 gives 564, so a bottom 489 wide and a back 477 wide. The zero position is no real
 * place, as the part is virtual.
 */
const drawerPart = (id: string, name: string, backHeight?: number) =>
  backHeight === undefined
    ? part(
        id,
        "DRAWER_BOTTOM",
        name,
        "W=unutarnja širina−75; D=dubina grupe−84; T=16",
        ({ width, depth, thickness }) => ({
          size: point(width - 2 * thickness - 75, 16, depth - 84),
          position: point(0, 0, 0),
          virtual: true,
        }),
      )
    : part(
        id,
        "DRAWER_BACK",
        name,
        `W=unutarnja širina−87; H=${backHeight}; T=16`,
        ({ width, thickness }) => ({
          size: point(width - 2 * thickness - 87, backHeight, 16),
          position: point(0, 0, 0),
          virtual: true,
        }),
      );

/** The base unit with three drawers, whose carcass keeps the keys that older projects stored. */
const threeDrawerUnit: BuiltInTemplate = {
  id: "D3L",
  name: "D60 3L",
  schemaVersion: 1,
  defaults: { width: 600, height: 720, depth: 560, legHeight: 100, thickness: 18 },
  parts: [
    side("side-left", "Desna stranica", -1),
    side("side-right", "Lijeva stranica", 1),
    part(
      "cabinet-bottom",
      "CABINET_BOTTOM",
      "Pod elementa",
      "W=širina grupe−2×18; D=dubina grupe−20; prednji brid poravnan sa stranicama",
      (p) => ({
        size: point(p.width - 2 * p.thickness, p.thickness, p.depth - 20),
        position: point(0, p.legHeight + p.thickness / 2, -10),
      }),
    ),
    tie("tie-front", "Prednji veznik", (depth) => -depth / 2 + 50),
    tie("tie-rear", "Stražnji veznik", (depth) => depth / 2 - 70),
    part(
      "back",
      "HARDBOARD_BACK",
      "Leđa elementa",
      "W=širina grupe−15; H=visina grupe−5; T=3; uvučenje 20",
      (p) => ({
        size: point(p.width - 15, p.height - 5, 3),
        position: point(0, p.legHeight + p.height / 2, p.depth / 2 - 20),
      }),
    ),
    topFront("drawer-front-top", "Gornja fronta ladice", 91),
    topFront("drawer-front-middle", "Srednja fronta ladice", 270),
    part(
      "drawer-front-bottom",
      "DRAWER_FRONT",
      "Donja fronta ladice",
      "W=širina grupe−4; H=visina grupe−364",
      (p) => ({
        size: point(p.width - 4, p.height - 364, 18),
        position: point(0, p.legHeight + (p.height - 364) / 2 + 3, -p.depth / 2 - 11),
      }),
    ),
    drawerPart("drawer-bottom-top", "Dno ladice 1"),
    drawerPart("drawer-bottom-middle", "Dno ladice 2"),
    drawerPart("drawer-bottom-bottom", "Dno ladice 3"),
    drawerPart("drawer-back-top", "Leđa gornje ladice", 84),
    drawerPart("drawer-back-middle", "Leđa srednje ladice", 84),
    drawerPart("drawer-back-bottom", "Leđa donje ladice", 199),
  ],
};

/**
 * Each key must equal its template's id, since the lookup goes by key while the instance reports
 * the id.
 */
export const builtInGroupTemplates: Readonly<Record<string, BuiltInTemplate>> = deepFreeze({
  D3L: threeDrawerUnit,
});
