/*
 * Carries requests to ePoslovanje and checks the shape of what comes back. A call goes through
 * sandboxRequest or api to send, which adds the key and a time limit and hands the request to the
 * transport. The two differ in how they fail: api throws an HttpError that keeps the status, and
 * it refuses an answer without JSON. The functions that validate, submit and read back a document
 * build on sandboxRequest.
 */
import { isRecord } from "../../../page/shell/isRecord";
import { connectionError } from "../../connectionError";
import { readRecord, readText } from "../../readRequest";
import { isPdf } from "../eInvoiceFiles";
import { defaultSettings } from "../eInvoiceSettings";

/**
 * The REST API of ePoslovanje. Every request is formed against the test base, and a transport moves it
 * to the configured environment. So a caller that forgets its transport can't issue a real invoice.
 */

export type Transport = (address: string, options: RequestInit) => Promise<Response>;

export class HttpError extends Error {
  /** The service's own words, or the empty text. */
  readonly reason: string;

  constructor(
    readonly status: number,
    answer: unknown,
  ) {
    const reason = readText(member(answer, "error")).trim();
    // A reason that ends its own sentence would give two stops, so the added one is dropped: "Ne."
    // becomes "ePoslovanje HTTP 400: Ne.", and without a reason the text is "ePoslovanje HTTP
    // 400."
    super(`ePoslovanje HTTP ${status}${reason && `: ${reason}`}.`.replace(/([.!?])\.$/, "$1"));
    this.reason = reason;
  }
}

/**
 * Wraps a transport so that the path and query stay and the origin becomes that of environment; a
 * path in environment is ignored.
 */
export function transportTo(environment: string, request: Transport): Transport {
  return async (address, options) => {
    const { origin, pathname, search } = new URL(address);
    // URL has already resolved any ".." here, so the prefix test sees the path that would be
    // requested.
    if (origin !== new URL(defaultSettings.testBase).origin || !pathname.startsWith("/api/v2/")) {
      throw new Error("Nedopuštena adresa ePoslovanja.");
    }
    return request(new URL(pathname + search, environment).href, options);
  };
}

export const productionTransport = (
  request: Transport,
  origin = defaultSettings.productionOrigin,
): Transport => transportTo(origin, request);

/** A redirect is refused: it could carry the credentials to another server. */
export function requestOptions(
  headers: Record<string, string>,
  payload: object | undefined,
  timeoutMs: number,
): RequestInit {
  // The clock starts here and not at the call, so options must be built fresh for each request.
  const options = { headers, redirect: "error", signal: AbortSignal.timeout(timeoutMs) } as const;
  if (!payload) return { ...options, method: "GET" };
  const jsonHeaders = { ...headers, "Content-Type": "application/json" };
  return { ...options, method: "POST", headers: jsonHeaders, body: JSON.stringify(payload) };
}

/** Undefined for a body that is not JSON. */
export const jsonOf = (response: Response): Promise<unknown> =>
  response.json().catch(() => undefined);

async function send(route: string, key: string, transport: Transport, payload?: object) {
  const options = requestOptions({ Authorization: key.trim() }, payload, 15_000);
  try {
    // The await keeps a rejected transport inside this try; a bare return would skip the catch.
    return await transport(defaultSettings.testBase + route, options);
  } catch (cause) {
    throw connectionError("ePoslovanje nije dostupno.", "pokušaj ponovno.", cause);
  }
}

export async function sandboxRequest(
  path: string,
  key: string,
  payload?: object,
  transport: Transport = fetch,
): Promise<unknown> {
  if (!key.trim()) throw new Error("Nedostaje testni API ključ.");
  const response = await send(path, key, transport, payload);
  // Read before the status is checked, because a refusal carries its reason in the body. With a
  // success status, a body that isn't JSON is returned as undefined.
  const answer = await jsonOf(response);
  if (response.ok) return answer;
  const text = readText(member(answer, "error")) || "Zahtjev je odbijen.";
  throw new Error(`ePoslovanje HTTP ${response.status}: ${text}`);
}

