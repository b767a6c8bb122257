import {
  type Box3,
  Color,
  DirectionalLight,
  HemisphereLight,
  MathUtils,
  type Object3D,
  PerspectiveCamera,
  Raycaster,
  Scene,
  Vector3,
  WebGLRenderer,
} from "three";
import { createOrbitControls } from "../../../shell/view/scene/createOrbitControls";
import { workspace } from "../../../shell/view/workspaceState";
import { type ClientPoint, Screen } from "../screen";
import { isShown } from "../snapping/snapPicker";

export type ViewerStage = ReturnType<typeof createViewerStage>;

/** The viewer's own scene, camera and canvas. The canvas moves between the element view and the dialog. */
export function createViewerStage() {
  const renderer = new WebGLRenderer({ antialias: true });
  renderer.outputColorSpace = workspace.renderer.outputColorSpace;
  renderer.toneMapping = workspace.renderer.toneMapping;
  const canvas = renderer.domElement;
  canvas.id = "fxElementCanvas";
  canvas.tabIndex = 0;
  canvas.ariaLabel = "3D scena odabranog elementa";

  const scene = createScene();
  const camera = new PerspectiveCamera(38, 1, 0.1, 100_000);
  const controls = createOrbitControls(camera, canvas, 50_000);
  const halfAngleRad = MathUtils.degToRad(camera.fov / 2);
  const raycaster = new Raycaster();

  let isStale = true;
  const invalidate = () => {
    isStale = true;
  };
  controls.addEventListener("change", invalidate);
  canvas.addEventListener("webglcontextrestored", invalidate);

  let drawnSize = "";
  function resize() {
    const { clientWidth = 0, clientHeight = 0 } = canvas.parentElement ?? {};
    if (clientWidth < 2 || clientHeight < 2) return;
    const pixelRatio = Math.min(window.devicePixelRatio || 1, 2);
    const size = `${clientWidth} ${clientHeight} ${pixelRatio}`;
    if (size === drawnSize) return;
    drawnSize = size;
    renderer.setDrawingBufferSize(clientWidth, clientHeight, pixelRatio);
    camera.aspect = clientWidth / clientHeight;
    camera.updateProjectionMatrix();
    invalidate();
  }

  // Resizing empties the canvas; waiting for the next frame would flash.
  const sizeObserver = new ResizeObserver(() => {
    resize();
    draw();
  });

  function draw() {
    controls.update();
    if (!isStale || !canvas.checkVisibility()) return;
    isStale = false;
    // With the near plane fixed at 0.1 mm, the depth buffer is too coarse for thin layers far away.
    camera.near = Math.max(0.1, controls.getDistance() / 200);
    camera.updateProjectionMatrix();
    renderer.render(scene, camera);
  }

  function setView(position: Vector3, target: Vector3) {
    stopDamping(controls);
    camera.position.copy(position);
    controls.target.copy(target);
    controls.update();
    invalidate();
  }

  return {
    canvas,
    scene,
    camera,
    controls,
    invalidate,
    draw,
    setView,

    moveInto(container: HTMLElement) {
      container.prepend(canvas);
      sizeObserver.disconnect();
      sizeObserver.observe(container);
      resize();
      invalidate();
    },

    /** Looks at the middle of a box from a direction, with the whole box in sight. */
    fit(box: Box3, direction: Vector3, { margin, least }: { margin: number; least: number }) {
      const radius = box.getSize(new Vector3()).length() / 2;
      const distance = (radius / Math.sin(halfAngleRad)) * Math.max(1, 1 / camera.aspect) * margin;
      const centre = box.getCenter(new Vector3());
      setView(direction.clone().setLength(Math.max(least, distance)).add(centre), centre);
    },

    /** The pointer's ray, and the first shown part under `root` that it meets. */
    cast(event: ClientPoint, root: Object3D) {
      new Screen(camera, canvas, event).aim(raycaster.ray);
      root.updateWorldMatrix(true, true);
      const parts: Object3D[] = [];
      root.traverse((object) => {
        if (object.userData.fxPickable && isShown(object)) parts.push(object);
      });
      return { ray: raycaster.ray, hit: raycaster.intersectObjects(parts, false).at(0) };
    },

    /** The length that one pixel covers at a distance from the camera. */
    pixelSizeAt: (distance: number) =>
      (2 * distance * Math.tan(halfAngleRad)) / Math.max(1, canvas.clientHeight),
  };
}

/** Finishes a turn that is still running out, so that it doesn't move a camera that is set next. */
export function stopDamping(controls: { enableDamping: boolean; update(): unknown }): void {
  const { enableDamping } = controls;
  controls.enableDamping = false;
  controls.update();
  controls.enableDamping = enableDamping;
}

function createScene(): Scene {
  const scene = new Scene();
  scene.background = new Color("#e9edec");
  const frontLight = new DirectionalLight("#ffffff", 2.2);
  frontLight.position.set(-1800, 2600, -2400);
  const backLight = new DirectionalLight("#ffffff", 1);
  backLight.position.set(2200, 1500, 1600);
  return scene.add(new HemisphereLight("#ffffff", "#6b756e", 2), frontLight, backLight);
}
