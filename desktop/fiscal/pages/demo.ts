/*
 * Runs the DEMO window: the host's state fills in the invoice on opening, and submitting the
 * password sends it to the test system and puts the receipt into the status text.
 */
import type { DemoBridge } from "../demo/openFiscalDemo";
import {
  accepted,
  connectCertificateForm,
  receiptText,
  showFailure,
  showInvoice,
  showStatus,
  showText,
  vatText,
} from "./windowParts";

declare const fiscalDemo: DemoBridge;

connectCertificateForm(fiscalDemo.choose, async (password) => {
  showStatus("Slanje u testni sustav…");
  const { receipt } = accepted(await fiscalDemo.send(password));
  return `DEMO račun prihvaćen.\nTestni broj: ${receipt.number}\n${receiptText(receipt)}`;
});

fiscalDemo.state().then((state) => {
  showInvoice(state, "—");
  showText("vat", state.vat ? vatText(state.vat) : "Testni obračun izvan sustava PDV-a.");
  showText("file", state.certificate);
}, showFailure);
