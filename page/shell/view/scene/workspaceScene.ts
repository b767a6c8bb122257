import {
  Color,
  DirectionalLight,
  GridHelper,
  HemisphereLight,
  type Material,
  Mesh,
  NeutralToneMapping,
  PCFShadowMap,
  PerspectiveCamera,
  PlaneGeometry,
  ShadowMaterial,
  SRGBColorSpace,
  Vector2,
  WebGLRenderer,
} from "three";
import { workspace } from "../workspaceState";
import { createOrbitControls } from "./createOrbitControls";
import { lightByDay } from "./lightByDay";

/** Casts the room's shadows; the render loop fits it to the scene. */
export const keyLight = new DirectionalLight(0xffffff, 1.48);

/** Renderer, camera, controls, lights and floor of the room, once at the start. */
export function createWorkspaceScene(canvas: HTMLCanvasElement): void {
  // Sized before it gets a context: each later change of a side allocates the drawing buffers anew.
  const size = drawingSize(canvas);
  if (size) {
    canvas.width = Math.floor(size.width * size.pixelRatio);
    canvas.height = Math.floor(size.height * size.pixelRatio);
  }
  const renderer = new WebGLRenderer({
    canvas,
    antialias: true,
    alpha: false,
    preserveDrawingBuffer: true,
    powerPreference: "high-performance",
  });
  renderer.shadowMap.enabled = true;
  renderer.shadowMap.type = PCFShadowMap;
  renderer.outputColorSpace = SRGBColorSpace;
  renderer.toneMapping = NeutralToneMapping;
  renderer.toneMappingExposure = 1;
  renderer.setClearColor(0xf4f4f0, 1);
  // A lost context gives out no extensions, not even the one that brings it back.
  renderer.extensions.get("WEBGL_lose_context");
  workspace.renderer = renderer;

  const camera = new PerspectiveCamera(38, 1, 2, 20_000);
  camera.position.set(2600, 1800, -2600);
  workspace.camera = camera;

  const controls = createOrbitControls(camera, canvas, 18_000);
  controls.target.set(0, 500, 0);
  controls.update();
  workspace.controls = controls;

  addRoom();
  if (size) allocateShadowMap();
}

/** The graphics card clears the large map while the page builds the models, not in the first picture. */
function allocateShadowMap(): void {
  const { renderer, scene, camera } = workspace;
  // Building a decor's material asks this; unless it is cached by then, it waits for the card.
  renderer.capabilities.getMaxAnisotropy();
  renderer.shadowMap.render([keyLight], scene, camera);
  renderer.getContext().flush();
}

function addRoom(): void {
  const { scene, renderer } = workspace;
  scene.background = new Color(0xe9eceb);
  lightByDay(scene, renderer);

  keyLight.position.set(1800, 3200, 2400);
  keyLight.castShadow = true;
  const { shadow } = keyLight;
  shadow.mapSize.set(4096, 4096);
  Object.assign(shadow.camera, { left: -5000, right: 5000, top: 5000, bottom: -5000 });
  Object.assign(shadow.camera, { near: 100, far: 10_000 });
  shadow.bias = -0.00009;
  shadow.normalBias = 0.035;
  shadow.radius = 3.5;
  shadow.intensity = 0.27;

  const backFillLight = new DirectionalLight(0xffffff, 0.34);
  backFillLight.position.set(-2600, 1800, -1800);
  const frontFillLight = new DirectionalLight(0xffffff, 0.27);
  frontFillLight.position.set(0, 900, 3200);

  const shadowFloor = new Mesh(
    new PlaneGeometry(9000, 9000),
    new ShadowMaterial({ color: 0x505050, opacity: 0.1 }),
  );
  shadowFloor.rotation.x = -Math.PI / 2;
  shadowFloor.receiveShadow = true;

  const floorGrid = new GridHelper(9000, 90, 0x8d9690, 0xc6cbc6);
  floorGrid.position.y = 1;
  const gridMaterial = floorGrid.material as Material;
  gridMaterial.transparent = true;
  gridMaterial.opacity = 0.17;
  // The floor's layers from below: shadows, lines, contact shadow. None of them writes its depth.
  shadowFloor.renderOrder = -3;
  floorGrid.renderOrder = -2;

  workspace.anchorMarkerGroup.renderOrder = 20;
  workspace.snapPreviewGroup.renderOrder = 20;
  scene.add(
    new HemisphereLight(0xffffff, 0xbfc6ca, 1.18),
    keyLight,
    keyLight.target,
    backFillLight,
    frontFillLight,
    shadowFloor,
    floorGrid,
    workspace.sketchGroup,
    workspace.axesGroup,
    workspace.measurePointGroup,
    workspace.guideLineGroup,
    workspace.measureDraftGroup,
    workspace.anchorMarkerGroup,
    workspace.snapPreviewGroup,
    workspace.selectionBoxGroup,
    workspace.rotateGizmoGroup,
  );
}

const pixelRatios: Record<string, readonly [factor: number, cap: number]> = {
  quality: [1.5, 3],
  balanced: [1.25, 2.5],
  performance: [1, 2],
};

let quality = "quality";

/** The setting "Kvaliteta 3D prikaza". */
export function applyRenderQuality(chosen: string): void {
  quality = chosen;
  resizeRenderer();
}

/** Null while the view has no place in the window, as behind the home screen. */
function drawingSize(canvas: HTMLCanvasElement) {
  const { clientWidth: width, clientHeight: height } = canvas.parentElement!;
  if (width < 2 || height < 2) return null;
  // The window may have come to a screen of another density.
  const [factor, cap] = pixelRatios[quality] ?? [1, 3];
  return { width, height, pixelRatio: Math.min(window.devicePixelRatio * factor, cap) };
}

const drawn = new Vector2();

/** Fits the drawing to the view's place in the window; a view without a size keeps its last one. */
export function resizeRenderer(): void {
  const { renderer, camera } = workspace;
  const size = drawingSize(renderer.domElement);
  if (!size) return;
  const { width, height, pixelRatio } = size;
  // Setting even the same size would clear the canvas.
  renderer.getSize(drawn);
  const isSameSize = drawn.x === width && drawn.y === height;
  if (!isSameSize || pixelRatio !== renderer.getPixelRatio()) {
    renderer.setDrawingBufferSize(width, height, pixelRatio);
  }
  camera.aspect = width / height;
  camera.updateProjectionMatrix();
}
