import {
  MeshStandardMaterial,
  type MeshStandardMaterialParameters,
  RepeatWrapping,
  SRGBColorSpace,
  type Texture,
  TextureLoader,
} from "three";
import { decorLibrary, findDecor } from "../../materials/decors/decorLibrary";
import { decorTileSizeMm, squareCrop } from "../../materials/decors/decorTile";
import type { Grain } from "../../shell/project/projectRecord";
import { workspace } from "../../shell/view/workspaceState";
import { createBuildCache } from "./buildResources";

/** Surfaces get a polygon offset, so that the outlines on their edges stay unbroken. */
export const behindOutlines = {
  polygonOffset: true,
  polygonOffsetFactor: 1,
  polygonOffsetUnits: 1,
} satisfies MeshStandardMaterialParameters;

const decorMaterialCache = new Map<string, MeshStandardMaterial>();
/** Resolves when the material has its picture. */
const picturesLoaded = new WeakMap<MeshStandardMaterial, Promise<void>>();
const textureLoader = new TextureLoader();

/** White boards are slightly emissive, or they would look grey. */
const glowingWhite = /\bW960\s*[_ -]?\s*ST7\b/i;

/**
 * The cached material of a decor and grain. Its `userData.corpusTileMm` is the size of board that one
 * picture covers. Never change or dispose of it; clone it.
 */
export function decorMaterial(code: string, grain: Grain = "vertical"): MeshStandardMaterial {
  const key = `${code}|${grain}`;
  const known = decorMaterialCache.get(key);
  if (known) return known;

  const decor = findDecor(code) ?? decorLibrary[0];
  const { url, nettFront } = decor;
  const material = new MeshStandardMaterial({
    color: decor.color || "#ffffff",
    roughness: decor.roughness,
    metalness: 0,
    ...behindOutlines,
  });
  if (url) {
    let resolveLoaded: () => void;
    picturesLoaded.set(
      material,
      new Promise((resolve) => {
        resolveLoaded = resolve;
      }),
    );
    const texture = textureLoader.load(url, () => {
      if (nettFront) cropToSquare(texture, decor.horizontalGrain === true);
      // Until here the panels show the decor's plain colour.
      material.map = texture;
      material.color.set("#ffffff");
      material.needsUpdate = true;
      resolveLoaded();
    });
    texture.colorSpace = SRGBColorSpace;
    texture.wrapS = RepeatWrapping;
    texture.wrapT = RepeatWrapping;
    texture.anisotropy = maxAnisotropy();
    if (grain === "horizontal") {
      texture.center.set(0.5, 0.5);
      texture.rotation = Math.PI / 2;
    }
    const tile = nettFront ? { x: 1000, y: 1000 } : decorTileSizeMm(code, url);
    // A turned picture lies with its height across the panel.
    if (tile) {
      material.userData.corpusTileMm =
        grain === "horizontal" ? { x: tile.y, y: tile.x } : { ...tile };
    }
  }
  if (glowingWhite.test(code)) {
    material.emissive.set("#ffffff");
    material.emissiveIntensity = 0.16;
  }
  decorMaterialCache.set(key, material);
  return material;
}

const tintedMaterials = createBuildCache<MeshStandardMaterial>();

/** A decor in another colour. It shares the decor's picture. */
export function tintedDecorMaterial(
  plain: MeshStandardMaterial,
  tint: string,
): MeshStandardMaterial {
  return tintedMaterials(`${plain.uuid}|${tint}`, () => {
    const tinted = cloneMaterial(plain, tint);
    tinted.emissive.multiply(tinted.color);
    return tinted;
  });
}

/** A copy that takes the decor's picture too, if that is still loading. The caller disposes of it. */
export function cloneMaterial(original: MeshStandardMaterial, tint?: string): MeshStandardMaterial {
  const copy = original.clone();
  const follow = () => {
    copy.map = original.map;
    copy.color.set(tint ?? original.color);
    copy.needsUpdate = true;
  };
  follow();
  const loaded = picturesLoaded.get(original);
  if (loaded) picturesLoaded.set(copy, loaded.then(follow));
  return copy;
}

export const maxAnisotropy = (): number => workspace.renderer?.capabilities.getMaxAnisotropy() ?? 1;

function cropToSquare(texture: Texture, turned: boolean): void {
  const picture = texture.image as HTMLImageElement;
  const { side, left, top } = squareCrop(picture.naturalWidth, picture.naturalHeight);
  const canvas = document.createElement("canvas");
  canvas.width = side;
  canvas.height = side;
  const pen = canvas.getContext("2d");
  if (!pen) return;
  if (turned) {
    pen.translate(side, 0);
    pen.rotate(Math.PI / 2);
  }
  pen.drawImage(picture, left, top, side, side, 0, 0, side, side);
  texture.image = canvas;
  texture.needsUpdate = true;
}
