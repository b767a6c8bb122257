/*
 * Starts a production and a demo environment, each with its own authority, business certificate,
 * P12 file and service, and one plain HTTP site that offers the authorities' certificates. It then
 * builds settings in which the endpoints, addresses and pins are those of the servers just
 * started. The caller must call `close` when done.
 */
import { mkdtempSync, rmSync, writeFileSync } from "node:fs";
import { createServer } from "node:http";
import { tmpdir } from "node:os";
import { join } from "node:path";
import {
  defaultFiscalSettings,
  type FiscalSettings,
  type TrustFile,
} from "../../desktop/fiscal/fiscalSettings";
import { listen } from "./listen";
import { issuerOib } from "./sampleInvoice";
import { startTaxService, type TaxService } from "./taxService";
import {
  makeAuthority,
  makeCertificate,
  makeP12,
  type TestAuthority,
  type TestCertificate,
} from "./testAuthority";

interface TaxEnvironment extends TestAuthority {
  service: TaxService;
  /** The certificate of the business with the OIB `issuerOib`. */
  business: TestCertificate;
  /** The same as a file, with the password `p12Password`. */
  p12File: string;
}

interface TaxAuthority {
  /** The settings that lead the program here: `openProgram({ configuration })`. */
  configuration: { fiscal: FiscalSettings };
  production: TaxEnvironment;
  demo: TaxEnvironment;
  close(): void;
}

/** All that fiscalisation reaches outside: both services, and the site with FINA's certificates. */
export async function startTaxAuthority(): Promise<TaxAuthority> {
  const folder = mkdtempSync(join(tmpdir(), "veltrano-tax-"));

  async function startEnvironment(name: string, signerName: string): Promise<TaxEnvironment> {
    const authority = makeAuthority(name);
    // The service looks for the request's OIB in the certificate's subject, so without this
    // organisation it would answer "s005".
    const business = makeCertificate("FISKAL 1", {
      issuer: authority.intermediate,
      organization: `HR${issuerOib}`,
    });
    const p12File = join(folder, `${name}.p12`);
    writeFileSync(p12File, makeP12(business));
    const service = await startTaxService(authority, signerName, business);
    return { ...authority, service, business, p12File };
  }
  // The two authorities share no keys, so a certificate from one environment gets "s002" in the
  // other.
  const production = await startEnvironment("Proba", "fiskalcis");
  const demo = await startEnvironment("Proba Demo", "fiskalcistest");

  // Filled by `publish` only after the site is listening, since the addresses need its port. The
  // handler looks paths up at the time of each request.
  const published = new Map<string | undefined, string>();
  const site = await listen(
    createServer(({ url }, response) => {
      // Making keys can block a test for longer than a kept connection lives.
      response.setHeader("Connection", "close").end(published.get(url));
    }),
  );
  // Keeps the file name of the default settings and replaces the address and the pin, so the
  // program downloads and expects the test's certificate.
  function publish({ file }: TrustFile, { cert, pin }: TestCertificate): TrustFile {
    published.set(`/${file}`, cert);
    return { file, address: `http://${site.host}/${file}`, pin };
  }

  const defaults = defaultFiscalSettings();
  // Relies on the order of the defaults: the root first, then the intermediate.
  const [demoRoot, demoIntermediate] = defaults.demo.signingAuthorities;
  // The production part is replaced whole, while the demo part keeps its other defaults.
  const fiscal: FiscalSettings = {
    ...defaults,
    production: {
      endpoint: production.service.endpoint,
      signerPins: [production.service.signer.pin],
      root: publish(defaults.production.root, production.root),
      intermediates: [publish(defaults.production.intermediates[0], production.intermediate)],
    },
    demo: {
      ...defaults.demo,
      endpoint: demo.service.endpoint,
      signingAuthorities: [
        publish(demoRoot, demo.root),
        publish(demoIntermediate, demo.intermediate),
      ],
    },
  };
  return {
    configuration: { fiscal },
    production,
    demo,
    // To be called once: removing the folder a second time would throw.
    close() {
      for (const server of [production.service, demo.service, site]) server.close();
      rmSync(folder, { recursive: true });
    },
  };
}
