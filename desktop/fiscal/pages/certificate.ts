/*
 * Runs the window that stores a production certificate: the form passes the password to the host
 * and reports the expiry date it gets back, while the host's state fills in the OIB and the file
 * name on opening.
 */
import type { CertificateBridge } from "../production/openCertificate";
import { accepted, connectCertificateForm, showFailure, showStatus, showText } from "./windowParts";

declare const fiscalCertificate: CertificateBridge;

connectCertificateForm(fiscalCertificate.choose, async (password) => {
  showStatus("Provjera certifikata…");
  const { metadata } = accepted(await fiscalCertificate.save(password));
  // A Croatian date ends with a point of its own.
  const expiry = new Date(metadata.validTo).toLocaleDateString("hr-HR");
  return `Produkcijski certifikat je provjeren i spremljen. Vrijedi do ${expiry} Račun nije poslan.`;
});

fiscalCertificate.state().then(({ oib, file }) => {
  showText("oib", oib);
  showText("file", file);
}, showFailure);
