import type { Object3D } from "three";
import type { PanelCut } from "../../../elements/cuts/panelCutRecords";
import type { EdgeSlot } from "../../../elements/partListRecords";
import type { EdgeLayout } from "../../edgeLayout";

/** The viewer changes nothing in the project itself; every change goes out through these. */
export interface ViewerCallbacks {
  /** The element's model in the room. */
  getSource(): Object3D | null;
  /** The keys of the parts that can be picked. */
  getPartKeys(): readonly string[];
  getSelectedKey(): string | null;
  onPick(partKey: string): void;
  getEdgeLayout(partKey: string): EdgeLayout | null;
  onEdgePick(partKey: string, slot: EdgeSlot): void;
  onHolePick(partKey: string, cut: PanelCut): void;
  /** The part dialog has closed after at least one cut. */
  onPanelChanged(): void;
}

export interface ElementViewer {
  open(): void;
  /** Drops an edge click that is still waiting. */
  close(): void;
  /** Catches up with the source model and the selected part. */
  sync(force?: boolean): void;
  /** Shows one part alone in the part dialog. */
  focusPart(partKey: string): void;
  /** Runs an edge click that is still waiting for a possible double click. */
  commitEdgeClick(): void;
  readonly active: boolean;
  /** Call it in every frame; it renders only after a change. */
  draw(): void;
}
