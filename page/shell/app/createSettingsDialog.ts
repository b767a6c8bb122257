import type { BusinessProfile, ContactLists, ProgramSettings } from "../settingsRecords";
import { createModal } from "../view/createModal";
import { control, el } from "../view/dom";
import {
  addContact,
  contactLists,
  programSettings,
  saveContactLists,
  storeProgramSettings,
} from "../view/settingsStore";

const businessTexts = {
  businessName: "name",
  businessOib: "oib",
  businessAddress: "address",
  businessIban: "iban",
  businessEmail: "email",
  businessPhone: "phone",
} as const;

const logoSize = { width: 1200, height: 400 };

const input = (id: string) => control<HTMLInputElement>(id);
const list = (id: string) => control<HTMLSelectElement>(id);

/** Adds the business controls that documents and fiscalisation need to the dialog's first section. */
function buildBusinessControls() {
  const choice = (id: string, label: string, options: Record<string, string>) =>
    el(
      "label",
      {},
      label,
      el(
        "select",
        { id },
        ...Object.entries(options).map(([value, text]) => el("option", { value }, text)),
      ),
    );
  const rates = choice("businessDefaultVatRate", "Zadana stopa PDV-a", {});
  rates.querySelector("select")!.append(
    // Numbers as names would sort themselves.
    ...[25, 13, 5].map((rate) => el("option", { value: String(rate) }, `${rate} %`)),
  );
  document.querySelector(".business-settings")!.append(
    choice("businessAccountingModel", "Oblik poslovanja", {
      "": "Odaberi",
      pausal: "Paušalni obrt",
      dohodak: "Obrt – porez na dohodak",
      dobit: "Obrt – porez na dobit",
      doo: "d.o.o.",
      jdoo: "j.d.o.o.",
    }),
    choice("businessVatStatus", "PDV status", {
      "": "Odaberi",
      outside: "Izvan sustava PDV-a",
      inside: "U sustavu PDV-a",
    }),
    rates,
    choice("businessPaymentMethod", "Zadani način plaćanja", {
      T: "Transakcijski račun",
      G: "Gotovina",
      K: "Kartica",
    }),
    choice("businessInvoiceSequence", "Slijed brojeva računa", {
      P: "Po poslovnom prostoru",
      N: "Po naplatnom uređaju",
    }),
    el("h3", { className: "minor" }, "Prodajna mjesta i blagajne"),
    el("div", { id: "businessRegisters", className: "full" }),
    el(
      "div",
      { className: "full buttons" },
      el("button", { type: "button", id: "addBusinessRegister" }, "Dodaj blagajnu"),
      el("button", { type: "button", id: "loadFiscalCertificate" }, "Učitaj certifikat"),
    ),
  );
}

export function createSettingsDialog(actions: {
  documentsRoot(): Promise<string | null>;
  applyRenderQuality(quality: ProgramSettings["renderQuality"]): void;
}) {
  buildBusinessControls();
  const modal = createModal(control("settingsOverlay"));
  const preview = control<HTMLImageElement>("businessLogoPreview");
  /** Chosen or removed in the open dialog, not stored yet. */
  let pendingLogo: Pick<BusinessProfile, "logo" | "logoAspect"> | null = null;

  list("businessVatStatus").addEventListener("change", syncDefaultVatRate);

  function syncDefaultVatRate() {
    list("businessDefaultVatRate").disabled = list("businessVatStatus").value !== "inside";
  }

  function showLogo(logo = programSettings().business.logo) {
    preview.hidden = !logo;
    if (logo) preview.src = logo;
    else preview.removeAttribute("src");
  }

  function open() {
    const { business, renderQuality, currency, autosave } = programSettings();
    pendingLogo = null;
    for (const [id, member] of Object.entries(businessTexts))
      input(id).value = business[member] ?? "";
    list("businessAccountingModel").value = String(business.accountingModel ?? "");
    list("businessVatStatus").value =
      business.inVatSystem === true ? "inside" : business.inVatSystem === false ? "outside" : "";
    list("businessDefaultVatRate").value = String(business.defaultVatRate ?? 25);
    list("businessPaymentMethod").value = String(business.paymentMethod ?? "T");
    list("businessInvoiceSequence").value = business.fiscalSequence === "N" ? "N" : "P";
    syncDefaultVatRate();
    showLogo();
    list("renderQuality").value = renderQuality;
    list("programCurrency").value = currency;
    input("programAutosave").checked = autosave !== false;
    renderContacts();
    modal.open();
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

  function confirm() {
    const settings = programSettings();
    const vatStatus = list("businessVatStatus").value;
    const texts = Object.entries(businessTexts).map(([id, member]) => [
      member,
      input(id).value.trim(),
    ]);
    settings.business = {
      ...settings.business,
      ...Object.fromEntries(texts),
      paymentMethod: list("businessPaymentMethod").value as BusinessProfile["paymentMethod"],
      fiscalSequence: list("businessInvoiceSequence").value === "N" ? "N" : "P",
      inVatSystem: vatStatus === "" ? undefined : vatStatus === "inside",
      accountingModel: list("businessAccountingModel").value,
      defaultVatRate: Number(list("businessDefaultVatRate").value),
      ...pendingLogo,
    };
    settings.renderQuality = list("renderQuality").value as ProgramSettings["renderQuality"];
    settings.currency = list("programCurrency").value;
    settings.autosave = input("programAutosave").checked;
    storeProgramSettings();
    actions.applyRenderQuality(settings.renderQuality);
    modal.close();
  }

  async function chooseLogo() {
    const [file] = input("businessLogo").files ?? [];
    if (!file) return;
    try {
      const image = await createImageBitmap(file);
      const scale = Math.min(1, logoSize.width / image.width, logoSize.height / image.height);
      const canvas = el("canvas", {
        width: Math.max(1, Math.round(image.width * scale)),
        height: Math.max(1, Math.round(image.height * scale)),
      });
      canvas.getContext("2d")!.drawImage(image, 0, 0, canvas.width, canvas.height);
      image.close();
      pendingLogo = {
        logo: canvas.toDataURL("image/png"),
        logoAspect: canvas.width / canvas.height,
      };
      showLogo(pendingLogo.logo);
    } catch (error) {
      console.error(error);
      alert("Logo nije učitan. Odaberi PNG, JPG ili WEBP sliku.");
    } finally {
      input("businessLogo").value = "";
    }
  }

  function removeLogo() {
    pendingLogo = { logo: "", logoAspect: null };
    showLogo("");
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
        el(
          "button",
          {
            type: "button",
            className: "close",
            title: `Ukloni „${entry.name}”`,
            onclick: () => {
              entries.splice(place, 1);
              saveContactLists();
              renderContacts();
            },
          },
          "×",
        ),
      ),
    );
    box.replaceChildren(...(rows.length > 0 ? rows : ["Nema spremljenih zapisa."]));
  }

  function addFromFields(name: keyof ContactLists, nameField: string, urlField: string) {
    const fields = [input(nameField), input(urlField)];
    if (!addContact(name, fields[0].value, fields[1].value)) return;
    for (const field of fields) field.value = "";
    renderContacts();
  }

  return {
    open,
    /** Shows what the host's copy of the settings brought. */
    showLogo: () => showLogo(),
    renderContacts,
    operations: {
      closeSettings: modal.close,
      confirmCompanySettings: confirm,
      businessLogo: chooseLogo,
      removeBusinessLogo: removeLogo,
      addCustomer: () => addFromFields("customers", "customerName", "customerUrl"),
      addSupplier: () => addFromFields("suppliers", "supplierName", "supplierUrl"),
    },
  };
}
