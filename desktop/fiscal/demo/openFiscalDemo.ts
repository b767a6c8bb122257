/*
 * Opens a small window in which the user picks a DEMO certificate, enters its password and sends
 * one invoice. The invoice is normalized once, before the window opens, and every request of the
 * page works on that draft. The page reaches the program through `state`, `choose` and `send`,
 * which share the chosen file and the `busy` flag. A confirmed send passes its receipt to
 * `deliver`, and the window can still be used afterwards.
 */
import { readdirSync } from "node:fs";
import { join } from "node:path";
import type { FiscalReceipt } from "../../../page/sales/salesRecords";
import type { Host } from "../../channel";
import { createCertificateChoice } from "../certificates/createCertificateChoice";
import type { SourceInvoice } from "../invoiceAmounts";
import {
  type BridgeOf,
  openSmallWindow,
  refused,
  type SmallWindowKind,
  sendFailure,
} from "../smallWindow";
import { demoDirectory } from "./demoLedger";
import { type DemoFiscalDraft, normalizeDraft } from "./normalizeDraft";
import { sendDraft } from "./sendDraft";

const demoWindow: SmallWindowKind = {
  page: "demo",
  title: "Veltrano — DEMO fiskalizacija",
  width: 740,
  height: 720,
  partitionPrefix: "vt-fiscal-demo-",
  bridgeName: "fiscalDemo",
  channelPrefix: "veltrano:fiscal-demo-",
  refusal: "Nedopušten izvor DEMO zahtjeva.",
  alreadyOpenMessage: "DEMO prozor za slanje već je otvoren.",
};

/**
 * The type follows from the requests themselves, so a change in `demoRequests` shows up in the
 * code that calls the bridge.
 */
export type DemoBridge = BridgeOf<ReturnType<typeof demoRequests>>;

/** Resolves at the first confirmed send; with null when the window is closed without one. */
export async function openFiscalDemo(
  host: Host,
  invoice: SourceInvoice,
): Promise<FiscalReceipt | null> {
  // An invoice that can't be issued rejects here, before there is a window.
  const draft = await normalizeDraft(invoice);
  return openSmallWindow<FiscalReceipt | null>(host, demoWindow, (deliver) => ({
    requests: demoRequests(host, draft, deliver),
    resultOnClose: () => null,
  }));
}

function demoRequests(host: Host, draft: DemoFiscalDraft, deliver: (sent: FiscalReceipt) => void) {
  const { folders } = host.shell;
  const choice = createCertificateChoice(host.shell, {
    title: "Odaberi DEMO certifikat",
    filter: "DEMO certifikat",
    preselected: onlyCertificateIn(folders.downloads),
  });
  let busy = false;
  return {
    state: () => ({
      number: draft.sourceNumber,
      customer: draft.customerName,
      issuerOib: draft.issuerOib,
      totalCents: draft.totalCents,
      lines: draft.lines,
      vat: draft.vat,
      certificate: choice.name(),
      environment: "TEST",
    }),
    // The certificate can't be changed during a send; the page gets an empty name instead of a
    // dialog.
    choose: async () => (busy ? "" : choice.ask()),
    async send(password: unknown) {
      // The password comes from the page, so its type is known only at run time.
      if (busy || typeof password !== "string") return refused("Slanje već traje.");
      if (choice.file() === "") return refused("Odaberi DEMO certifikat.");
      // Nothing is awaited between the check of `busy` and this line, so two quick clicks can't
      // both start a send.
      busy = true;
      try {
        const receipt = await sendDraft(
          demoDirectory(folders),
          draft,
          choice.file(),
          password,
          host,
        );
        deliver(receipt);
        return { ok: true as const, receipt };
      } catch (error) {
        // The page gets a failure as an ordinary answer, with a general text when the error has no
        // message of its own.
        return refused(sendFailure(error).message || "DEMO slanje nije uspjelo.");
      } finally {
        // Also after a failure, so the user can try again; the draft then keeps the number it has
        // reserved.
        busy = false;
      }
    },
  };
}

/** FINA's downloads are named "<OIB>.F1.<number>.p12". */
function onlyCertificateIn(folder: string): string | undefined {
  try {
    const names = readdirSync(folder).filter((name) => /^\d{11}\.F1\.\d+\.(p12|pfx)$/i.test(name));
    // With several downloads there is no telling which one is meant, so the user has to choose.
    return names.length === 1 ? join(folder, names[0]) : undefined;
  } catch {
    return undefined; // the user can still choose a file
  }
}
