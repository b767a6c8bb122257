/*
 * Runs the window that sends a real invoice. `showState` draws the host's state on opening and
 * after each applied premise, and enables sending only when there is a certificate. Typing in the
 * premise field blocks sending until the host has taken the new value.
 */
import { paymentMethodLabels } from "../../../page/sales/invoiceRules/salesLabels";
import { control } from "../../../page/shell/view/dom";
import type { ProductionBridge } from "../production/openFiscalProduction";
import {
  accepted,
  pressOnEnter,
  receiptText,
  setDisabled,
  showFailure,
  showInvoice,
  showStatus,
  showText,
  vatText,
} from "./windowParts";

declare const fiscalProduction: ProductionBridge;

const premiseField = control<HTMLInputElement>("premise");

function showState(state: Awaited<ReturnType<ProductionBridge["state"]>>): void {
  const { vat, certificate, certificateError } = state;
  showInvoice(state, "-");
  premiseField.value = state.premise;
  const payment = paymentMethodLabels[state.payment].toLowerCase();
  const tax = vat ? vatText(vat) : "Izdavatelj je izvan sustava PDV-a.";
  showText("payment", `Plaćanje: ${payment}. ${tax}`);
  showText("certificate", certificate ? `Certifikat: ${certificate}` : certificateError);
  control("certificate").classList.toggle("failure", !certificate);
  // Also lifts the block that typing in the premise field has set.
  setDisabled(!certificate, "submit");
  // The host refuses a change now, and typing would disable the send button permanently.
  setDisabled(state.started, "premise", "apply");
  showStatus("");
}

async function send(): Promise<void> {
  // After a success all three stay disabled, so this page cannot send the invoice again.
  setDisabled(true, "submit", "apply", "premise");
  showStatus("Slanje stvarnog računa Poreznoj upravi…");
  try {
    const { receipt } = accepted(await fiscalProduction.send());
    showText("number", receipt.number);
    showStatus(`Račun je prihvaćen i spremljen.\nBroj: ${receipt.number}\n${receiptText(receipt)}`);
  } catch (error) {
    showFailure(error);
    // Only a repeat is offered. The premise stays locked, because a request that failed here may
    // still have arrived.
    setDisabled(false, "submit");
  }
}

premiseField.addEventListener("input", () => setDisabled(true, "submit"));
pressOnEnter(premiseField, "apply");
control("apply").addEventListener("click", () => {
  // When the host refuses the premise, `showState` does not run and the send button stays
  // disabled.
  fiscalProduction.premise(premiseField.value.trim()).then(showState, showFailure);
});
control("submit").addEventListener("click", send);

fiscalProduction.state().then(showState, showFailure);
