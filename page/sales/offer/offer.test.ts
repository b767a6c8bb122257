/*
 * Follows an offer from its number and validated lines to its total, its payment barcode and its
 * copy on an invoice, and checks how a project file becomes a line. The cases share sample
 * documents and override only the members that matter to them. Refusals are recognised by a part
 * of their Croatian message.
 */
import { expect, test } from "vitest";
import {
  oibs,
  sampleBusiness,
  sampleLine,
  sampleOffer,
} from "../../../tests/samples/sampleDocuments";
import { sampleRoom, unitAt } from "../../../tests/samples/sampleKitchen";
import { computeProjectSignature } from "../../shell/project/computeProjectSignature";
import { buildProjectSummary } from "../../shell/project/projectSummary";
import { offerItemHtml } from "../documentTexts";
import { serviceLine } from "../serviceLine";
import { buildHub3Payment, pdf417ByteCodewords } from "./hub3Payment";
import { nextOfferNumber } from "./nextOfferNumber";
import { addOfferToInvoiceLines, offerToInvoiceLines, validateOfferLines } from "./offerLines";
import { offerTotal } from "./offerTotal";
import { importAdvice, projectForOffer } from "./projectForOffer";

// In the second case "7a" isn't a plain count and 0307 is another day, so only 4 matters. In the
// third, counts are compared as numbers; as text, "9" would beat "10".
test.each([
  [[], "P-2025-0703/0"],
  [["P-2025-0703/4", "P-2025-0703/7a", "P-2025-0307/9"], "P-2025-0703/5"],
  [["P-2025-0703/10", "P-2025-0703/9"], "P-2025-0703/11"],
])("after %j comes the offer %s", (numbers, next) => {
  const offers = numbers.map((number) => ({ number }));
  expect(nextOfferNumber("2025-03-07", offers)).toBe(next);
});

/**
 * The price has a decimal comma, as a user may type it.
 */
const delivery = { ...serviceLine("delivery", "d"), unitPrice: "23,45" };

test("validated lines have two decimals and are summed in cents", () => {
  // 1250.00 and 23.45 make 127,345 cents. The delivery has no project, so only the kitchen is
  // listed.
  expect(validateOfferLines([sampleLine({ unitPrice: "1250" }), delivery])).toMatchObject({
    lines: [{ kind: "project", unitPrice: "1250.00", quantity: 1 }, { unitPrice: "23.45" }],
    projectIds: ["kitchen"],
    totalCents: 127_345,
    total: 1273.45,
  });
  expect(() => validateOfferLines([])).toThrow("barem jednu stavku");
  expect(() => validateOfferLines([delivery], "123")).toThrow("ispravan OIB kupca");
  expect(() => validateOfferLines([delivery, delivery])).toThrow("Ista stavka");
  expect(() => validateOfferLines([sampleLine({ name: " " })])).toThrow("Upiši naziv");
});

test("in the VAT system an offer asks for what its invoice will", () => {
  const lines = [sampleLine(), delivery];
  expect(offerTotal(lines, sampleBusiness)).toEqual({
    payableCents: 12_345,
    line: { total: "UKUPNO: 123,45\u00a0€" },
  });
  // 25 % of 123.45 is 30.8625, rounded to 30.86, so the buyer pays 154.31.
  expect(offerTotal(lines, { inVatSystem: true })).toEqual({
    payableCents: 15_431,
    line: {
      breakdown: "Osnovica: 123,45\u00a0€ · PDV 25 %: 30,86\u00a0€ · ",
      total: "Ukupno: 154,31\u00a0€",
    },
  });
});

// Names are compared without regard to case and spacing. Equal OIBs outweigh different names, and
// different OIBs outweigh equal names.
test.each([
  ["the same name", { customerName: " ANA  horvat" }, null],
  ["the same OIB", { customerName: "Horvat d.o.o.", customerOib: oibs.buyer }, null],
  ["a namesake with another OIB", { customerOib: oibs.other }, "istog kupca"],
  ["another name", { customerName: "Ivo Ivić" }, "istog kupca"],
  ["the same project", { lines: [sampleLine()] }, "već je dodana"],
])("a second offer with %s", (_case, change, refusal) => {
  const first = offerToInvoiceLines(sampleOffer({ customerOib: oibs.buyer }));
  const second = sampleOffer({ id: "second", lines: [delivery], ...change });
  // A delivery that was added by hand has no buyer to compare.
  const add = () => addOfferToInvoiceLines([delivery, ...first], second, [], { oib: "" });
  // Both deliveries have the line id "d", but only one comes from an offer, so they don't count as
  // a repeat.
  if (refusal) expect(add).toThrow(refusal);
  else expect(add().at(-1)).toMatchObject({ lineId: "d", offerId: "second" });
});

