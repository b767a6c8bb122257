import shipped from "../../veltrano.config.json";
import { secureUrl } from "../platform/windowRules";
import { readRecord, readText } from "../readRequest";

/** The member "eInvoice" of the configuration file, and the test recipient. */
export interface EInvoiceSettings {
  /** ePoslovanje's test API; its path is "/api/v2/". */
  testBase: string;
  productionOrigin: string;
  merQueryAddress: string;
  /** The start page of ePorezna, where the user logs in. */
  taxPortal: string;
  /** The origin of MIKROeRAČUN. */
  microOrigin: string;
  /** Empty until the workshop has it from ePoslovanje. */
  testBuyerOib: string;
}

export function readEInvoiceSettings(configuration: Record<string, unknown>): EInvoiceSettings {
  function address(name: keyof EInvoiceSettings): URL {
    const value = readText(readRecord(configuration.eInvoice)[name]);
    if (secureUrl(value)) return new URL(value);
    throw new Error(`Provjeri postavku eRačuna „${name}” u datoteci veltrano.config.json.`);
  }
  return {
    testBase: address("testBase").href,
    productionOrigin: address("productionOrigin").origin,
    merQueryAddress: address("merQueryAddress").href,
    taxPortal: address("taxPortal").href,
    microOrigin: address("microOrigin").origin,
    testBuyerOib: readText(configuration.testBuyerOib).trim(),
  };
}

/** The settings that the program was built with. */
export const defaultSettings = readEInvoiceSettings(shipped);
