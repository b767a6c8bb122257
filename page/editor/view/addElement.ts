import { checkItem } from "../../elements/checkItem";
import { homeboxInsertOptions } from "../../hardware/catalogs/basketModelCatalog";
import { newId } from "../../shell/newId";
import type { ProjectItem, WallItem } from "../../shell/project/projectRecord";
import { showError, showHint } from "../../shell/view/messageLine";
import { workspace } from "../../shell/view/workspaceState";
import { pushOutOfWalls } from "../../workspace/placementSnap";
import { switchTool } from "../../workspace/view/activeTool";
import { selectedItem, snapSurroundings } from "../../workspace/view/itemPoints";
import { commitEdit } from "../../workspace/view/refreshWorkspace";
import { isItemKind, nameApart, newItem, newItemPlace } from "../newItem";
import { projectKind } from "../projectKind";
import { customKindPrefix, loadCustomElement } from "./customElementLibrary";
import { openElementEditOverlay } from "./elementEditOverlay";
import { openBedDialog } from "./openBedDialog";
import { openLedPlacementDialog } from "./parts/openLedPlacementDialog";
import { placeAgainstLastWall } from "./placeAgainstLastWall";

const ledKind = "accessoryLedSide";

/**
 * Runs a palette entry: creates an element, or changes the selected one. `drawn` holds the fields of
 * a wall that the user drew. On an error nothing changes, the message is shown and false returned.
 */
export function addElement(kind: string, drawn: Partial<WallItem> = {}): boolean {
  // Shown first, so that a warning caused by the new element can replace it.
  showHint("");
  try {
    const change = projectKind(kind);
    if (change) {
      const item = change.apply(workspace.currentProject, newId);
      showAdded(item);
      if (change.opensForm) openElementEditOverlay(item);
      if (change.warning) showHint(change.warning(workspace.currentProject));
    } else if (kind === ledKind) {
      addLed();
    } else if (kind.startsWith(customKindPrefix)) {
      addCustomElement(kind).catch(showError);
    } else if (isItemKind(kind)) {
      addItem(kind, drawn);
    }
    return true;
  } catch (error) {
    showError(error);
    return false;
  }
}

function addLed() {
  const item = selectedItem();
  if (!item) throw new Error("Prvo označi element kojem dodaješ LED rasvjetu.");
  openLedPlacementDialog(item);
}

async function addCustomElement(kind: string) {
  // The drop point is reset before the models have been read.
  const { currentProject, nextElementDropPoint, controls } = workspace;
  const entry = await loadCustomElement(kind);
  if (!entry || workspace.currentProject !== currentProject) return;
  const item = { ...entry.item, id: newId(), name: entry.name } as ProjectItem;
  Object.assign(item, newItemPlace(item, nextElementDropPoint, controls.target, currentProject));
  // Entries of earlier versions were never checked; a bad item would be set aside at the next start.
  checkItem(item);
  appendItem(item);
}

function addItem(kind: string, drawn: Partial<WallItem>) {
  const { currentProject, nextElementDropPoint, controls } = workspace;
  const item = newItem(kind, newId(), nextElementDropPoint, controls.target, currentProject);
  if (item.type === "bedFrame") {
    openBedDialog(item, appendItem);
    return;
  }
  if (item.type === "wall") Object.assign(item, drawn);
  appendItem(item);
  // A wall that was just drawn is selected, so the next unit goes to it.
  if (item.type === "wall") workspace.lastWallId = item.id;
  // Open the form at once: a frame is useless until its inserts are chosen.
  if (isInsertFrame(item)) openElementEditOverlay(item);
  const roomObject = { wall: "Zid", window: "Prozor", roomdoor: "Vrata" }[item.type as string];
  if (roomObject) {
    showHint(
      `Element „${roomObject}” je dodan u prostor. Odaberi krajnju točku za pozicioniranje.`,
    );
  } else if (item.model === "WARDROBE_TOP" && !item.y) {
    showHint("Nadogradnja stoji na podu. Alatom za pomicanje povuci je na ormar.");
  } else if (item.type === "cabinet" && !item.placementWallId && !nextElementDropPoint) {
    // Without a chosen wall, the next cabinet would overlap this one.
    showHint(
      "Element stoji u sredini prostora. Klikni zid pa će se novi elementi slagati uz njega.",
    );
  }
}

const isInsertFrame = (item: ProjectItem) =>
  item.type === "catalogAccessory" && homeboxInsertOptions(item).length > 0;

/** A cabinet goes to the wall that was chosen last; without room there it is not added. */
export function appendItem(item: ProjectItem): void {
  placeAgainstLastWall(item);
  const isDropped = workspace.nextElementDropPoint !== null && !item.placementWallId;
  // On the floor at a wall's foot it would stand halfway in that wall.
  if (isDropped) pushOutOfWalls(item, snapSurroundings(), item);
  const { items } = workspace.currentProject;
  nameApart(item, items);
  items.push(item);
  showAdded(item);
}

function showAdded({ id }: ProjectItem) {
  switchTool(null);
  workspace.currentProject.selected = id;
  workspace.lastClickedItemId = id;
  commitEdit();
}
