import priceBook from "../../../data/hardware/blumPriceBook.json";
import type { SupplierRow } from "../../materials/database/supplierRow";
import { articleKey } from "../../materials/database/supplierSeed";
import { shopLink } from "./shopLink";

/** A Blum article as Iverpan sells it. */
export interface BlumPriceRecord {
  sku: string;
  name: string;
  unit: string;
  /** Euro for a unit, VAT included. */
  mpc: number;
  /** Path of the article's page in the web shop; empty when unknown. */
  url: string;
  /** Blum's own codes, which the part lists use. */
  aliases: readonly string[];
}

export const blumPriceBook: { checkedAt: string; records: readonly BlumPriceRecord[] } = priceBook;

/** Codes are compared without points, spaces and case. */
export const blumCodeKey = articleKey("okovi::Blum");

const recordByKey = new Map(
  blumPriceBook.records.map((record) => [blumCodeKey(record.sku), record]),
);
for (const record of blumPriceBook.records) {
  for (const alias of record.aliases) recordByKey.set(blumCodeKey(alias), record);
}

export function findBlumRecord(code: string | undefined): BlumPriceRecord | undefined {
  return recordByKey.get(blumCodeKey(code));
}

export function blumSupplierRows(): SupplierRow[] {
  return blumPriceBook.records.map(({ sku, name, unit, mpc, url }) => {
    const link = shopLink("Iverpan", url);
    return {
      Šifra: sku,
      Naziv: name,
      Proizvođač: "Blum",
      Kategorija: categoryOf(name),
      Jedinica: unit,
      "Cijena EUR": String(mpc),
      Napomena: `MPC s PDV-om · ${blumPriceBook.checkedAt}${link && ` · ${link}`}`,
    };
  });
}

function categoryOf(name: string): string {
  if (/METABOX/i.test(name)) return "METABOX";
  if (/TANDEMBOX/i.test(name)) return "TANDEMBOX";
  return /AVENTOS|Spremnik energije|pokrov.*\bH[FKLS]/i.test(name) ? "AVENTOS" : "BLUM";
}