export async function api(
  route: string,
  key: string,
  transport: Transport,
  payload?: object,
): Promise<unknown> {
  const response = await send(route, key, transport, payload);
  const answer = await jsonOf(response);
  if (!response.ok) throw new HttpError(response.status, answer);
  if (answer === undefined) throw new Error("Neočekivan odgovor ePoslovanja.");
  return answer;
}

/** The API writes some names with a capital letter. */
function member(answer: unknown, name: string): unknown {
  const record = readRecord(answer);
  // A null under the lower-case name also falls through to the capital one: "errors" is tried
  // first, then "Errors".
  return record[name] ?? record[name[0].toUpperCase() + name.slice(1)];
}

/**
 * An id given as text, such as "12", is refused, as are zero, fractions and numbers too large to
 * be exact.
 */
const isDocumentId = (id: unknown): id is number => Number.isSafeInteger(id) && Number(id) > 0;

export function documentIdOf(answer: unknown): number | undefined {
  const id = member(answer, "id");
  return isDocumentId(id) ? id : undefined;
}

export const sendPayload = (document: string): object => ({
  document,
  softwareId: "Veltrano",
  sendAsEmail: false,
});

async function validateTestInvoice(
  document: string,
  key: string,
  transport?: Transport,
): Promise<unknown[]> {
  const answer = await sandboxRequest("document/validate", key, { document }, transport);
  const errors = member(answer, "errors");
  // Without this test, an answer with no error list would pass as a valid document.
  if (!Array.isArray(errors)) throw new Error("Neočekivan odgovor testnog validatora.");
  return errors;
}

/** Throws the validator's errors, one a line. */
export async function requireValid(
  document: string,
  key: string,
  transport: Transport,
): Promise<void> {
  const errors = await validateTestInvoice(document, key, transport);
  const textOf = (entry: unknown) => (isRecord(entry) ? Object.values(entry).join(" · ") : entry);
  if (errors.length > 0) throw new Error(errors.map(textOf).join("\n"));
}

export async function submitTestInvoice(
  document: string,
  key: string,
  transport?: Transport,
): Promise<number> {
  const answer = await sandboxRequest("document/send", key, sendPayload(document), transport);
  const id = documentIdOf(answer);
  if (id !== undefined) return id;
  // The document may have been accepted although no id came back, so the message asks for a look
  // before sending again.
  throw new Error("Posrednik nije vratio ID. Prije ponovnog slanja provjeri izlazne dokumente.");
}

async function readDocument(route: string, id: number, key: string, transport?: Transport) {
  if (!isDocumentId(id)) throw new Error("Neispravan ID testnog dokumenta.");
  return sandboxRequest(`document/${route}/${id}`, key, undefined, transport);
}

export const readTestInvoiceStatus = (
  id: number,
  key: string,
  transport?: Transport,
): Promise<unknown> => readDocument("status", id, key, transport);

export async function readTestInvoiceCopies(
  id: number,
  key: string,
  transport?: Transport,
): Promise<{ xml: string; pdf: Buffer }> {
  const [xmlAnswer, pdfAnswer] = await Promise.all([
    readDocument("get", id, key, transport),
    readDocument("visualization", id, key, transport),
  ]);
  const [xml, base64] = [member(xmlAnswer, "document"), member(pdfAnswer, "pdf")];
  if (typeof xml !== "string" || typeof base64 !== "string") {
    throw new Error("Posrednik nije vratio obje kopije testnog računa.");
  }
  const pdf = Buffer.from(base64, "base64");
  // Buffer.from skips characters that aren't base64 instead of throwing, so unusable text first
  // shows up here.
  if (!isPdf(pdf)) throw new Error("Vizualizacija testnog računa nije PDF.");
  return { xml, pdf };
}
