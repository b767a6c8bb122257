import { randomUUID } from "node:crypto";
import { existsSync } from "node:fs";
import type { PortalTransferResult } from "../../../page/sales/salesRecords";
import { errorText } from "../../../page/shell/errorText";
import type { Host } from "../../channel";
import { storedKpdCodes } from "../../channels/kpdTable";
import { emptyPage } from "../../emptyPage";
import type { SourceInvoice } from "../../fiscal/invoiceAmounts";
import type { ButtonQuestion, Shell, ShellWindow } from "../../platform/shell";
import { type EInvoiceSettings, readEInvoiceSettings } from "../eInvoiceSettings";
import { issueInPortal, outgoingListPath } from "./issueInPortal";
import { invoiceFileOf, prepareTransfer, type Transfer } from "./prepareTransfer";
import { openApplication } from "./routines/openApplication";
import { isAt, runInPortal } from "./runInPortal";

interface TransferRequest {
  parent: ShellWindow | null;
  draft: SourceInvoice;
  storageRoot: string;
}

/**
 * Opens ePorezna for the user's login and does the rest in MIKROeRAČUN. Resolves when the invoice is
 * issued, or when every portal window is closed before that.
 */
export async function openMicroInvoice(
  { parent, draft, storageRoot }: TransferRequest,
  host: Pick<Host, "shell" | "pageUrl" | "configuration">,
): Promise<PortalTransferResult> {
  const { shell } = host;
  const settings = readEInvoiceSettings(host.configuration());
  const transfer = await prepareTransfer(draft, storageRoot, await storedKpdCodes(shell.folders));
  const window = await shell.openWindow({
    url: new URL(emptyPage, host.pageUrl).href,
    title: "Veltrano — MIKROeRAČUN",
    width: 1200,
    height: 900,
    parent: parent ?? undefined,
    sandbox: { partition: `vt-micro-${randomUUID()}`, allow: "https" },
  });
  const result = await new Promise<PortalTransferResult | null>((resolve, reject) => {
    watchWindows(window, { transfer, settings, shell }, resolve);
    window.navigate(settings.taxPortal).catch((error) => {
      // A window left open could still issue the invoice, and the page would not learn of it.
      reject(error);
      window.close().catch(console.error);
    });
  });
  if (!result) return canceled(transfer);
  await parent?.bringForward().catch(console.error);
  return result;
}

function canceled(transfer: Transfer): PortalTransferResult {
  const pending = existsSync(transfer.journalFile);
  const document = pending && invoiceFileOf(transfer).read();
  return { canceled: true, pending, ...(document && { document }) };
}

interface TransferContext {
  transfer: Transfer;
  settings: EInvoiceSettings;
  shell: Shell;
}

/** Follows the login through the window and its pop-ups. `complete` gets null when all are closed. */
function watchWindows(
  firstWindow: ShellWindow,
  { transfer, settings, shell }: TransferContext,
  complete: (result: PortalTransferResult | null) => void,
): void {
  const taxOrigin = new URL(settings.taxPortal).origin;
  const origin = settings.microOrigin;
  const windows = new Set<ShellWindow>();
  let isLinkClicked = false;
  /** Stays set after a failure, so that page loads don't start the work again. */
  let started = false;

  function watch(window: ShellWindow): void {
    const advanceWindow = () => void advance(window).catch(console.error);
    windows.add(window);
    window.onLoaded(advanceWindow);
    window.onPopup(watch);
    window.onClosed(() => {
      windows.delete(window);
      if (windows.size === 0) complete(null);
    });
    advanceWindow(); // a pop-up's first page can be loaded already
  }

  async function advance(window: ShellWindow): Promise<void> {
    const path = () => new URL(window.url()).pathname;
    if (!isLinkClicked && isAt(window, taxOrigin) && path() === "/Pocetna.aspx") {
      isLinkClicked = true;
      isLinkClicked = await runInPortal(window, openApplication, null, taxOrigin);
    } else if (!started && isAt(window, origin) && !path().includes("/agent/")) {
      started = true;
      await issue(window).catch((error) => offerRetry(window, error));
    }
  }

  async function issue(window: ShellWindow): Promise<void> {
    complete({ issued: true, document: await issueInPortal({ window, origin }, transfer) });
    await closeAll();
  }

  async function offerRetry(window: ShellWindow, error: unknown): Promise<void> {
    if (!windows.has(window)) return;
    const answer = await shell.askButton(warning(error, transfer));
    if (answer === closeButton) return closeAll();
    if (answer !== retryButton || !windows.has(window)) return;
    // A fresh list drops a half-filled form, and leads to the login if the session has ended.
    try {
      await window.navigate(origin + outgoingListPath);
    } catch (loadError) {
      return offerRetry(window, loadError);
    }
    started = isLinkClicked = false;
    await advance(window);
  }

  async function closeAll(): Promise<void> {
    await Promise.allSettled([...windows].map((window) => window.close()));
  }

  watch(firstWindow);
}

const [retryButton, closeButton] = [0, 1];

function warning(error: unknown, { journalFile }: Transfer): ButtonQuestion {
  const state = existsSync(journalFile)
    ? "Provjeri isti dokument u Izlaznim eRačunima. VT ga neće ponovno poslati."
    : "Dokument nije automatski spremljen ni poslan.";
  return {
    title: "Prijenos u MIKROeRAČUN",
    message: "Prijenos nije dovršen.",
    detail: `${errorText(error)}\n${state}`,
    buttons: ["Ponovi prijenos", "Zatvori"],
  };
}
