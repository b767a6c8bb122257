import { request as httpsRequest } from "node:https";
import type { TLSSocket } from "node:tls";
import type { FiscalReceipt } from "../../../page/sales/salesRecords";
import { atomic, writeDurably } from "../durableFiles";
import { receiptFile, responseFile } from "../ledger/ledgerFiles";

interface Service {
  endpoint: string;
  soapAction: string;
  /** PEM texts of all that the connection trusts. */
  authorities: readonly string[];
  idleSeconds: number;
  timeoutMessage: string;
}

const maxAnswerCharacters = 2_000_000;

/** Posts one request and stores its answer in the draft's folder, and the receipt when it is one. */
export async function exchange(
  request: string,
  folder: string,
  service: Service,
  verify: (body: string) => FiscalReceipt,
): Promise<FiscalReceipt> {
  const body = await post(request, service);
  writeDurably(responseFile(folder), body);
  const receipt = verify(body);
  atomic(receiptFile(folder), receipt);
  return receipt;
}

/** The HTTP status is ignored: refusals come with 200 too, and only the signature counts. */
function post(text: string, service: Service): Promise<string> {
  return new Promise((answered, failed) => {
    const request = httpsRequest(service.endpoint, {
      method: "POST",
      agent: false, // a pooled connection could have been verified against other authorities
      ca: [...service.authorities],
      rejectUnauthorized: true,
      minVersion: "TLSv1.2",
      timeout: service.idleSeconds * 1000,
      headers: {
        "Content-Type": "text/xml; charset=utf-8",
        SOAPAction: `"${service.soapAction}"`,
        "Content-Length": Buffer.byteLength(text),
      },
    });
    const abort = (message: string) => {
      failed(new Error(message));
      request.destroy();
    };
    request.on("timeout", () => abort(service.timeoutMessage));
    request.on("error", failed);
    request.on("response", (response) => {
      if (!(response.socket as TLSSocket).authorized) return abort("TLS provjera nije prošla.");
      let body = "";
      response.setEncoding("utf8"); // joins a letter that is split between two chunks
      response.on("data", (chunk: string) => {
        body += chunk;
        if (body.length > maxAnswerCharacters) abort("Prevelik odgovor.");
      });
      response.on("error", failed);
      response.on("end", () => answered(body));
    });
    request.end(text);
  });
}
