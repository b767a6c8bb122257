import { createServer, type IncomingMessage } from "node:http";
import { text } from "node:stream/consumers";
import { onTestFinished, vi } from "vitest";
import { defaultSettings } from "../../desktop/einvoice/eInvoiceSettings";
import { readUbl } from "../../desktop/einvoice/readUbl";
import { listen } from "../fiscal/listen";
import { oibs } from "../samples/sampleDocuments";

export const apiKey = "tajni-kljuc";

export type Route =
  "info" | "validate" | "send" | "status" | "statuslookup" | "get" | "visualization";

/**
 * An HTTP status, a connection that breaks before or after the request took effect, a refusal of what took
 * effect, or another body. Null lets the request pass.
 */
export type Mishap =
  number | "dropBefore" | "dropAfter" | "refuseAfter" | { status?: number; body: unknown } | null;

export const fiscalized = {
  type: 1,
  success: true,
  referenceId: "ref-1",
  completedOn: "2026-03-05",
};

/**
 * ePoslovanje's API, for the length of one test. The program's addresses stay HTTPS; `fetch` is
 * replaced by one that reaches this plain server instead.
 */
export async function startIntermediary() {
  const service = {
    company: {
      vatId: `HR${oibs.issuer}`,
      companyName: "Stolarija Brezović",
      address: "Ozaljska 48",
      city: "Zagreb",
      zip: "10000",
      documents: { canSend: true },
      isVatRegistered: true,
      fiscalization: { automaticFiscalizeOutgoingInvoices: true },
      fiscalizationAuthorization: { state: 1 },
    } as Record<string, unknown>,
    /** Laid over the status of every document. */
    state: { status: 4, eReportingRequests: [fiscalized] } as Record<string, unknown>,
    /** The failures planned for the next requests of a route. */
    next: {} as Partial<Record<Route, Mishap[]>>,
    /** The accepted documents; an id is the place from 1. */
    documents: [] as string[],
    /** The origins that the program addressed. */
    origins: new Set<string>(),
  };

  function statusOf(place: number) {
    const { number, supplierOib, buyerOib } = readUbl(Buffer.from(service.documents[place]));
    const parties = { supplierPartyVATId: `HR${supplierOib}`, customerPartyVATId: buyerOib };
    return { id: place + 1, documentId: number, ...parties, ...service.state };
  }

  /** Undefined: not found. */
  function answer(route: Route, place: number, query: URLSearchParams, document: string): unknown {
    switch (route) {
      case "info":
        return service.company;
      case "validate":
        return { errors: [] };
      case "send":
        return { id: service.documents.push(document) };
      case "status":
        return statusOf(place);
      case "statuslookup": {
        const found = service.documents.findIndex((xml) => {
          const { number, supplierOib, buyerOib, issueDate } = readUbl(Buffer.from(xml));
          const wanted = [number, supplierOib, buyerOib, issueDate.slice(0, 4)];
          return wanted.join() === [...query.values()].join();
        });
        return found < 0 ? undefined : statusOf(found);
      }
      case "get":
        return { Document: service.documents[place] };
      case "visualization":
        return { pdf: Buffer.from("%PDF-1.7 kopija").toString("base64") };
    }
  }

  async function reply(request: IncomingMessage): Promise<[status: number, body: unknown] | null> {
    const { pathname, searchParams } = new URL(request.url!, "http://127.0.0.1");
    const [route, id] = pathname.split("/").slice(4) as [Route, string];
    const { document } = JSON.parse((await text(request)) || "{}");
    if (request.headers.authorization !== apiKey) return [400, { error: "Nepoznat ključ." }];
    const mishap = service.next[route]?.shift();
    if (mishap === "dropBefore") return null;
    if (typeof mishap === "number") return [mishap, {}];
    if (typeof mishap === "object" && mishap) return [mishap.status ?? 200, mishap.body];
    const body = answer(route, Number(id) - 1, searchParams, document);
    if (mishap === "refuseAfter") return [400, {}];
    return mishap ? null : [body ? 200 : 404, body ?? {}];
  }

  const server = await listen(
    createServer(async (request, response) => {
      const answered = await reply(request).catch(() => null); // a killed client leaves half a body
      if (answered) response.writeHead(answered[0]).end(JSON.stringify(answered[1]));
      else response.destroy();
    }),
  );
  const realFetch = fetch;
  const replaced = vi.spyOn(globalThis, "fetch").mockImplementation((address, options) => {
    const { origin, pathname, search } = new URL(String(address));
    service.origins.add(origin);
    return realFetch(`http://${server.host}${pathname}${search}`, options);
  });
  onTestFinished(() => {
    replaced.mockRestore();
    server.close();
  });
  const configuration = { eInvoice: defaultSettings, testBuyerOib: oibs.other };
  return Object.assign(service, { host: server.host, configuration });
}
