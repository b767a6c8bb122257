/*
 * Holds the Croatian texts for payment methods, business forms and e-invoice processes, and the
 * list of processes that an invoice may use. The process labels also define the type of a process
 * code, and the offered list is checked against it, so a code without a label can't be offered.
 */
import type { PaymentMethod } from "../../shell/settingsRecords";

/**
 * The check against Record makes the compiler demand a label for each payment method.
 */
export const paymentMethodLabels = {
  T: "Transakcijski račun",
  G: "Gotovina",
  K: "Kartica",
} as const satisfies Record<PaymentMethod, string>;

export const businessFormLabels = {
  pausal: "Paušalni obrt",
  dohodak: "Obrt – porez na dohodak",
  dobit: "Obrt – porez na dobit",
  doo: "d.o.o.",
  jdoo: "j.d.o.o.",
} as const;

/** The business processes of an e-invoice. */
export const processCodes = {
  P1: "Isporuke prema narudžbenicama, na temelju ugovora",
  P2: "Periodične isporuke na temelju ugovora",
  P3: "Isporuka prema samostalnoj narudžbenici",
  P4: "Plaćanje unaprijed",
  P5: "Plaćanje na licu mjesta",
  P6: "Plaćanje prije isporuke, na temelju narudžbenice",
  P7: "Reference na otpremnice",
  P8: "Reference na otpremnicu i primku",
  P9: "Odobrenje ili negativni račun",
  P10: "Korektivni račun",
  P11: "Djelomični i konačni račun",
  P12: "Samoizdavanje računa",
  P99: "Proces definiran od strane primatelja",
} as const;

export type ProcessCode = keyof typeof processCodes;

/** The others need an advance invoice, a credit note or a correction, which the program doesn't write. */
export const offeredProcessCodes = [
  "P1",
  "P2",
  "P3",
  "P5",
  "P6",
  "P7",
  "P8",
  "P11",
  "P99",
] as const satisfies ProcessCode[];
