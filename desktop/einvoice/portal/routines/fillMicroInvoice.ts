/*
 * Types one prepared invoice into the portal's form and stops once the portal offers to save it.
 * The nested steps run strictly in order, because each works on the page that the previous click
 * has opened: recipient, document, lines with the paid amount, then payment. They share the
 * invoice and the page tools through the closure and keep no state of their own; what the form
 * holds is read from the page again when it is needed. A step that can't go on throws a message
 * for the user and leaves the form as it stands.
 */
import type { EInvoiceDraftLine } from "../../../../page/sales/invoiceRules/prepareMicroInvoice";
import type { PortalInvoice } from "../prepareTransfer";
import type { PageTools } from "./createPageTools";

/**
 * The literal types leave one possible outcome, so a caller can't take a filled form for a saved
 * or sent one.
 */
interface FilledForm {
  prepared: true;
  lines: number;
  number: string;
  saved: false;
  sent: false;
}

/**
 * Fills the four pages of a new e-invoice as a user would, and neither saves nor sends it. Its helpers
 * are nested because the function is sent to the portal's page as text.
 */
export async function fillMicroInvoice(
  invoice: PortalInvoice,
  tools: PageTools,
): Promise<FilledForm> {
  const { buttons, wait, set, shown, enabled, isVisible, isEnabled, textOf, findButton } = tools;
  const options = "[role=option], [role=treeitem]";
  const field = (id: string) => document.getElementById(id) as HTMLInputElement | null;
  // Some ids belong to elements that show their choice as text and have no value. A missing
  // element gives "".
  const contentOf = (id: string) => tools.normalized(field(id)?.value || textOf(field(id)));
  // "2026-03-05" becomes "05.03.2026.", with the closing dot.
  const dateText = (day: string) => `${day.split("-").reverse().join(".")}.`;
  // 125000 cents become "1250,00", without a thousands separator.
  const amountText = (cents: number) => (cents / 100).toFixed(2).replace(".", ",");

  if (!tools.isOnPortal()) throw new Error("Otvori službeni MIKROeRAČUN nakon prijave.");
  await openForm();
  await fetchRecipient();
  await click("Sljedeća");
  await fillDocument();
  await click("Sljedeća");
  // One at a time: addLine returns only when its dialog is gone, and the next line needs a new
  // one.
  for (const line of invoice.lines) await addLine(line);
  if (invoice.paymentDate) await enterPaidAmount();
  await click("Sljedeća");
  await fillPayment();
  // Only looks for the button. Its appearance shows that the last page is ready to be saved.
  await wait(
    () => findButton("Spremi dokument"),
    "Portal još ne nudi spremanje popunjenog dokumenta.",
  );
  const { lines, number } = invoice;
  return { prepared: true, lines: lines.length, number, saved: false, sent: false };

  // The first page: issuer and recipient.

  async function openForm() {
    const issuerId = "accountingSupplierParty.party.taxSchemeCompanyID";
    // A form that is already open is used as it is, which is why fetchRecipient checks for an
    // earlier recipient.
    if (!field(issuerId)) await click("Kreiraj novi eRačun");
    await wait(() => field(issuerId), "Novi račun nije otvoren.");
    if (contentOf(issuerId) !== invoice.issuerOib) {
      throw new Error(
        "Prijavljeni izdavatelj nema OIB iz odabranog VT računa. Promijeni obveznika u ePoreznoj.",
      );
    }
    if (!contentOf("accountingSupplierParty.party.taxSchemeID").startsWith("FRE")) {
      throw new Error("Ovaj prijenos podržava račune izdavatelja izvan sustava PDV-a.");
    }
  }

  async function fetchRecipient() {
    const { customerOib } = invoice;
    const name = () => contentOf("accountingCustomerParty.party.registrationName");
    // The OIB alone is not enough, since the name has to have arrived too.
    const isFound = () =>
      contentOf("accountingCustomerParty.party.taxSchemeCompanyID") === customerOib &&
      name() !== "";
    const wasChanged = () =>
      tools.pageText().includes("Podaci sudionika promijenjeni su tijekom dohvata");
    const notFound = "Porezna nije dohvatila primatelja prema OIB-u.";
    if (name()) {
      throw new Error(
        "Obrazac već ima primatelja. Odustani od postojećeg unosa pa pokreni novi prijenos.",
      );
    }
    if (contentOf("partyLookupOib") !== customerOib) set(field("partyLookupOib"), customerOib);
    await click("Dohvati");
    // The portal's notice ends this wait early, so that the lookup can be repeated at once. The
    // second wait ignores the notice, which may still be on the page.
    await wait(() => isFound() || wasChanged(), notFound);
    if (isFound()) return;
    await click("Dohvati");
    await wait(isFound, `${notFound} Ponovljeni dohvat također nije vratio podatke.`);
  }

  // The second page: the document.

  async function fillDocument() {
    await choose("procesDokumenta", invoice.processCode);
    // The type may be shown by name without its code, so these two names count as well, but only
    // as the whole text.
    await choose("tipDokumenta", invoice.documentCode, ["Komercijalni račun", "Račun"]);
    set(await wait(() => field("id"), "Nedostaje broj dokumenta."), invoice.number);
    set(field("issueDate"), dateText(invoice.issueDate));
    if (!invoice.serviceDate) return;
    const delivery = await labelled(
      /^Datum isporuke( \*)?$/,
      "Polje Datum isporuke nije dostupno.",
    );
    set(delivery, dateText(invoice.serviceDate));
  }

  // The third page: lines and totals.

  async function addLine({ name, unitPriceCents, kpd }: EInvoiceDraftLine) {
    const dialog = await openLineDialog();
    // Only the first line of a name is typed: "Design\nPhase 2" is entered as "Design".
    set(field("name"), name.split(/[\r\n]/)[0].trim());
    set(field("quantity"), "1");
    set(field("grossPrice"), amountText(unitPriceCents));
    // The category is checked, not chosen, and a different one stops the line before it is saved.
    if (contentOf("taxCategory") !== "Oslobođeno poreza") {
      throw new Error("Provjeri poreznu kategoriju stavke.");
    }
    await chooseKpd(kpd, dialog);
    field("name")?.click(); // closes the KPD list
    await click("Spremi", dialog);
    // A dialog removed from the page counts as not visible too, so this works whether the portal
    // hides it or drops it.
    await wait(() => !isVisible(dialog), "Dijalog stavke nije zatvoren.");
  }

  async function openLineDialog() {
    const isLinesHeader = (header: Element) =>
      textOf(header.querySelector(".title-text")) === "Specifikacije stavki";
    const isAddControl = (element: Element) =>
      [textOf(element).replace(/^\+\s*/, ""), element.ariaLabel].includes("Nova stavka");

    const header = await wait(
      () => shown(".card-header-container").find(isLinesHeader),
      "Nije pronađen izbornik stavki.",
    );
    // The command is either a button in the header itself or an entry in the header's menu. The
    // entry is searched for in the whole document, as a menu can be rendered outside its header.
    let add = enabled(buttons, header).find(isAddControl);
    if (!add) {
      const [menu] = enabled(".action-list-popup-btn", header);
      if (!menu) throw new Error("Nije pronađen dostupan gumb Nova stavka.");
      menu.click();
      add = await wait(
        () => enabled("a, [role=menuitem]").find(isAddControl),
        "Nije pronađena naredba Nova stavka.",
      );
    }
    add.click();
    return wait(
      () => shown("[role=dialog]").find((dialog) => textOf(dialog).startsWith("Nova stavka")),
      "Dijalog stavke nije otvoren.",
    );
  }

  function kpdSearch() {
    return shown<HTMLInputElement>("input").find(({ placeholder, ariaLabel }) =>
      [placeholder, ariaLabel].includes("Pretraži KPD oznake"),
    );
  }

  async function chooseKpd(code: string, dialog: HTMLElement) {
    await openDropdown("kpdClassificationCode");
    set(await wait(kpdSearch, "Nije pronađeno pretraživanje KPD oznaka."), code);
    // The space keeps a shorter code from matching a longer one: "62.01" must not pick "62.01.11
    // …".
    const hasCodeAndName = (element: Element) => textOf(element).startsWith(`${code} `);
    // Proper options come first. Otherwise the innermost element that starts with the code is
    // taken, because its containers start with the same text and a click on them could miss the
    // entry.
    const findResult = () =>
      shown(options).find((option) => textOf(option) === code || hasCodeAndName(option)) ??
      shown(`${buttons}, a, [tabindex], li, div, span`, dialog).find(
        (element) => hasCodeAndName(element) && ![...element.children].some(hasCodeAndName),
      );
    (await wait(findResult, `KPD ${code} nije pronađen.`)).click();
  }

  async function enterPaidAmount() {
    const paid = () => field("legalMonetaryTotal.prepaidAmount");
    const loaded = await wait(paid, "Portal nije učitao polje Plaćen iznos.");
    if (!isVisible(loaded)) openTotals(loaded);
    // Looks the field up again on each poll, because opening the section may replace the element
    // found before.
    const writable = () => {
      const input = paid();
      return input && isEnabled(input) && !input.readOnly && input;
    };
    const input = await wait(writable, "Portal nije otvorio polje Plaćen iznos.");
    // The full total is right here, since paymentDate is present only when the invoice is paid in
    // full.
    set(input, amountText(invoice.totalCents));
    await wait(
      () => centsOf(paid()?.value) === invoice.totalCents,
      "Portal nije zadržao uneseni plaćeni iznos.",
    );
  }

  function openTotals(paidField: HTMLElement) {
    const card = paidField.closest(".totals-card.card-closed");
    const header = card && shown(".card-header-container", card)[0];
    if (!header || !textOf(header).includes("Ukupni iznosi")) {
      throw new Error("Odjeljak Ukupni iznosi nije dostupan.");
    }
    // The toggle is an icon button, so its text is empty. Without one, the header itself is
    // clicked.
    (findButton("", header) ?? header).click();
  }

  /** The portal shows an amount back as "1.250,00". */
  function centsOf(text = "") {
    const digits = text.replace(/\s/g, "");
    const decimal = digits.includes(",") ? digits.replaceAll(".", "").replace(",", ".") : digits;
    // Rounding is needed because 19.99 * 100 gives 1998.9999999999998. An empty field counts as 0.
    return Math.round(Number(decimal) * 100);
  }

  // The fourth page: payment.

  async function fillPayment() {
    // A missing method means a transfer to the account, the one case in which an IBAN is chosen
    // below.
    const { paymentMethod = "T", cardSuffix, paymentDate, iban } = invoice;
    const means = { T: "Transakcijski račun", G: "Gotovina", K: "Kartično plaćanje" };
    await choose("paymentMeans.paymentMeansCode", means[paymentMethod]);
    if (cardSuffix) {
      const missing = "Portal nije otvorio polje za zadnje znamenke kartice.";
      set(await labelled(/^Primarni broj računa kartice/, missing), cardSuffix);
    }
    if (paymentDate) {
      const note = await labelled(/^Opis plaćanja( \*)?$/, "Polje Opis plaćanja nije dostupno.");
      set(note, `Plaćeno u cijelosti ${dateText(paymentDate)}`);
    }
    if (paymentMethod === "T" && iban) await chooseIban(iban);
  }

  async function chooseIban(iban: string) {
    // Only the portal's text is normalized, so the invoice's IBAN must already be in capitals and
    // without spaces.
    const isIban = (text: string) => text.replace(/\s/g, "").toUpperCase() === iban;
    const showsIban = (element: Element) => isIban(textOf(element));
    const suggestion = () =>
      enabled(`${options}, ${buttons}, li, div, span`).find(
        (element) =>
          showsIban(element) &&
          (element.matches(`${options}, ${buttons}`) || ![...element.children].some(showsIban)),
      );
    // Skips buttons that would clear the field, and a list that is already open, which a click
    // would close.
    const opensList = (element: HTMLElement) =>
      isEnabled(element) &&
      element.ariaExpanded !== "true" &&
      textOf(element) === "" &&
      !/očisti|ukloni|clear|remove/i.test(element.ariaLabel ?? "");

    const input = await wait(
      () => enabled<HTMLInputElement>('input[placeholder="Odaberite ili unesite IBAN"]')[0],
      "Polje IBAN-a nije dostupno.",
    );
    if (isIban(input.value)) return;
    input.focus();
    await tools.pause(100);
    // Focus alone may bring up the suggestions. If not, the IBAN is typed without leaving the
    // field, since a blur could close the list before anything is picked.
    if (!suggestion() && !input.readOnly) set(input, iban, { blur: false });
    await tools.pause(100);
    if (!suggestion())
      around(input, "button, [role=button][aria-haspopup]").find(opensList)?.click();
    // Typing is not enough: the exact IBAN has to be offered and clicked, or the transfer stops
    // here.
    (await wait(suggestion, "Portal nije ponudio točan IBAN iz nacrta za odabir.")).click();
  }

  // The form's controls.

  async function click(name: string, scope?: ParentNode) {
    const missing = `Nije pronađena dostupna naredba „${name}”.`;
    (await wait(() => findButton(name, scope), missing)).click();
  }

  function labelled(label: RegExp, missing: string) {
    const hasLabel = (input: HTMLInputElement) =>
      tools.labelsOf(input).some((text) => label.test(text));
    return wait(() => enabled<HTMLInputElement>("input, textarea").find(hasLabel), missing);
  }

  /** The visible elements within the field's four nearest ancestors, the nearest first. */
  function around(input: HTMLElement, selector: string) {
    const found: HTMLElement[] = [];
    let scope = input.parentElement;
    for (let level = 0; scope && level < 4; level++, scope = scope.parentElement) {
      // Wider ancestors contain the narrower ones, so an element can appear more than once.
      // Callers take the first match, which is the nearest.
      found.push(...shown(selector, scope));
    }
    return found.filter((element) => element !== input);
  }

  async function openDropdown(id: string) {
    const input = await wait(() => field(id), `Nedostaje polje ${id}.`);
    input.click();
    await tools.pause(100); // a second click on a list that is just opening would close it
    // The KPD list may show its search box before any option, so the box also counts as open.
    if (shown(options).length > 0 || kpdSearch()) return;
    const [opener] = around(input, "[aria-haspopup]");
    if (!opener) throw new Error(`Nije moguće otvoriti izbor ${id}.`);
    opener.click();
  }

  /** "P1" matches "P1 – Isporuke…" but not "P11 – …". */
  async function choose(id: string, prefix: string, labels: readonly string[] = []) {
    const matches = (text: string) =>
      labels.includes(text) ||
      (text.startsWith(prefix) && /^($|[ \-–—:])/.test(text.slice(prefix.length)));
    const isReady = () => {
      const input = field(id);
      return input !== null && isEnabled(input);
    };
    await wait(isReady, `Polje ${id} nije spremno za odabir.`);
    // A value that is already right, such as a preset one, is left alone and no list is opened.
    if (matches(contentOf(id))) return;
    await openDropdown(id);
    const findOption = () => enabled(options).find((option) => matches(textOf(option)));
    (await wait(findOption, `Nije pronađen izbor ${prefix}.`)).click();
  }
}
