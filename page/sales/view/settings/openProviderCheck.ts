import type { OmbrelDesktop } from "../../../../desktop/bridge";
import { el } from "../../../shell/view/dom";
import { openSmallDialog } from "../../../shell/view/smallDialog";
import { button, input, labelled, select } from "../formControls";
import { createStatusLine } from "./createStatusLine";

const title = "Provjeri testni pristup";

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
  const status = createStatusLine("providerCheckStatus");
  const submit = button("submitProviderCheck", "Provjeri", {
    type: "submit",
    className: "primary",
  });
  const isMer = () => provider.value === "mer";

  function showRows() {
    for (const row of eposlovanjeRows) row.hidden = isMer();
    for (const row of merRows) row.hidden = !isMer();
    status.show("");
  }

  async function check(event: Event) {
    event.preventDefault();
    const credentials = isMer()
      ? { username: username.value, key: password.value, softwareId: softwareId.value }
      : { key: apiKey.value };
    submit.disabled = provider.disabled = true;
    status.show("Provjera…");
    try {
      await checkProvider(provider.value, credentials);
      status.show("Testni pristup je potvrđen.");
    } catch (error) {
      status.showFailure(error);
    }
    submit.disabled = provider.disabled = false;
  }

  const form = el(
    "form",
    { className: "question-form", onsubmit: check },
    labelled("Posrednik", provider),
    ...eposlovanjeRows,
    ...merRows,
    status.element,
    el(
      "footer",
      {},
      button("closeProviderCheck", "Zatvori", { onclick: () => modal.close() }),
      submit,
    ),
  );
  provider.onchange = showRows;
  showRows();
  const modal = openSmallDialog({ ariaLabel: title }, [el("h2", {}, title), form]);
  apiKey.focus();
}
