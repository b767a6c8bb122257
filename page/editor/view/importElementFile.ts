/*
 * Turns a chosen file into an item of the open project and an entry in the element library. The
 * text is read, converted to an assembly, given a new id and a place at the target of the view
 * controls, and saved to the library before it is appended to the project. An error before the
 * append ends as a hint, while a failed library save only changes the closing message.
 */
import { customAssemblyFromFile } from "../../elements/families/custom/customAssemblyFromFile";
import type { CustomAssemblyItem } from "../../elements/families/custom/customRecords";
import { errorText } from "../../shell/errorText";
import { newId } from "../../shell/newId";
import { showHint } from "../../shell/view/messageLine";
import { readProjectOrElementText } from "../../shell/view/protectedFiles";
import { resizeRenderer } from "../../shell/view/scene/workspaceScene";
import { showWorkspace } from "../../shell/view/screens";
import { setWorkspaceSession } from "../../shell/view/workspaceSession";
import { workspace } from "../../shell/view/workspaceState";
import { appendItem } from "./addElement";
import { saveCustomElement } from "./customElementLibrary";

const maxFileBytes = 90_000_000;

/** Imports the element file that was chosen in the input. */
export async function importElementFile(input: HTMLInputElement): Promise<void> {
  // Taken out before the next line empties the input's list.
  const [file] = input.files ?? [];
  input.value = ""; // the same file can be chosen again
  if (!file) return;
  try {
    // Checked before `file.text()`, so the content of a larger file is never read.
    if (file.size > maxFileBytes) throw new Error("Datoteka je prevelika.");
    showHint("Uvozim element…");
    await addPiecewrightElementToProject(await file.text());
  } catch (error) {
    showHint(`Element nije uvezen: ${errorText(error)}`);
  }
}

async function addPiecewrightElementToProject(text: string): Promise<CustomAssemblyItem> {
  const assembly = customAssemblyFromFile(await readProjectOrElementText(text));
  const { x, z } = workspace.controls.target;
  const item = { ...assembly, id: newId(), x: Math.round(x), z: Math.round(z) };
  // Both outcomes resolve to the end of the closing sentence, so a failed save doesn't reach the
  // caller's catch and the item is still appended.
  const outcome = await saveCustomElement(item).then(
    () => "uvezen je u projekt i Moje elemente.",
    (error) => `uvezen je u projekt, ali nije spremljen u Moje elemente. ${errorText(error)}`,
  );
  setWorkspaceSession(true);
  showWorkspace();
  resizeRenderer();
  appendItem(item);
  showHint(`Element „${item.name}” ${outcome}`);
  return item;
}
