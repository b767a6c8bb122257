/*
 * Builds the rows for the intermediary's production key, saves the key through the desktop host
 * and opens the test of access. A typed key stays in its input until a save succeeds or reset()
 * empties it. Saving and testing both require that the OIB in the form equals the saved one.
 * Errors from the two buttons go to the status line, while saveTypedKey() rejects and leaves the
 * report to its caller.
 */
import { desktop } from "../../../shell/view/desktop";
import { button, el, labelled } from "../../../shell/view/dom";
import type { Operations } from "../../../shell/view/operations";
import { programSettings, settingsWritten } from "../../../shell/view/settingsStore";
import { createStatusLine } from "../createStatusLine";
import { input } from "../formControls";

interface IntermediarySettings {
  element: HTMLElement;
  reset(): void;
  /** Saves a key that was typed but not saved with its own button. */
  saveTypedKey(): Promise<void>;
  operations: Operations;
}

const keyHint = "Ključ se sprema šifrirano na ovom računalu i više se ne prikazuje.";

/** The production key and the test of access, shown while ePoslovanje is the chosen provider. */
export function createIntermediarySettings(
  provider: HTMLSelectElement,
  oibField: HTMLInputElement,
): IntermediarySettings {
  const key = input("eposlovanjeKey", { type: "password" });
  const status = createStatusLine({
    id: "eposlovanjeKeyStatus",
    className: "full settings-status",
  });
  const element = el(
    "div",
    { className: "full intermediary-settings" },
    labelled("Produkcijski API ključ ePoslovanja", key),
    el(
      "div",
      { className: "buttons" },
      button("Spremi ključ", { id: "saveEposlovanjeKey" }),
      button("Provjeri testni pristup", { id: "checkEracunProvider" }),
    ),
    status.element,
  );

  // Also runs when another provider is chosen, so a key that was typed but not saved is dropped at
  // that moment.
  function reset() {
    key.value = "";
    element.hidden = provider.value !== "eposlovanje";
    status.show(keyHint);
  }

  /** The host acts for the saved business, not for the one in the form. */
  async function requireSavedOib() {
    // A missing saved OIB is compared as empty text, so it equals a blank field.
    if (oibField.value.trim() !== (programSettings().business.oib ?? "")) {
      throw new Error("Prvo spremi OIB izdavatelja gumbom „Potvrdi”.");
    }
    await settingsWritten();
  }

  async function saveKey() {
    if (!desktop.saveEposlovanjeKey) {
      throw new Error("Spremanje ključa dostupno je u Windows aplikaciji Veltrano.");
    }
    const typedKey = key.value.trim();
    if (!typedKey) throw new Error("Upiši produkcijski API ključ.");
    await requireSavedOib();
    await desktop.saveEposlovanjeKey(typedKey);
    // Cleared only after the host has finished without an error; otherwise the typed key stays for
    // another try.
    key.value = "";
    status.show("Produkcijski ključ je spremljen.");
  }

  async function checkAccess() {
    if (!desktop.checkEracunProvider) {
      throw new Error("Provjera pristupa dostupna je u Windows aplikaciji Veltrano.");
    }
    await requireSavedOib();
    const { openProviderCheck } = await import("./openProviderCheck");
    // Without this host method the result is undefined, and the test form opens with its hint for
    // a missing buyer.
    const invoicing = await desktop.loadInvoicingSettings?.();
    openProviderCheck(desktop.checkEracunProvider, invoicing?.testBuyerOib ?? "");
  }

  return {
    element,
    reset,
    async saveTypedKey() {
      // A blank field is skipped, so confirming the dialog without a new key needs neither the
      // host nor a saved OIB.
      if (key.value.trim()) await saveKey();
    },
    operations: {
      businessEInvoiceProvider: reset,
      saveEposlovanjeKey: () => saveKey().catch(status.showFailure),
      checkEracunProvider: () => checkAccess().catch(status.showFailure),
    },
  };
}
