/*
 * Fills the business section of the settings dialog from a stored profile and turns the fields
 * back into a profile. The text inputs are fetched from the page with control(), while the
 * selects, register rows, key field and KPD status are built here and appended to the section.
 * show() must run before read(), because it loads the selections, rows and logo state that read()
 * collects. The typed key of the intermediary travels apart from the profile and is saved after
 * it. The buttons made here have no handlers of their own: the operations map carries their work
 * under the same names as their ids.
 */
import { errorText } from "../../../shell/errorText";
import type { BusinessProfile, PaymentMethod } from "../../../shell/settingsRecords";
import { desktop } from "../../../shell/view/desktop";
import { button, control, el, labelled } from "../../../shell/view/dom";
import { showMessage } from "../../../shell/view/messageDialog";
import type { Operations } from "../../../shell/view/operations";
import { settingsWritten } from "../../../shell/view/settingsStore";
import { businessFiscalRegisters } from "../../invoiceRules/fiscalRegisters";
import { vatRates } from "../../invoiceRules/invoiceMoney";
import { businessFormLabels, paymentMethodLabels } from "../../invoiceRules/salesLabels";
import { validOib } from "../../invoiceRules/validOib";
import { select, selectValue } from "../formControls";
import { importKpdClassification, kpdClassification } from "../kpdClassification";
import { createIntermediarySettings } from "./createIntermediarySettings";
import { createLogoField } from "./createLogoField";
import { createRegisterList } from "./createRegisterList";

interface BusinessSettings {
  show(business: BusinessProfile): void;
  /** The members that the form sets. Throws for an invalid OIB or register. */
  read(): BusinessProfile;
  /** Call it once the profile is stored: a typed key belongs to its OIB. */
  saveSecrets(): Promise<void>;
  /**
   * Does the same as the reset in show(): it empties the typed key and restores the hint, and
   * leaves the profile fields alone.
   */
  clearSecrets(): void;
  operations: Operations;
}

/**
 * Maps members of the profile to the ids of their inputs. show() and read() both loop over these
 * keys, so a text member added here is filled, trimmed and returned without further code, provided
 * the page has the input.
 */
const textFields = {
  name: "businessName",
  oib: "businessOib",
  address: "businessAddress",
  iban: "businessIban",
  email: "businessEmail",
  phone: "businessPhone",
} as const;

/**
 * The cast accepts the plain strings that Object.keys gives. The compiler therefore does not
 * notice a name outside textFields, which would ask for an undefined id.
 */
const textField = (member: string) =>
  control<HTMLInputElement>(textFields[member as keyof typeof textFields]);

