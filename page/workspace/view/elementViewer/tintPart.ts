import { Color, type Material, type Mesh, MeshStandardMaterial } from "three";

const tint = new Color("#389ce9");

/** Shows a mesh as selected. Returns the function that gives it its own material back. */
export function tintPart(mesh: Mesh): () => void {
  const original = mesh.material;
  const tinted = [original].flat().map(tintedCopy);
  mesh.material = Array.isArray(original) ? tinted : tinted[0];
  return () => {
    mesh.material = original;
    for (const material of tinted) material.dispose();
  };
}

function tintedCopy(original: Material): Material {
  const copy = original.clone();
  // The hole of a recessed handle is cut by a shader, which `clone` leaves out.
  copy.onBeforeCompile = original.onBeforeCompile;
  copy.customProgramCacheKey = () => original.customProgramCacheKey();
  if (copy instanceof MeshStandardMaterial) {
    copy.color.lerp(tint, 0.38);
    copy.emissive.set("#1767a0");
    copy.emissiveIntensity = 0.18;
  }
  return copy;
}
