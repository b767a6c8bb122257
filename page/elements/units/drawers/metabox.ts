import type { BoxPanel, MetaboxDrawer, PanelMaterial } from "../../elementDrawing";
import { point } from "../../geometry";

/** Side heights of Blum Metabox drawers. */
export const metaboxHeights: Readonly<Record<string, number>> = { N: 51, M: 86, K: 118, H: 150 };

export const metaboxHeightTypeOf = (item: { metaboxHeightType?: unknown }): string =>
  typeof item.metaboxHeightType === "string" && item.metaboxHeightType in metaboxHeights
    ? item.metaboxHeightType
    : "M";

/** The substitute article for a length and height type: not every combination is made. */
export function metaboxArticle({
  length,
  heightType,
}: Pick<MetaboxDrawer, "length" | "heightType">) {
  const nominal = [550, 500, 450, 400, 350].find((step) => step <= length) ?? 270;
  const type = nominal === 270 && /^[KH]$/.test(heightType) ? "M" : heightType;
  return { length: nominal, type, sideHeight: metaboxHeights[type] ?? 86 };
}

export const metaboxMetal = (
  finish: string,
  metalness: number,
  roughness: number,
): PanelMaterial => ({ color: finish, metalness, roughness, doubleSided: true });

/** Plain sides and runners, shown until the models have arrived. They take the drawer's four slots. */
export function metaboxPanels(drawer: MetaboxDrawer): BoxPanel[] {
  const { inside, baseY, z, finish } = drawer;
  const { length, sideHeight } = metaboxArticle(drawer);
  return [-1, 1].flatMap((side): BoxPanel[] => [
    {
      type: "box",
      size: point(12, Math.max(40, sideHeight - 3), Math.max(80, length - 25)),
      centre: point(side * (inside / 2 - 33), baseY + sideHeight / 2, z),
      material: metaboxMetal(finish, 0.3, 0.43),
    },
    {
      type: "box",
      size: point(19, 10, Math.max(80, length - 10)),
      centre: point(side * (inside / 2 - 9.5), baseY + 8, z + 6),
      material: metaboxMetal(finish, 0.55, 0.35),
    },
  ]);
}
