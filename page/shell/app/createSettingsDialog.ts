import { createBusinessSettings } from "../../sales/view/settings/createBusinessSettings";
import { errorText } from "../errorText";
import type { ContactLists, ProgramSettings } from "../settingsRecords";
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

export function createSettingsDialog(actions: {
  documentsRoot(): Promise<string | null>;
  applyRenderQuality(quality: ProgramSettings["renderQuality"]): void;
}) {
  const businessSettings = createBusinessSettings(document.querySelector(".business-settings")!);
  const modal = createModal(control("settingsOverlay"), { onClose: businessSettings.clearSecrets });

  function open() {
    const { business, renderQuality, currency, autosave } = programSettings();
    businessSettings.show(business);
    list("renderQuality").value = renderQuality;
    list("programCurrency").value = currency;
    input("programAutosave").checked = autosave !== false;
    for (const id of ["customerName", "supplierName"]) clearRefusal(input(id));
    renderContacts();
    modal.open();
    document.querySelector(".settings-card")!.scrollTo(0, 0);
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
    const settings = programSettings();
    try {
      settings.business = { ...settings.business, ...businessSettings.read() };
    } catch (error) {
      return showMessage(errorText(error));
    }
    settings.renderQuality = list("renderQuality").value as ProgramSettings["renderQuality"];
    settings.currency = list("programCurrency").value;
    settings.autosave = input("programAutosave").checked;
    storeProgramSettings();
    void businessSettings.saveSecrets();
    actions.applyRenderQuality(settings.renderQuality);
    modal.close();
  }

  function renderContacts() {
    renderContactList("customers", control("customerList"));
    renderContactList("suppliers", control("supplierList"));
  }

  function renderContactList(name: keyof ContactLists, box: HTMLElement) {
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
            entries.splice(place, 1);
            saveContactLists();
            renderContacts();
          },
        }),
      ),
    );
    box.replaceChildren(...(rows.length > 0 ? rows : ["Nema spremljenih zapisa."]));
  }

  function addFromFields(name: keyof ContactLists, nameField: string, urlField: string) {
    const fields = [input(nameField), input(urlField)];
    if (!addContact(name, fields[0].value, fields[1].value)) {
      fields[0].setCustomValidity("Upiši naziv.");
      fields[0].reportValidity();
      return;
    }
    for (const field of fields) field.value = "";
    renderContacts();
  }

  return {
    open,
    operations: {
      closeSettings: modal.close,
      confirmCompanySettings: saveSettings,
      ...businessSettings.operations,
      addCustomer: () => addFromFields("customers", "customerName", "customerUrl"),
      addSupplier: () => addFromFields("suppliers", "supplierName", "supplierUrl"),
    },
  };
}
