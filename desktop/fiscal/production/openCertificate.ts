/*
 * Opens a small window in which a certificate file is chosen and saved with its password for one
 * OIB. The window's requests share a single file choice, so a save uses what was last chosen. The
 * first successful save is delivered as the result of the opening call.
 */
import { readFileSync } from "node:fs";
import { validOib } from "../../../page/sales/invoiceRules/validOib";
import type { Host } from "../../channel";
import { createCertificateChoice } from "../certificates/createCertificateChoice";
import {
  type BridgeOf,
  failure,
  openSmallWindow,
  refused,
  type SmallWindowKind,
} from "../smallWindow";
import { saveCertificate } from "./certificateStore";
import type { CertificateMetadata } from "./inspect";

const certificateWindow: SmallWindowKind = {
  page: "certificate",
  title: "Veltrano — Učitaj certifikat",
  width: 680,
  height: 500,
  partitionPrefix: "vt-cert-",
  bridgeName: "fiscalCertificate",
  channelPrefix: "veltrano:certificate-",
  refusal: "Nedopušten izvor certifikata.",
  alreadyOpenMessage: "Prozor certifikata već je otvoren.",
};

/**
 * Derived from the requests themselves, so the page's type follows a change made there.
 */
export type CertificateBridge = BridgeOf<ReturnType<typeof certificateRequests>>;

/** Resolves at the first successful save; with null when the window is closed without one. */
export async function openCertificate(
  host: Host,
  oib: string,
): Promise<CertificateMetadata | null> {
  // Checked before the window opens, since the certificate is saved under this OIB.
  if (!validOib(oib)) throw new Error("U postavkama upiši ispravan OIB obrta.");
  return openSmallWindow<CertificateMetadata | null>(host, certificateWindow, (deliver) => ({
    requests: certificateRequests(host, oib, deliver),
    resultOnClose: () => null,
  }));
}

function certificateRequests(
  host: Host,
  oib: string,
  deliver: (saved: CertificateMetadata) => void,
) {
  const choice = createCertificateChoice(host.shell, {
    title: "Učitaj produkcijski certifikat",
    filter: "Certifikat za fiskalizaciju",
  });
  return {
    state: () => ({ oib, file: choice.name() }),
    choose: choice.ask,
    async save(password: unknown) {
      // The password comes from the page as an unknown value, so its type is tested at run time.
      if (typeof password !== "string" || choice.file() === "") {
        return refused("Odaberi certifikat i unesi lozinku.");
      }
      // Reading the file is inside the block too: an unreadable file becomes an answer in the
      // window, which stays open for another try.
      try {
        const metadata = await saveCertificate(readFileSync(choice.file()), password, oib, host);
        deliver(metadata);
        return { ok: true as const, metadata };
      } catch (error) {
        return failure(error);
      }
    },
  };
}