test("an older offer becomes one line, named after its project", () => {
  // Such an offer has no line price, so the price stays empty for the user to fill in.
  const offer = { id: "a", number: "P-1", projectId: "7" };
  expect(offerToInvoiceLines(offer, [{ id: "7", name: "Ormar" }])).toMatchObject([
    { projectId: "7", name: "Ormar", unitPrice: "", offerNumber: "P-1" },
  ]);
});

test("a description from a file stays text", () => {
  expect(offerItemHtml("<img src=x>\nOkovi: A & B\nbez oznake")).toBe(
    "<b>&lt;img src=x&gt;</b>\n<small><b>Okovi:</b> A &amp; B</small>\n<small>bez oznake</small>",
  );
});

const order = { business: sampleBusiness, customerName: "Đuro", number: "P-2025-0703/0" };

test("the payment order has its fourteen fields, cleaned and cut", () => {
  const business = {
    name: 'Brezović & sin "Stolarija", obrt za namještaj',
    iban: "hr12 1001 0051 8630 0016 0",
  };
  // Each run of spaces and forbidden characters becomes one space. The name is trimmed before it
  // is cut to 25 characters, which is why the recipient ends with a space here.
  expect(buildHub3Payment({ ...order, business, totalCents: 123_456 }).payload).toBe(
    "HRVHUB30\nEUR\n000000000123456\nĐuro\n\n\nBrezović sin Stolarija , \n\n\n" +
      "HR1210010051863000160\nHR99\n\n\nPonuda P-2025-0703/0\n",
  );
});

// 1e15 cents would need sixteen digits where the field has fifteen. The second IBAN has the
// Croatian form but wrong check digits, and the name "&" is empty after cleaning.
test.each([
  [{ totalCents: 0 }, "pozitivan iznos"],
  [{ totalCents: 1e15 }, "pozitivan iznos"],
  [{ business: { name: "A", iban: "DE89370400440532013000" } }, "hrvatski IBAN"],
  [{ business: { name: "A", iban: "HR1310010051863000160" } }, "Provjeri IBAN"],
  [{ business: { name: "&", iban: sampleBusiness.iban } }, "naziv obrta"],
])("no payment order for %j", (change, refusal) => {
  expect(() => buildHub3Payment({ ...order, totalCents: 1, ...change })).toThrow(refusal);
});

test("six bytes become five codewords, and the rest one each", () => {
  // The six letters fill one group, marked by 924. The "č" adds two UTF-8 bytes, 196 and 141,
  // which stay outside a group, so the mark becomes 901.
  expect(pdf417ByteCodewords("alcool")).toBe("^924^163^238^432^766^244");
  expect(pdf417ByteCodewords("alcoolč")).toBe("^901^163^238^432^766^244^196^141");
});

test("a project file gives its line; the open project is measured and priced from the program", () => {
  const project = { ...sampleRoom([unitAt("A", 300)]), id: "kitchen" };
  const file = { format: "veltrano-project", project };
  const program = {
    openProject: project,
    currentOfferPresentation: () =>
      buildProjectSummary(project, () => ({ width: 600, height: 870, depth: 560 })),
    currentProjectPrice: () => "1033.73",
    costSnapshots: { kitchen: { signature: computeProjectSignature(project), totalCents: 48_600 } },
  };
  // The file's project equals the open one, so the program's 1033.73 is used and not the 486.00 of
  // the snapshot.
  const open = projectForOffer(file, program);
  expect(open).toMatchObject({ id: "kitchen", unitPrice: "1033.73", dimensionsAvailable: true });
  expect(open.description).toMatch(/^Kuhinja\nŠ\/V\/D: 600 \/ 870 \//);

  // An empty price asks the user for one, while null falls back to the snapshot and asks for a
  // check.
  const adviceFor = (price: string | null) =>
    importAdvice(projectForOffer(file, { ...program, currentProjectPrice: () => price }));
  expect([adviceFor("1033.73"), adviceFor(""), adviceFor(null)]).toEqual([
    "",
    expect.stringMatching("Upiši dogovorenu cijenu"),
    "Cijena je iz ranijeg troškovnika. Provjeri je.",
  ]);

  // With another project open, the price comes from the snapshot of 48,600 cents. The file holds
  // no saved measures, so the advice mentions them too.
  const elsewhere = { ...program, openProject: sampleRoom([]) };
  expect(projectForOffer(file, elsewhere)).toMatchObject({ unitPrice: "486.00", isEarlier: true });
  expect(importAdvice(projectForOffer(file, elsewhere))).toMatch("nema spremljene vanjske mjere");
  const unpriced = projectForOffer(file, { ...elsewhere, costSnapshots: {} });
  expect(importAdvice(unpriced)).toMatch("Upiši dogovorenu cijenu");
  expect(() => projectForOffer({ project }, program)).toThrow("Neispravan projekt.");
});
