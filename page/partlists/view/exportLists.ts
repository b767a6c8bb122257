/*
 * Downloads the project's cutting list as a workbook and its fittings as a text file. Both exports
 * collect their lists from the open project, stop with a message when there is nothing to export,
 * and name the missing elements after the download. The cutting list also needs a current layout
 * and a template fetched from the server. Errors end in a message dialog, so callers have nothing
 * to catch.
 */
import type { ElementContext } from "../../elements/elementFamily";
import { elementContext } from "../../elements/view/elementContext";
import type { CuttingLayout } from "../../production/cutting/cuttingRecords";
import { errorText, isRefusal } from "../../shell/errorText";
import { downloadFile } from "../../shell/view/download";
import { showMessage } from "../../shell/view/messageDialog";
import {
  type CutListKind,
  cutListRows,
  cutListTemplates,
  fillCutListWorkbook,
  laidOutPartLists,
  listFileCode,
} from "../cutListWorkbook";
import { collectProjectPartLists } from "../elementPartList";
import { collectProjectHardware, writeHardwareList } from "../hardwareList";
import { missingElementTexts } from "../missingElementText";

export const xlsxType = "application/vnd.openxmlformats-officedocument.spreadsheetml.sheet";

/** The cutting list of what lies on the sheets. */
export async function startCutListExport(
  kind: CutListKind,
  upToDateLayout: () => CuttingLayout | null,
): Promise<void> {
  try {
    const context = elementContext();
    const lists = collectProjectPartLists(context);
    // Checked before the layout, so that a project without parts isn't told to optimise first.
    if (!lists.some(({ parts }) => parts.some(({ qty }) => qty > 0))) {
      return showMessage("Projekt nema krojnih dijelova za izvoz.");
    }
    const layout = upToDateLayout();
    if (!layout) {
      return showMessage("Najprije optimiziraj dijelove i potvrdi raspored za izvoz krojne liste.");
    }
    // Rows and file name both come from the laid out lists, so the name fits what the file
    // contains.
    const laidOut = laidOutPartLists(lists, layout.groups);
    const rows = cutListRows(kind, laidOut, context.project.name);
    // The template is fetched after the rows are ready; if they can't be built, no request is
    // made.
    const workbook = fillCutListWorkbook(kind, await fetchTemplate(kind), rows);
    downloadFile(`Veltrano-${listFileCode(laidOut)}-${kind}-krojna-lista.xlsx`, workbook, xlsxType);
    nameMissingElements(context);
  } catch (error) {
    // A refusal is meant for the user and needs only the message; other errors are logged as well.
    if (!isRefusal(error)) console.error(error);
    showMessage(`Krojna lista ${kind}: ${errorText(error)}`);
  }
}

async function fetchTemplate(kind: CutListKind): Promise<Uint8Array> {
  // A failed connection becomes null, so it ends in the same message as an error status.
  const answer = await fetch(`/templates/${cutListTemplates[kind].file}`).catch(() => null);
  if (!answer?.ok) throw new Error(`${kind} predložak nije dostupan.`);
  return new Uint8Array(await answer.arrayBuffer());
}

/** The order list of fittings; it needs no cutting layout. */
export function startHardwareListExport(): void {
  try {
    const context = elementContext();
    const lists = collectProjectHardware(context);
    if (lists.length === 0) {
      showMessage("Projekt nema okova za izvoz.");
      return;
    }
    const fileName = `Veltrano-${listFileCode(lists)}-okovi.txt`;
    downloadFile(fileName, writeHardwareList(lists), "text/plain;charset=utf-8");
    nameMissingElements(context);
  } catch (error) {
    if (!isRefusal(error)) console.error(error);
    showMessage(`Popis okova: ${errorText(error)}`);
  }
}

/** Called after a download, because its file may be sent on unread. */
function nameMissingElements({ project }: ElementContext): void {
  const missing = missingElementTexts(project.items);
  if (missing.length > 0) showMessage(missing.join(" "));
}
