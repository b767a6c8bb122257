/*
 * Puts loaded model files onto a drawer or light strip that is already in the scene. Each function
 * works out the placement at once and leaves the rest to a callback that runs after loading: it
 * clones the shared model, sets positions and materials on the clone, then hands it to
 * `adoptMeshes`. That call finds the owning element by walking up the parents, so the target must
 * already hang below it.
 */
import { Group, type Object3D, Vector3 } from "three";
import { axisProModelFor } from "../../hardware/catalogs/axisProModels";
import { workspace } from "../../shell/view/workspaceState";
import type { AxisProDrawer, LedStrip, MetaboxDrawer } from "../elementDrawing";
import { metaboxArticle, metaboxMetal } from "../units/drawers/metabox";
import { adoptMeshes, cloneModel, fitToBox, loadModel, meshesOf } from "./attachModels";
import { baseMaterials, panelMaterial } from "./baseMaterials";
import { whenLoaded } from "./whenLoaded";

/** The catalogue's drawer: its two sides stand as far apart as the carcass allows. */
export function attachAxisProDrawer(parent: Object3D, drawer: AxisProDrawer): void {
  const { drawerType: type, length, motion, inside, baseUnderside, frontZ } = drawer;
  const model = axisProModelFor(type, length, motion);
  if (!model) return;
  const group = new Group();
  group.userData.axisDrawerModel = { type, length, motion, source: model.source };
  group.position.set(0, baseUnderside, frontZ);
  parent.add(group);
  whenLoaded(
    group,
    loadModel(model.url),
    ({ scene }) => {
      const clone = cloneModel(scene);
      // Half of the difference goes to each side: a file drawn for 500 inside, used at 564, moves
      // its sides out by 32 each. A narrower drawer gives a negative shift and moves them in.
      const shift = (inside - model.sourceInside) / 2;
      const paint = panelMaterial(drawer.paint);
      for (const mesh of meshesOf(clone)) {
        mesh.position.x += mesh.userData.side === "left" ? -shift : shift;
        if (mesh.userData.painted === true) mesh.material = paint;
        mesh.userData.technicalRole = "hardware";
      }
      adoptMeshes(group, clone);
      group.userData.loaded = true;
    },
    (error) => {
      group.userData.loadError = error.message;
      console.warn("AXIS PRO model:", model.url, error);
    },
  );
}

/** Replaces the plain sides by the real runners once all four files are there. */
export function attachMetaboxModels(
  parent: Object3D,
  drawer: MetaboxDrawer,
  placeholder: readonly Object3D[],
): void {
  const { length, type, sideHeight } = metaboxArticle(drawer);
  const { inside, baseY, z, finish } = drawer;
  const sides = [
    { sign: -1, name: "left", suffix: "" },
    { sign: 1, name: "right", suffix: "_L" },
  ];
  // The order matters below: left side, left bracket, right side, right bracket. `Promise.all`
  // keeps it, so `index >> 1` gives the side and an odd index is a bracket.
  const urls = sides.flatMap(({ suffix }) => [
    `/models/metabox/320${type}${length}0C${suffix}.WRL`,
    `/models/metabox/ZSF.1700${suffix}.WRL`,
  ]);
  whenLoaded(parent, Promise.all(urls.map(loadModel)), (models) => {
    const place = new Vector3(
      0,
      baseY + (type === "N" ? 51 : sideHeight - 3),
      z - (length / 2 - 35),
    );
    const clones = models.map(({ scene }, index) => {
      const { sign, name } = sides[index >> 1];
      const isBracket = index % 2 === 1;
      const clone = cloneModel(scene);
      clone.rotation.y += Math.PI;
      clone.position.add(place).setX(clone.position.x + (sign * inside) / 2);
      for (const mesh of meshesOf(clone)) {
        mesh.geometry.computeBoundingBox();
        const { min, max } = mesh.geometry.boundingBox!;
        // Files are told apart by index, but the meshes in a side's file only by their own height:
        // above 48 it is the side, otherwise the runner.
        const [part, metalness, roughness] = isBracket
          ? (["prihvat fronte", 0.58, 0.32] as const)
          : max.y - min.y > 48
            ? (["stranica", 0.3, 0.43] as const)
            : (["vodilica", 0.55, 0.35] as const);
        mesh.name = `METABOX ${part} ${name}`;
        mesh.material = panelMaterial(metaboxMetal(finish, metalness, roughness));
      }
      return clone;
    });
    // Checked before anything is attached, so with another mesh count the plain sides stay in
    // place and pickable.
    if (clones.flatMap(meshesOf).length !== 6) return;
    for (const clone of clones) adoptMeshes(parent, clone);
    for (const panel of placeholder) panel.removeFromParent();
    const gone = new Set(placeholder);
    // Removed panels would otherwise still be found when picking.
    workspace.pickableMeshes = workspace.pickableMeshes.filter((mesh) => !gone.has(mesh));
  });
}

/** The profile around a light strip. Without its file the bar still shows. */
export function attachLedModel(parent: Object3D, led: LedStrip): void {
  const holder = new Group();
  holder.position.set(led.side * (led.width / 2 - 22), led.baseY + led.height / 2, 0);
  // The quarter turn stands the model's x axis upright, so the strip's height goes into `size.x`
  // below. Its z size is the model's own and stays unscaled.
  holder.rotation.z = Math.PI / 2;
  parent.add(holder);
  whenLoaded(holder, loadModel("/models/led.glb"), (model) => {
    const size = new Vector3(led.height - 40, 12, model.size.z);
    const clone = fitToBox(model, size, new Vector3());
    if (!clone) return;
    for (const mesh of meshesOf(clone)) mesh.castShadow = false;
    adoptMeshes(holder, clone, { material: baseMaterials.led });
  });
}
