import type {
  DemoEInvoiceResult,
  EInvoiceIssueResult,
  PortalTransferResult,
} from "../../page/sales/salesRecords";
import { channel } from "../channel";

/**
 * The channels of invoicing. They are known and guarded from the start; until their work is built,
 * they say so. Whoever builds one moves it to a file of its own.
 */
function planned<Reply = unknown>(
  name: `veltrano:${string}`,
  refusal: string,
  subject: "Evidencija računa" | "Godišnje knjigovodstvo" | "Slanje e-računa",
) {
  return channel({
    name,
    refusal,
    read: (...args: unknown[]) => args,
    handle(): Reply {
      throw new Error(`${subject} nije dio ove verzije programa.`);
    },
  });
}

const provider = "Izdavanje preko posrednika nije dostupno.";
export const checkEracunProvider = planned(
  "veltrano:check-eracun-provider",
  "Provjera posrednika nije dostupna.",
  "Slanje e-računa",
);
export const issueEposlovanjeDemo = planned<DemoEInvoiceResult>(
  "veltrano:issue-eposlovanje-demo",
  "DEMO izdavanje nije dostupno.",
  "Slanje e-računa",
);
export const saveEposlovanjeKey = planned(
  "veltrano:save-eposlovanje-key",
  provider,
  "Slanje e-računa",
);
export const issueEposlovanje = planned<EInvoiceIssueResult>(
  "veltrano:issue-eposlovanje",
  provider,
  "Slanje e-računa",
);
export const openMicroInvoice = planned<PortalTransferResult>(
  "veltrano:open-micro-invoice",
  "Nedopušten izvor prijenosa.",
  "Slanje e-računa",
);
