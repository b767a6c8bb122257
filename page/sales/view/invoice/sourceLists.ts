import type { ContactEntry } from "../../../shell/settingsRecords";
import { dotted } from "../../documentTexts";
import { type OpenInvoice, offerBuyer } from "../../invoice/openInvoice";
import type { NamedProject } from "../../offer/offerLines";
import type { OfferRecord } from "../../salesRecords";
import { type Choice, setChoices } from "../formControls";

/** Fills the lists from which an invoice takes its lines and its buyer. */

export function listOffers(list: HTMLSelectElement, offers: readonly OfferRecord[]): void {
  const choices = offers.map(
    ({ id, number, customerName, name }): Choice => [id, dotted([number, customerName || name])],
  );
  setChoices(list, orNone(choices.reverse(), "ponuda"));
}

export function listProjects(
  list: HTMLSelectElement,
  projects: readonly NamedProject[],
  selectedId: string | undefined,
): void {
  const choices = projects.map(({ id, name }): Choice => [id, name]);
  setChoices(list, orNone(choices.reverse(), "projekata"), selectedId);
}

/** A customer's value is its index. An invoice with an offer's lines lists only that offer's buyer. */
export function listCustomers(
  list: HTMLSelectElement,
  customers: readonly ContactEntry[],
  invoice: OpenInvoice,
): void {
  const buyer = offerBuyer(invoice.lines);
  if (buyer?.name) {
    setChoices(list, [["__offer_customer", buyer.name]]);
    return;
  }
  // A corrected tax number is stored as a second customer of that name.
  const names = customers.map(({ name, oib }, index): Choice => [`${index}`, dotted([name, oib])]);
  setChoices(
    list,
    orNone(names.length > 0 ? [["", "Odaberi"], ...names] : [], "kupaca"),
    list.value,
  );
}

const orNone = (choices: readonly Choice[], noun: string): readonly Choice[] =>
  choices.length > 0 ? choices : [["", `Nema spremljenih ${noun}`]];
