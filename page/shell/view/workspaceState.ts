import {
  Group,
  type Mesh,
  type PerspectiveCamera,
  Plane,
  Scene,
  Vector3,
  type WebGLRenderer,
} from "three";
import type { OrbitControls } from "three/addons/controls/OrbitControls.js";
import type { DrawingTool } from "../../workspace/drawingTool";
import type { ProjectRecord } from "../project/projectRecord";

/**
 * The page's one shared context. Views read and change it; rules never see it.
 * `currentProject` is replaced as a whole by a new project, an opened file and an undo: hold ids, not items.
 */
export interface WorkspaceState {
  currentProject: ProjectRecord;

  // the 3D view; renderer, camera and controls are set once by the scene's creation
  renderer: WebGLRenderer;
  scene: Scene;
  camera: PerspectiveCamera;
  controls: OrbitControls;
  /**
   * One model for each item; its `userData.itemId` is the item's id. The group is not in the scene:
   * `drawInBatches` draws what it holds.
   */
  itemRootGroup: Group;
  /** The meshes that pointer rays are tested against. */
  pickableMeshes: Mesh[];
  sketchGroup: Group;
  axesGroup: Group;
  measurePointGroup: Group;
  guideLineGroup: Group;
  measureDraftGroup: Group;
  anchorMarkerGroup: Group;
  snapPreviewGroup: Group;
  selectionBoxGroup: Group;
  rotateGizmoGroup: Group;
  floorPlane: Plane;

  // selection and tools
  lastWallId: string | null;
  lastClickedItemId: string | null;
  hoverItemId: string | null;
  snapCandidateId: string | null;
  openItemIds: Set<string>;
  nextElementDropPoint: { x: number; z: number } | null;
  transformMode: "translate" | "rotate" | null;
  eraserOn: boolean;
  /** The drawing tool in progress; it takes the pointer before all others. */
  activeDrawingTool: DrawingTool | null;
  isAnchorDragging: boolean;
  /** The selected item's position when its move began; typed distances are relative to it. */
  moveOrigin: { x: number; y: number; z: number } | null;
  fxItemId: string | null;
  fxPartKey: string | null;

  /** The strip that the saw trims off each edge of a sheet; set in the optimiser's settings. */
  optimizerTrim: number;

  measuringOn: boolean;
  // Overlays that the render loop draws in every frame. Each is set by its own subsystem.
  measureOverlay: { draw(): void; cancel(): void } | null;
  moveTool: { readonly active: boolean; draw(): void; cancel(): void } | null;
  elementViewer: { readonly active: boolean; draw(): void; close(): void } | null;

  // view switches
  wireframeOn: boolean;
  outlinesVisible: boolean;
  cncViewEnabled: boolean;
  axesVisible: boolean;
}

export const defaultTrim = 10;

export const workspace: WorkspaceState = {
  currentProject: { name: "Novi projekt", selected: null, items: [] },
  ...({} as Pick<WorkspaceState, "renderer" | "camera" | "controls">),
  scene: new Scene(),
  itemRootGroup: new Group(),
  pickableMeshes: [],
  sketchGroup: new Group(),
  axesGroup: new Group(),
  measurePointGroup: new Group(),
  guideLineGroup: new Group(),
  measureDraftGroup: new Group(),
  anchorMarkerGroup: new Group(),
  snapPreviewGroup: new Group(),
  selectionBoxGroup: new Group(),
  rotateGizmoGroup: new Group(),
  floorPlane: new Plane(new Vector3(0, 1, 0), 0),
  lastWallId: null,
  lastClickedItemId: null,
  hoverItemId: null,
  snapCandidateId: null,
  openItemIds: new Set(),
  nextElementDropPoint: null,
  transformMode: null,
  eraserOn: false,
  activeDrawingTool: null,
  isAnchorDragging: false,
  moveOrigin: null,
  fxItemId: null,
  fxPartKey: null,
  optimizerTrim: defaultTrim,
  measuringOn: false,
  measureOverlay: null,
  moveTool: null,
  elementViewer: null,
  wireframeOn: false,
  outlinesVisible: true,
  cncViewEnabled: false,
  axesVisible: true,
};
