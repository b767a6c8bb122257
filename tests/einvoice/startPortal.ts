/*
 * Runs two HTTPS servers on this computer with one shared certificate: a tax portal with its login
 * and home pages, and an invoice application with JSON calls, file copies and a page. Both close
 * when the calling test finishes. The object given to the test is the one the request handlers
 * read, so a test can change the look, the planned failures or the state after sending between
 * requests, and read the documents and counters back. Its `configuration` holds the settings that
 * lead the program to both addresses.
 */
import { readFileSync } from "node:fs";
import type { IncomingMessage, ServerResponse } from "node:http";
import { createServer } from "node:https";
import { join } from "node:path";
import { text } from "node:stream/consumers";
import type { Page } from "puppeteer-core";
import { onTestFinished } from "vitest";
import { defaultSettings } from "../../desktop/einvoice/eInvoiceSettings";
import { listen } from "../fiscal/listen";
import { makeCertificate } from "../fiscal/testAuthority";
import { oibs } from "../samples/sampleDocuments";

/** A row of the outgoing list, with the form's fields by their ids. */
interface PortalDocument {
  id: string;
  issueDate: string;
  state: string;
  [field: string]: unknown;
}

export const confirmedState = "Isporučen · Fiskaliziran";

const certificate = makeCertificate("portal");
const application = readFileSync(join(import.meta.dirname, "portalApplication.html"), "utf8");

/** ePorezna and MIKROeRAČUN as real pages on two origins, for the length of one test. */
export async function startPortal() {
  const portal = {
    taxpayer: oibs.issuer,
    /** The second look has a menu for new lines, a plain KPD list and a collapsed IBAN list. */
    look: "plain" as "plain" | "menus",
    /** Each of these steps fails once. */
    failing: new Set<"form" | "fetch" | "save" | "send" | "xml" | "pdf">(),
    stateAfterSending: confirmedState,
    documents: [] as PortalDocument[],
    saves: 0,
    sends: 0,
  };

  function call(name: string, form: PortalDocument): unknown {
    // `delete` returns true only when the name was in the set, so a planned failure is used up by
    // the call that meets it. With "save" in `failing`, the first save answers false and stores
    // nothing, and the second one stores the form.
    if (portal.failing.delete(name as "save")) return false;
    if (name === "list") return portal.documents;
    if (name === "save") {
      portal.saves++;
      portal.documents.push({ ...form, state: "Nacrt" });
    } else if (name === "send") {
      portal.sends++;
      // Sending goes by position, not by id: it changes the document saved last, so a save must
      // come first.
      portal.documents.at(-1)!.state = portal.stateAfterSending;
    }
    return true;
  }

  async function serveApplication(request: IncomingMessage, response: ServerResponse) {
    // "/api/save" gives the kind "api" and the name "save". The root address has neither and falls
    // through to the application page.
    const [, kind, name] = request.url!.split("/");
    if (kind === "api") {
      response.end(JSON.stringify(call(name, JSON.parse(await text(request)))));
    } else if (kind === "copy") {
      const copy = name === "xml" ? '<ubl:Invoice xmlns:ubl="urn:ubl"/>' : "%PDF-1.7 kopija";
      response.setHeader("Content-Disposition", `attachment; filename=racun.${name.toUpperCase()}`);
      // The headers are already set here, so a planned failure still arrives as an attachment with
      // the usual file name, but with this sentence as its content.
      response.end(portal.failing.delete(name as "xml") ? "Sesija je istekla." : copy);
    } else if (kind === "agent") {
      page(response, '<meta http-equiv="refresh" content="0; /">');
    } else {
      page(
        response,
        `<body data-taxpayer=${portal.taxpayer} data-look=${portal.look}>${application}`,
      );
    }
  }
  // This server must be listening first, because the link on the portal's home page needs its
  // port.
  const micro = await listen(createServer(certificate, serveApplication));

  const home = `<a id="ctl00_ctl00_cp_cM_hlERacun" target="_blank"
    href="https://${micro.host}/agent/prijava"> MIKROeRAČUN </a>`;
  const login =
    '<form method="post" action="/Pocetna.aspx"><button id="login">Prijava</button></form>';
  const tax = await listen(
    createServer(certificate, ({ url }, response) =>
      page(response, url === "/Pocetna.aspx" ? home : login),
    ),
  );
  onTestFinished(micro.close);
  onTestFinished(tax.close);
  const addresses = { taxPortal: `https://${tax.host}/`, microOrigin: `https://${micro.host}` };
  const configuration = { eInvoice: { ...defaultSettings, ...addresses } };
  // Adds to `portal` itself. A copy would cut the test off from the handlers.
  return Object.assign(portal, { configuration });
}

function page(response: ServerResponse, markup: string): void {
  response.setHeader("Content-Type", "text/html; charset=utf-8");
  response.end(`<!doctype html>${markup}`);
}

/** The user's only part in a transfer. */
export async function logIn(window: Page): Promise<void> {
  await window.waitForSelector("#login");
  await window.click("#login");
}
