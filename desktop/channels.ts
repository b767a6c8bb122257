import type { HostEvent } from "./channel";
import {
  exportAnnualAccounting,
  loadAccounting,
  saveAccounting,
} from "./channels/annualAccounting";
import { copyText, readText } from "./channels/clipboard";
import { confirmProjectExit } from "./channels/confirmProjectExit";
import {
  findLostInvoices,
  loadInvoices,
  loadOffers,
  returnLostInvoices,
  saveFile,
  storageInfo,
} from "./channels/documents";
import {
  checkEracunProvider,
  issueEposlovanje,
  issueEposlovanjeDemo,
  openMicroInvoice,
  saveEposlovanjeKey,
} from "./channels/eInvoices";
import {
  loadFiscalCertificate,
  openFiscalDemo,
  openFiscalProduction,
} from "./channels/fiscalisation";
import {
  exportInvoicesForAccounting,
  importIncomingInvoice,
  listIncomingInvoices,
} from "./channels/invoiceOffice";
import { importKpdTable, loadKpdTable } from "./channels/kpdTable";
import { loadInvoicingSettings } from "./channels/loadInvoicingSettings";
import { loadProgramSettings, saveProgramSettings } from "./channels/programSettings";
import { chooseProjectSavePath, openProjectFile, saveProjectPath } from "./channels/projectFiles";
import { saveSawInterchange, saveSawProbe } from "./channels/sawFiles";
import { libraryDatabaseVersion, syncLibraryDatabase } from "./channels/syncLibraryDatabase";
import { setWorkspaceActive, shouldResumeWorkspace } from "./channels/workspaceFlag";

/** The members of the page's bridge object `ombrelDesktop`, which is made from this list. */
export const channels = {
  syncLibraryDatabase,
  libraryDatabaseVersion,
  storageInfo,
  loadProgramSettings,
  saveProgramSettings,
  saveSawProbe,
  saveSawInterchange,
  saveFile,
  loadOffers,
  loadInvoices,
  findLostInvoices,
  returnLostInvoices,
  loadInvoicingSettings,
  loadKpdTable,
  importKpdTable,
  listIncomingInvoices,
  importIncomingInvoice,
  exportInvoicesForAccounting,
  loadAccounting,
  saveAccounting,
  exportAnnualAccounting,
  chooseProjectSavePath,
  saveProjectPath,
  openProjectFile,
  setWorkspaceActive,
  shouldResumeWorkspace,
  onSystemPause: { event: "ombrel:system-pause" } satisfies HostEvent,
  onSystemResume: { event: "ombrel:system-resume" } satisfies HostEvent,
  confirmProjectExit,
  copyText,
  readText,
  checkEracunProvider,
  issueEposlovanjeDemo,
  saveEposlovanjeKey,
  issueEposlovanje,
  openMicroInvoice,
  openFiscalDemo,
  loadFiscalCertificate,
  openFiscalProduction,
};
