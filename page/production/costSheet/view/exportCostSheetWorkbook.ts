/*
 * Turns a priced job into a downloaded xlsx file. The library writes the workbook as a zip, which
 * is unpacked, branded part by part and packed again.
 */
import { type WorkBook, write } from "@e965/xlsx";
import { unzipSync, zipSync } from "fflate";
import type { PricedJob } from "../../../partlists/costs/costReport";
import { xlsxType } from "../../../partlists/view/exportLists";
import type { BusinessProfile } from "../../../shell/settingsRecords";
import { downloadFile } from "../../../shell/view/download";
import type { PrintOptions } from "../applyPrintPageSetup";
import { buildCostSheetWorkbook } from "../buildCostSheetWorkbook";
import { brandWorkbookForPrint } from "./brandWorkbookForPrint";

/**
 * Characters that file names forbid are dropped: "Stan 1/2" gives "Stan 12 - Troškovnik.xlsx", and
 * a name with nothing left gives "Projekt". The sheet's heading keeps the name unchanged.
 */
export function exportCostSheetWorkbook(
  job: PricedJob,
  projectName: string,
  business: BusinessProfile,
): Promise<void> {
  // biome-ignore lint/suspicious/noControlCharactersInRegex: file names may not contain them
  const stem = projectName.replace(/[<>:"/\\|?*\u0000-\u001f]/g, "").trim() || "Projekt";
  const workbook = buildCostSheetWorkbook(job, projectName);
  const options = { landscape: true, fitWidth: true };
  return downloadBrandedWorkbook(workbook, `${stem} - Troškovnik.xlsx`, business, options);
}

async function downloadBrandedWorkbook(
  workbook: WorkBook,
  fileName: string,
  business: BusinessProfile,
  options: PrintOptions,
): Promise<void> {
  // Branding works on the parts' XML, so the finished file has to be opened again after the
  // library has written it.
  const parts = unzipSync(new Uint8Array(write(workbook, { type: "array", bookType: "xlsx" })));
  downloadFile(fileName, zipSync(await brandWorkbookForPrint(parts, business, options)), xlsxType);
}