/** The section "Podaci obrta" of the settings dialog. */
export function createBusinessSettings(section: HTMLElement): BusinessSettings {
  const logo = createLogoField();
  const registers = createRegisterList();
  const choices = buildChoices();
  // Gets the live select and input, not their values, so each reset or save sees what the form
  // holds at that moment.
  const intermediary = createIntermediarySettings(choices.provider, textField("oib"));
  const kpdStatus = el("p", { id: "kpdTableStatus", className: "settings-hint" });
  section.append(
    labelled("Oblik poslovanja", choices.accountingModel),
    labelled("PDV status", choices.vatStatus),
    labelled("Zadana stopa PDV-a", choices.vatRate),
    labelled("Zadani način plaćanja", choices.paymentMethod),
    labelled("Slijed brojeva računa", choices.sequence),
    labelled("Izdavanje eRačuna", choices.provider),
    intermediary.element,
    el("h3", { className: "minor" }, "Prodajna mjesta i blagajne"),
    registers.element,
    el(
      "div",
      { className: "full buttons" },
      button("Dodaj blagajnu", { id: "addBusinessRegister" }),
      button("Učitaj certifikat", { id: "loadFiscalCertificate" }),
    ),
    el("h3", { className: "minor" }, "KPD oznake za eRačune"),
    el(
      "div",
      { className: "full buttons" },
      button("Učitaj KPD tablicu", { id: "loadKpdTable" }),
      kpdStatus,
    ),
  );

  // The default rate can be edited only inside the VAT system. A disabled select keeps its value,
  // so read() still returns the rate that was shown.
  function syncDefaultVatRateField() {
    choices.vatRate.disabled = choices.vatStatus.value !== "inside";
  }

  // Asks for the classification at each call, so the count is right after an import too. The
  // Croatian format groups thousands with a dot: 12345 is shown as 12.345.
  async function showKpdStatus() {
    const { isLoaded, kpdNames } = await kpdClassification();
    const count = kpdNames.size.toLocaleString("hr");
    kpdStatus.textContent = [
      isLoaded ? `Učitanih šifri: ${count}.` : `Tablica nije učitana. Ugrađenih šifri: ${count}.`,
      "Tablicu KPD 2025 preuzmi iz aplikacije KLASUS Državnog zavoda za statistiku (web.dzs.hr).",
    ].join("\n");
  }

  return {
    show(business) {
      const { inVatSystem } = business;
      for (const member of Object.keys(textFields)) {
        textField(member).value = business[member as keyof typeof textFields] ?? "";
      }
      selectValue(choices.accountingModel, business.accountingModel);
      // The status has three states. Undefined selects the empty option, so that an undecided
      // business is not shown as being outside the system.
      selectValue(
        choices.vatStatus,
        inVatSystem ? "inside" : inVatSystem === false ? "outside" : "",
      );
      selectValue(choices.vatRate, String(business.defaultVatRate));
      selectValue(choices.paymentMethod, business.paymentMethod);
      selectValue(choices.sequence, business.fiscalSequence);
      selectValue(choices.provider, business.eInvoiceProvider);
      // Has to follow the choice of the status above. Setting a select from code fires no change
      // event, so the rate field would otherwise keep the state of the profile shown before.
      syncDefaultVatRateField();
      registers.show(businessFiscalRegisters(business));
      logo.show(business);
      // Comes after the provider has been selected, because reset() reads that select to decide
      // whether the key rows are visible.
      intermediary.reset();
      // Not awaited: the form can be used at once, and the count appears when the classification
      // is there.
      void showKpdStatus();
    },
    read() {
      const oib = textField("oib").value.trim();
      // A blank OIB passes, so the other data can be saved before it is known. A throw here or in
      // registers.read() changes nothing in the form, and the user can correct the entry.
      if (oib && !validOib(oib)) {
        throw new Error("Upiši ispravan OIB obrta ili ostavi polje prazno.");
      }
      const fiscalRegisters = registers.read();
      const texts = Object.keys(textFields).map((member) => [
        member,
        textField(member).value.trim(),
      ]);
      const vatStatus = choices.vatStatus.value;
      // The first register also supplies fiscalPremise and fiscalDevice, which become empty when
      // there are no rows. An undecided VAT status is returned as a member with the value
      // undefined, so spreading the result over an older profile clears the earlier choice. An
      // unchanged logo adds no members at all, so the same spread keeps the stored one.
      return {
        ...Object.fromEntries(texts),
        fiscalRegisters,
        fiscalPremise: fiscalRegisters[0]?.premise ?? "",
        fiscalDevice: fiscalRegisters[0]?.device ?? "",
        paymentMethod: choices.paymentMethod.value as PaymentMethod,
        fiscalSequence: choices.sequence.value,
        inVatSystem: vatStatus === "" ? undefined : vatStatus === "inside",
        accountingModel: choices.accountingModel.value,
        defaultVatRate: Number(choices.vatRate.value),
        eInvoiceProvider: choices.provider.value,
        ...logo.read(),
      };
    },
    // A failure ends in a message and not in a rejection, so a caller that awaits this goes on
    // even when the key was not saved.
    saveSecrets: () => intermediary.saveTypedKey().catch(showFailure),
    clearSecrets: intermediary.reset,
    operations: {
      businessLogo: logo.takeChosenFile,
      removeBusinessLogo: logo.remove,
      businessVatStatus: syncDefaultVatRateField,
      ...intermediary.operations,
      addBusinessRegister: registers.add,
      // Reads the OIB at the moment of the click and trims it as read() does, but does not check
      // it here.
      loadFiscalCertificate: () =>
        loadCertificate(textField("oib").value.trim()).catch(showFailure),
      // After an import the count is read again. A failed import shows a message and leaves the
      // status text as it was.
      loadKpdTable: () => importKpdClassification().then(showKpdStatus, showFailure),
    },
  };
}

/**
 * Each option is a pair of value and label, and the value is what read() returns. Rates pass
 * through text: 25 becomes the value "25" with the label "25 %", and read() turns it back with
 * Number(). The empty provider value is a real choice, unlike the empty values of business form
 * and VAT status, which mean that nothing is chosen.
 */
function buildChoices() {
  return {
    accountingModel: select("businessAccountingModel", [
      ["", "Odaberi"],
      ...Object.entries(businessFormLabels),
    ]),
    vatStatus: select("businessVatStatus", [
      ["", "Odaberi"],
      ["outside", "Izvan sustava PDV-a"],
      ["inside", "U sustavu PDV-a"],
    ]),
    vatRate: select(
      "businessDefaultVatRate",
      vatRates.map((rate) => [`${rate}`, `${rate} %`]),
    ),
    paymentMethod: select("businessPaymentMethod", Object.entries(paymentMethodLabels)),
    sequence: select("businessInvoiceSequence", [
      ["P", "Po poslovnom prostoru"],
      ["N", "Po naplatnom uređaju"],
    ]),
    provider: select("businessEInvoiceProvider", [
      ["", "MIKROeRAČUN"],
      ["eposlovanje", "ePoslovanje"],
    ]),
  };
}

/** For the OIB in the form, saved or not. */
async function loadCertificate(oib: string) {
  // The host offers this method only in some environments, so its presence is tested before
  // anything else is done.
  if (!desktop.loadFiscalCertificate) {
    throw new Error("Učitavanje certifikata dostupno je u Windows aplikaciji VT.");
  }
  // Awaited before the host call, so that the host does not start while a settings write is still
  // under way.
  await settingsWritten();
  // A falsy result without an error ends silently; success is reported only for a certificate that
  // was stored.
  const stored = await desktop.loadFiscalCertificate(oib);
  if (stored) showMessage("Produkcijski certifikat je provjeren i spremljen.");
}

/**
 * May stand below its users, since they read it only when called, after the module has been
 * evaluated.
 */
const showFailure = (error: unknown) => showMessage(errorText(error));
