/*
 * Supplies the offer editor with everything it needs from outside: stored offers, contacts, the
 * business profile, the host's file dialog and the reading of projects. The editor itself gets
 * plain callbacks and knows none of these stores. Opening first prepares the stored offers, and
 * the editor appears only if that succeeds.
 */
import { newId } from "../../../shell/newId";
import { rememberCustomer } from "../../../shell/settingsRecords";
import { desktop } from "../../../shell/view/desktop";
import { currentProjectPrice, readOfferCostSnapshots } from "../../../shell/view/offerCosts";
import { readProjectOrElementText } from "../../../shell/view/protectedFiles";
import { contactLists, programSettings, saveContactLists } from "../../../shell/view/settingsStore";
import { workspace } from "../../../shell/view/workspaceState";
import { type OfferedProject, projectForOffer } from "../../offer/projectForOffer";
import type { OfferFields } from "../../salesRecords";
import { offerToSave } from "../../storedDocuments";
import { offerStore } from "../documentStore";
import { prepareDocuments } from "../prepareDocuments";
import type { SalesServices } from "../startSales";
import { createOfferEditor } from "./createOfferEditor";

/** Connects the offer editor to the stores and the host. */
export function createOfferDialog({ currentOfferPresentation, renderCostReport }: SalesServices): {
  open(): Promise<void>;
} {
  async function readProjectFile(text: string): Promise<OfferedProject> {
    return projectForOffer(await readProjectOrElementText(text), {
      openProject: workspace.currentProject,
      currentOfferPresentation,
      // Passed as a function, so that the price is worked out only if `projectForOffer` calls it.
      currentProjectPrice: () => currentProjectPrice(renderCostReport),
      costSnapshots: readOfferCostSnapshots(),
    });
  }

  const editor = createOfferEditor({
    getOffers: offerStore.list,
    // Read on each call, so that the editor sees customers and settings changed since the dialog
    // was created.
    getCustomers: () => contactLists().customers,
    getBusiness: () => programSettings().business,
    pickProjectFile: desktop.openProjectFile,
    readProjectFile,
    saveOffer,
    // Inside this method the name still means the imported function, because a method's name is no
    // variable in its own body. The list has to be updated before the lists are saved.
    rememberCustomer(buyer) {
      rememberCustomer(contactLists().customers, buyer);
      saveContactLists();
    },
  });

  return {
    async open() {
      if (await prepareDocuments(["offers"])) editor.open();
    },
  };
}

async function saveOffer(fields: OfferFields, editingId?: string): Promise<string> {
  // Made on every call, also for an offer that is already stored; `offerToSave` receives them
  // along with `editingId`.
  const firstSave = { id: newId(), createdAt: new Date().toISOString() };
  const offer = offerToSave(fields, offerStore.list(), firstSave, editingId);
  await offerStore.save(offer);
  // Reached only after the store has finished, so a failed save gives the editor no id.
  return offer.id;
}
