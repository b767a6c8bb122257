/*
 * Opens a form that tries out credentials for one of two intermediaries through the function it is
 * given. The rows for both are built at once, and the chosen provider decides which are visible.
 * The inputs are read anew at each submit, and the outcome appears in the status line.
 */
import type { OmbrelDesktop } from "../../../../desktop/bridge";
import { el, labelled } from "../../../shell/view/dom";
import { createStatusLine } from "../createStatusLine";
import { input, select } from "../formControls";
import { openQuestionForm } from "../openQuestionForm";

/** Tests credentials against an intermediary's test service. They are not stored. */
export function openProviderCheck(
  checkProvider: OmbrelDesktop["checkEracunProvider"],
  testBuyerOib: string,
): void {
  const provider = select("checkedProvider", [
    ["eposlovanje", "ePoslovanje"],
    ["mer", "MER"],
  ]);
  const apiKey = input("checkedApiKey", { type: "password" });
  const username = input("checkedUsername");
  const password = input("checkedPassword", { type: "password" });
  const softwareId = input("checkedSoftwareId");
  const demoHint = testBuyerOib
    ? `DEMO eRačun izdaješ kupcu s OIB-om ${testBuyerOib}.`
    : "Za DEMO eRačun upiši OIB testnog primatelja ePoslovanja u datoteku veltrano.config.json („testBuyerOib”).";
  const eposlovanjeRows = [
    labelled("Testni API ključ", apiKey),
    el("p", { className: "settings-hint" }, demoHint),
  ];
  const merRows = [
    labelled("Testno korisničko ime", username),
    labelled("Lozinka", password),
    labelled("Software ID", softwareId),
  ];
  const status = createStatusLine({ id: "providerCheckStatus", className: "full settings-status" });
  const isMer = () => provider.value === "mer";

  function showRows() {
    for (const row of eposlovanjeRows) row.hidden = isMer();
    for (const row of merRows) row.hidden = !isMer();
    // Clears the former result, which belonged to the other provider.
    status.show("");
  }

  async function check() {
    // The password travels as the key for one provider, beside user name and software id; the
    // other needs its API key alone.
    const credentials = isMer()
      ? { username: username.value, key: password.value, softwareId: softwareId.value }
      : { key: apiKey.value };
    // Locked while the check runs, since a change would swap the rows and wipe the progress text.
    provider.disabled = true;
    status.showProgress("Provjera…");
    try {
      await checkProvider(provider.value, credentials);
      status.show("Testni pristup je potvrđen.");
    } catch (error) {
      // Caught here so that the provider is unlocked below after a failure too.
      status.showFailure(error);
    }
    provider.disabled = false;
  }

  provider.onchange = showRows;
  // Assigning the handler does not run it, so the first state is set by hand.
  showRows();
  openQuestionForm({
    title: "Provjeri testni pristup",
    content: [labelled("Posrednik", provider), ...eposlovanjeRows, ...merRows, status.element],
    submitText: "Provjeri",
    closeText: "Zatvori",
    onSubmit: check,
  });
  // Comes after the form is opened, because an element outside the document cannot take the focus.
  apiKey.focus();
}
