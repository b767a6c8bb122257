import { basename } from "node:path";
import shipped from "../../veltrano.config.json";
import type { Host } from "../channel";
import { secureUrl } from "../platform/windowRules";
import { readList, readRecord, readText } from "../readRequest";

/** The services of the running program that fiscalisation needs. */
export type FiscalHost = Pick<Host, "shell" | "configuration">;

/** A public certificate of FINA, which can't be shipped with the program. */
export interface TrustFile {
  file: string;
  /** Where a missing file is fetched. Plain HTTP is enough, because the pin is checked. */
  address: string;
  /** The SHA-256 fingerprint, in lower-case hexadecimal digits. */
  pin: string;
}

/** The member "fiscal" of the configuration file. */
export interface FiscalSettings {
  namespace: string;
  soapAction: string;
  /** A connection that is silent for this long is given up. */
  idleSeconds: number;
  production: {
    endpoint: string;
    /** The tax authority changes its signing certificate every two years: add the new one here. */
    signerPins: string[];
    root: TrustFile;
    intermediates: TrustFile[];
  };
  demo: {
    endpoint: string;
    signingAuthorities: TrustFile[];
    /** Each is used only once its pin is set. */
    tlsAuthorities: TrustFile[];
  };
}

export const fiscalSettings = (host: FiscalHost): FiscalSettings =>
  readFiscalSettings(host.configuration());

/** The settings that the program was built with. */
export const defaultFiscalSettings = (): FiscalSettings => readFiscalSettings(shipped);

function readFiscalSettings(configuration: Record<string, unknown>): FiscalSettings {
  const fiscal = readRecord(configuration.fiscal);
  const production = readRecord(fiscal.production);
  const demo = readRecord(fiscal.demo);
  const idleSeconds = Number(fiscal.idleSeconds);
  if (!(idleSeconds > 0)) throw invalidSetting("idleSeconds");
  return {
    namespace: readAddress(fiscal.namespace, "namespace"),
    soapAction: readAddress(fiscal.soapAction, "soapAction"),
    idleSeconds,
    production: {
      endpoint: readAddress(production.endpoint, "production.endpoint", secureUrl),
      signerPins: readList(production.signerPins).map(readPin),
      root: readTrustFile(production.root),
      intermediates: readList(production.intermediates).map(readTrustFile),
    },
    demo: {
      endpoint: readAddress(demo.endpoint, "demo.endpoint", secureUrl),
      signingAuthorities: readList(demo.signingAuthorities).map(readTrustFile),
      tlsAuthorities: readList(demo.tlsAuthorities).map(readTrustFile),
    },
  };
}

const invalidSetting = (name: string) =>
  new Error(`Provjeri postavku fiskalizacije „${name}” u datoteci veltrano.config.json.`);

function readAddress(value: unknown, name: string, isValid = (text: string) => URL.canParse(text)) {
  if (typeof value !== "string" || !isValid(value)) throw invalidSetting(name);
  return value;
}

/** Also in the form that certificate viewers show: "5A:B4:…". */
const readPin = (value: unknown) => readText(value).replace(/[\s:]/g, "").toLowerCase();

function readTrustFile(value: unknown): TrustFile {
  const { file, address, pin } = readRecord(value);
  if (typeof file !== "string" || file === "") throw invalidSetting("file");
  return { file: basename(file), address: readText(address), pin: readPin(pin) };
}
