import { type ContactEntry, customerNamed } from "../../../shell/settingsRecords";
import { el } from "../../../shell/view/dom";
import { dotted } from "../../documentTexts";
import type { OfferRecord } from "../../salesRecords";
import { type Choice, setChoices } from "../formControls";
import type { BuyerStep } from "./buildOfferForm";

interface BuyerStepCallbacks {
  getOffers(): readonly OfferRecord[];
  getCustomers(): readonly ContactEntry[];
  startOffer(buyer: Partial<OfferRecord>): void;
  openOffer(stored: OfferRecord): void;
}

/**
 * The offer dialog's first step, where the user names a buyer or picks a stored offer. Returns the
 * function that empties the name and lists the current customers and offers.
 */
export function connectBuyerStep(step: BuyerStep, callbacks: BuyerStepCallbacks): () => void {
  step.start.onclick = startForBuyer;
  step.name.onkeydown = (event) => {
    if (event.key !== "Enter") return;
    event.stopPropagation(); // or the same press would save the empty offer
    startForBuyer();
  };
  step.saved.onchange = () => {
    const stored = callbacks.getOffers().find(({ id }) => id === step.saved.value);
    if (stored) callbacks.openOffer(stored);
  };

  function startForBuyer() {
    const name = step.name.value.trim();
    if (!name) return step.name.focus();
    const known = customerNamed(callbacks.getCustomers(), name);
    callbacks.startOffer({
      customerName: known?.name ?? name,
      customerOib: known?.oib,
      customerAddress: known?.address,
    });
  }

  return () => {
    step.name.value = "";
    const names = callbacks.getCustomers().map(({ name }) => el("option", { value: name }));
    step.suggestions.replaceChildren(...names);
    const saved = callbacks
      .getOffers()
      .map(({ id, number, customerName }): Choice => [id, dotted([number, customerName])]);
    setChoices(step.saved, [["", "Odaberi"], ...saved.reverse()]);
  };
}
