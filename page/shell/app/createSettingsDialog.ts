/*
 * Shows the program's settings in a dialog and writes them back on confirmation. Settings wait for
 * `saveSettings`, while contacts are stored as soon as they are added or removed, so closing the
 * dialog does not take those back. The contact lists are redrawn in full after each change.
 */
import { createBusinessSettings } from "../../sales/view/settings/createBusinessSettings";
import { errorText } from "../errorText";
import type { BusinessProfile, ContactLists, ProgramSettings } from "../settingsRecords";
import { createModal } from "../view/createModal";
import { button, control, el } from "../view/dom";
import { clearRefusal } from "../view/installFieldMessages";
import { showMessage } from "../view/messageDialog";
import {
  addContact,
  contactLists,
  programSettings,
  saveContactLists,
  storeProgramSettings,
} from "../view/settingsStore";

const input = (id: string) => control<HTMLInputElement>(id);
const list = (id: string) => control<HTMLSelectElement>(id);

/** The fields of a contact that is not added yet. */
const contactFields = {
  customers: ["customerName", "customerUrl"],
  suppliers: ["supplierName", "supplierUrl"],
} satisfies Record<keyof ContactLists, string[]>;

export function createSettingsDialog(actions: {
  documentsRoot(): Promise<string | null>;
  applyRenderQuality(quality: ProgramSettings["renderQuality"]): void;
}) {
  const businessSettings = createBusinessSettings(document.querySelector(".business-settings")!);
  // The secrets are cleared on closing, so they do not wait in the fields for the next opening.
  const modal = createModal(control("settingsOverlay"), { onClose: businessSettings.clearSecrets });

  function open() {
    const { business, renderQuality, currency, autosave } = programSettings();
    businessSettings.show(business);
    list("renderQuality").value = renderQuality;
    list("programCurrency").value = currency;
    // Settings without an `autosave` value count as switched on; only an explicit false clears the
    // box.
    input("programAutosave").checked = autosave !== false;
    for (const field of Object.values(contactFields).flat().map(input)) {
      field.value = "";
      clearRefusal(field);
    }
    renderContacts();
    modal.open();
    document.querySelector(".settings-card")!.scrollTo(0, 0);
    // Not awaited: the dialog is usable at once and the folder is filled in when it arrives.
    void showDocumentsRoot();
  }

  async function showDocumentsRoot() {
    try {
      const root = await actions.documentsRoot();
      if (root) control("storageRoot").textContent = root;
    } catch (error) {
      console.error(error); // the usual place stays shown
    }
  }

  function saveSettings() {
    // This is the record that `storeProgramSettings` writes, changed in place. Everything that can
    // be refused is therefore read before the first assignment, and a refusal leaves the settings
    // as they were.
    const settings = programSettings();
    let business: BusinessProfile;
    try {
      business = businessSettings.read();
    } catch (error) {
      return showMessage(errorText(error));
    }
    // A contact that was typed but not added is added on saving. One field is enough to count: a
    // URL without a name is refused, and the dialog stays open.
    const typed = (["customers", "suppliers"] as const).filter((name) =>
      contactFields[name].some((id) => input(id).value.trim() !== ""),
    );
    // Stops at the first refusal. A customer added just before it stays added, but its fields are
    // empty by then, so saving again does not add it twice.
    if (!typed.every(addFromFields)) return;
    // Spread over the old values, so that fields the form does not read are kept.
    settings.business = { ...settings.business, ...business };
    settings.renderQuality = list("renderQuality").value as ProgramSettings["renderQuality"];
    settings.currency = list("programCurrency").value;
    settings.autosave = input("programAutosave").checked;
    storeProgramSettings();
    // Started before `modal.close`, which clears the secret fields.
    void businessSettings.saveSecrets();
    actions.applyRenderQuality(settings.renderQuality);
    modal.close();
  }

  function renderContacts() {
    renderContactList("customers", control("customerList"));
    renderContactList("suppliers", control("supplierList"));
  }

  function renderContactList(name: keyof ContactLists, box: HTMLElement) {
    // The stored list itself and not a copy: the button below removes from it and then saves.
    const entries = contactLists()[name];
    const rows = entries.map((entry, place) =>
      el(
        "div",
        { className: "contact" },
        el("b", {}, entry.name),
        el("small", {}, entry.url || "URL nije unesen"),
        button("×", {
          className: "close",
          title: `Ukloni „${entry.name}”`,
          onclick: () => {
            // `place` is the position at drawing time. It stays right because each removal redraws
            // all rows with new positions.
            entries.splice(place, 1);
            saveContactLists();
            renderContacts();
          },
        }),
      ),
    );
    box.replaceChildren(...(rows.length > 0 ? rows : ["Nema spremljenih zapisa."]));
  }

  /** Returns false, with a message at the field, when the name is missing. */
  function addFromFields(name: keyof ContactLists): boolean {
    const fields = contactFields[name].map(input);
    if (!addContact(name, fields[0].value, fields[1].value)) {
      fields[0].setCustomValidity("Upiši naziv.");
      fields[0].reportValidity();
      return false;
    }
    for (const field of fields) field.value = "";
    renderContacts();
    return true;
  }

  return {
    open,
    operations: {
      closeSettings: modal.close,
      confirmCompanySettings: saveSettings,
      ...businessSettings.operations,
      addCustomer: () => addFromFields("customers"),
      addSupplier: () => addFromFields("suppliers"),
    },
  };
}
