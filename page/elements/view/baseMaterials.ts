/*
 * Supplies the three.js materials that the parts of an element's model are drawn with.
 * `panelMaterial` picks one by the key a description carries: a decor, a name in the fixed table,
 * or a plain colour. The fixed ones are created once on load and stay outside the build cache.
 * Plain ones come from that cache, so how long they live depends on the holders that
 * `holdResources` registers.
 */
import {
  DoubleSide,
  LineBasicMaterial,
  MeshBasicMaterial,
  MeshPhysicalMaterial,
  MeshStandardMaterial,
} from "three";
import type { PanelMaterial } from "../elementDrawing";
import { createBuildCache } from "./buildResources";
import { behindOutlines, decorMaterial, tintedDecorMaterial } from "./decorMaterial";

/** Shared for the page's life; glass and hardboard are recognised by these very objects. */
export const baseMaterials = {
  dark: new MeshStandardMaterial({ color: "#303532", roughness: 0.8, ...behindOutlines }),
  back: new MeshStandardMaterial({ color: "#f8f8f4", roughness: 0.92, ...behindOutlines }),
  cabinetBottom: new MeshStandardMaterial({
    color: "#f7f7f3",
    roughness: 0.84,
    emissive: "#c8c8c2",
    emissiveIntensity: 0.42,
    ...behindOutlines,
  }),
  glass: new MeshPhysicalMaterial({
    color: "#b8dfe6",
    transparent: true,
    opacity: 0.36,
    roughness: 0.08,
    metalness: 0,
    transmission: 0.42,
    thickness: 5,
    ior: 1.48,
    side: DoubleSide,
    depthWrite: false,
  }),
  bulb: new MeshStandardMaterial({
    color: "#ffffff",
    emissive: "#f6f1e7",
    emissiveIntensity: 0.18,
    roughness: 0.28,
  }),
  led: new MeshStandardMaterial({
    color: "#fff4c2",
    emissive: "#ffcf55",
    emissiveIntensity: 4,
    side: DoubleSide,
  }),
};

/**
 * Without tone mapping the lines keep exactly this colour, whatever the exposure of the scene.
 */
export const outlineMaterial = new LineBasicMaterial({
  color: "#111815",
  transparent: true,
  opacity: 0.8,
  toneMapped: false,
});

export const highlightOutlineMaterial = new LineBasicMaterial({
  color: "#168cff",
  toneMapped: false,
});

/** Picks an element anywhere over its front, also through gaps and open doors. */
export const hitSurfaceMaterial = new MeshBasicMaterial({
  transparent: true,
  opacity: 0,
  colorWrite: false,
  depthWrite: false,
  side: DoubleSide,
});

/**
 * A material taken while no holder is set counts as unheld, and a later `finishBuild` may dispose
 * of it.
 */
const plainMaterials = createBuildCache<MeshStandardMaterial>();

/** Paint or metal of one colour, shared by everything that looks the same. */
export function plainMaterial(
  color: string,
  { metalness = 0, roughness = 0.7, doubleSided = false } = {},
): MeshStandardMaterial {
  // Each option that changes the look must be part of the key, or the first material made would
  // serve both looks. Hardware metal gets "#b7bcc2|0.5|0.42|true".
  return plainMaterials(
    `${color}|${metalness}|${roughness}|${doubleSided}`,
    () =>
      new MeshStandardMaterial({
        color,
        metalness,
        roughness,
        ...(doubleSided && { side: DoubleSide }),
        ...behindOutlines,
      }),
  );
}

export const hardwareMetalMaterial = () =>
  plainMaterial("#b7bcc2", { metalness: 0.5, roughness: 0.42, doubleSided: true });

export function panelMaterial(material: PanelMaterial): MeshStandardMaterial {
  // The order decides when a description has several of these keys: decor goes before base, and
  // base before colour.
  if ("decor" in material) {
    const decor = decorMaterial(material.decor, material.grain);
    return material.tint ? tintedDecorMaterial(decor, material.tint) : decor;
  }
  if ("base" in material) return baseMaterials[material.base];
  // The description doubles as the options, so a metalness or roughness it leaves out falls back
  // to 0 or 0.7.
  return plainMaterial(material.color, material);
}
