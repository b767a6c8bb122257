/*
 * Exercises the handlers from end to end, with stored settings and keys over a fake shell and a
 * service that plays the intermediary. Each test opens its own host, can queue mishaps for single
 * routes of the service, and compares the outcome with what the service received or the program
 * stored. The production tests guard the numbering: an invoice keeps its number through failures,
 * repeats and corrections, and isn't sent again unless the user agrees. DEMO invoices are tested
 * apart, as they go to the test environment and stay out of the invoice list.
 */
import { existsSync, readFileSync } from "node:fs";
import { join } from "node:path";
import { describe, expect, onTestFinished, test, vi } from "vitest";
import type { EInvoiceDetails } from "../../../page/sales/salesRecords";
import { sampleDetails, sampleEInvoice, vatBusiness } from "../../../tests/einvoice/sampleEInvoice";
import {
  apiKey,
  fiscalized,
  type Mishap,
  type Route,
  startIntermediary,
} from "../../../tests/einvoice/startIntermediary";
import { runKilledHost } from "../../../tests/fiscal/runKilledHost";
import { oibs, sampleLine } from "../../../tests/samples/sampleDocuments";
import type { Host } from "../../channel";
import { loadInvoices } from "../../channels/documents";
import type { SourceInvoice } from "../../fiscal/invoiceAmounts";
import { createFakeShell } from "../../platform/fakeShell";
import { writeProgramSettings } from "../../programSettings";
import { readUbl } from "../readUbl";
import {
  handleIssueEposlovanje,
  handleIssueEposlovanjeDemo,
  handleSaveEposlovanjeKey,
} from "./handlers";
import { providerKeyFile, readProviderKey } from "./providerKey";

// repeatWhilePending waits 1.5 seconds between attempts; this makes the pause end at once.
vi.mock("node:timers/promises", () => ({ setTimeout: async () => {} }));

/**
 * Gives a fresh program with a stored business and key. The business must be written first,
 * because the key is saved under its OIB.
 */
async function openHost() {
  const service = await startIntermediary();
  const shell = createFakeShell();
  onTestFinished(shell.close);
  const host: Host = {
    shell,
    mainWindow: null,
    pageUrl: "",
    // Read at every call, so a test can change service.configuration after the host is open.
    configuration: () => service.configuration,
    workspaceActive: false,
  };
  writeProgramSettings(shell.folders, { business: vatBusiness });
  await handleSaveEposlovanjeKey(` ${apiKey} `, host);
  return {
    service,
    shell,
    host,
    // The default builds a new draft for each call, so issue() twice means two invoices; to repeat
    // one, pass the same draft or use repeat.
    issue: (draft = sampleEInvoice(), details = sampleDetails) =>
      handleIssueEposlovanje(draft, details, host),
    // No details are passed: a pending invoice must be finished from what was stored with it.
    repeat: (pending: SourceInvoice) => handleIssueEposlovanje(pending, undefined, host),
    /** The invoices as the page gets them. */
    list: async () => (await loadInvoices.handle([], host)) as SourceInvoice[],
  };
}

/**
 * Without fake timers this replaces just Date, so real timeouts keep running. The clock is
 * restored after the test, even a failed one.
 */
function setClock(time: string): void {
  vi.setSystemTime(time);
  onTestFinished(() => void vi.useRealTimers());
}

test("the key is stored encrypted, and nothing is asked without one", async () => {
  const { host, shell, service, issue } = await openHost();
  expect(readFileSync(providerKeyFile(oibs.issuer, shell), "utf8")).not.toContain(apiKey);
  await expect(handleSaveEposlovanjeKey("k".repeat(4097), host)).rejects.toThrow("nije moguće");
  expect(await readProviderKey(oibs.issuer, shell)).toBe(apiKey);
  shell.secrets.decrypt = () =>
    Promise.reject(new Error("Spremljenu tajnu nije moguće pročitati."));
  await expect(issue()).rejects.toThrow("API ključ ePoslovanja nije moguće pročitati");
  shell.secrets.isAvailable = async () => false;
  await expect(issue()).rejects.toThrow("Spremi produkcijski API ključ");
  expect(service.origins.size).toBe(0);
});

describe("production", () => {
  test("an invoice ends issued with its copies, which next year's first invoice leaves alone", async () => {
    const { service, issue, list } = await openHost();
    setClock("2026-03-05T10:00:00Z");
    const first = await issue(
      sampleEInvoice({ fiscalDraftId: "a", customerOib: ` ${oibs.buyer} ` }),
    );
    expect(first).toEqual({ issued: true, document: (await list())[0] });
    expect(first.document).toMatchObject({
      id: "a",
      number: "1/POS1/1",
      status: "issued",
      totalCents: 154_321,
      eInvoice: { provider: "eposlovanje", id: 1, reference: "ref-1" },
    });
    // Nothing reached the test origin, although addresses are formed on it: the transport moved
    // them all.
    expect([...service.origins]).toEqual(["https://eracun.eposlovanje.hr"]);

    // Numbering restarts with the year, so both invoices are 1/POS1/1. Their copies must still be
    // separate files, or the second would overwrite the first.
    setClock("2027-01-04T10:00:00Z");
    const second = await issue();
    expect(second.document.number).toBe("1/POS1/1");
    const copies = [first, second].map(({ document }) =>
      readFileSync(document.eInvoice!.xml, "utf8"),
    );
    expect(copies).toEqual(service.documents);
    expect(await list()).toHaveLength(2);
  });

  interface Refused {
    draft?: SourceInvoice;
    details?: EInvoiceDetails;
    company?: object;
    validate?: Mishap;
  }

  // The expected text need only occur in the message. The errors of the first row are joined by a
  // line break, and their capitalised name is accepted too.
  test.each<[Refused, string]>([
    [{ validate: { body: { Errors: ["BR-61", "HR-BR-9"] } } }, "BR-61\nHR-BR-9"],
    [{ validate: { body: {} } }, "Neočekivan odgovor"],
    [
      { details: { ...sampleDetails, dueDate: "2026-01-15" } },
      "ne može biti prije datuma izdavanja",
    ],
    [{ draft: { iban: "" } }, "upiši IBAN"],
    [{ draft: { customerOib: "98765432100" } }, "Upiši ispravan OIB izdavatelja i primatelja."],
    [{ draft: { customerOib: oibs.other } }, "Nacrt ne pripada"], // the test recipient
    [{ draft: { customerOib: oibs.issuer } }, "Nacrt ne pripada"],
    [{ draft: { status: "e-invoice-pending" } }, "Nacrt ne pripada"], // the portal's
    [{ draft: { paymentStatus: "paid" } }, "već plaćenog računa"],
    [{ company: { apiKey: { readOnly: true } } }, "nema pravo slanja"],
    [{ company: { vatId: oibs.other } }, "nema pravo slanja"],
    [{ company: { isVatRegistered: false } }, "PDV status"],
    [{ company: { fiscalizationAuthorization: {} } }, "uključi automatsku"],
  ])("%j takes no number", async ({ draft, details, company, validate = null }, message) => {
    const { service, issue, list } = await openHost();
    // The merge is shallow: { apiKey: { readOnly: true } } replaces the whole apiKey group, and
    // undefined changes nothing.
    Object.assign(service.company, company);
    service.next.validate = [validate];
    await expect(issue(sampleEInvoice(draft), details)).rejects.toThrow(message);
    // Neither stored nor sent: a refusal must come before a number is taken, or it would leave a
    // gap.
    expect([await list(), service.documents]).toEqual([[], []]);
  });

  test.each<[Partial<Record<Route, Mishap[]>>, string]>([
    [{ validate: [null, "dropBefore"] }, "ePoslovanje nije dostupno"],
    [{ send: ["dropAfter"], statuslookup: [500] }, "ePoslovanje HTTP 500."],
    [{ send: ["refuseAfter"], get: [{ body: {} }] }, "nije vratio obje kopije"],
    [{ status: [503] }, "ePoslovanje HTTP 503: Zahtjev je odbijen."],
    [{ status: [{ body: { documentId: "2/POS1/1" } }] }, "ne pripada ovom računu"],
    [{ get: [{ body: {} }] }, "nije vratio obje kopije"],
    [{ visualization: [{ body: { pdf: "bmU=" } }] }, "nije PDF"],
  ])("after %j, a repeat on the next day finishes the same invoice", async (mishaps, message) => {
    const { service, issue, repeat, list } = await openHost();
    // In Croatia this is 23:59 on 5 March, and the later 23:30 UTC is 00:30 on 6 March. The
    // document must keep the first date and time, which shows that the repeat doesn't date it
    // anew.
    setClock("2026-03-05T22:59:00Z");
    service.next = structuredClone(mishaps);
    await expect(issue()).rejects.toThrow(message);
    const [pending] = await list();
    expect(pending).toMatchObject({ status: "e-invoice-pending", eInvoiceProvider: "eposlovanje" });

    setClock("2026-03-05T23:30:00Z");
    expect(await repeat(pending)).toEqual({ issued: true, document: (await list())[0] });
    // Exactly one entry: whether the mishap came before or after the send, the service holds the
    // invoice once.
    expect(service.documents).toEqual([
      expect.stringMatching(/>1\/POS1\/1<.*IssueDate>2026-03-05<.*IssueTime>23:59:00</s),
    ]);
  });

  test("an invoice that was edited after its send is not reported as issued", async () => {
    const { service, issue } = await openHost();
    const draft = sampleEInvoice();
    // The send succeeds and the status query fails, so the number is already bound to the data
    // that was sent.
    service.next.status = [503];
    await expect(issue(draft)).rejects.toThrow("HTTP 503");
    await expect(issue({ ...draft, lines: [sampleLine()] })).rejects.toThrow("s drugim podacima");
    expect(await issue(draft)).toMatchObject({ issued: true });
  });

  test("a copy whose VAT is a cent off leaves the invoice pending", async () => {
    const { service, issue, repeat } = await openHost();
    // readProgress lists 2 neither as delivered nor as failed, so the invoice stays pending until
    // the state becomes 4.
    service.state.status = 2;
    const { document } = await issue();
    service.state.status = 4;
    // Changes the service's copy from 308.64 to 308.65, so the XML read back differs from the
    // stored invoice by one cent.
    service.documents[0] = service.documents[0].replace("308.64", "308.65");
    await expect(repeat(document)).rejects.toThrow("Preuzeta kopija ne odgovara");
  });

  test("of two simultaneous requests for one invoice, only one sends", async () => {
    const { service, shell, issue, repeat } = await openHost();
    const draft = sampleEInvoice();
    // allSettled, because the request that comes second may be rejected; what counts is the number
    // of documents.
    await Promise.allSettled([issue(draft), issue(draft)]);
    expect(service.documents).toHaveLength(1);

    service.next.send = [503];
    const { document } = await issue();
    shell.answers.push(1, 1); // both windows asked whether to send it again
    await Promise.allSettled([repeat(document), repeat(document)]);
    // One from the first pair and one from this pair, although both requests were told to send.
    expect(service.documents).toHaveLength(2);
  });

  test("a send that never arrived is repeated only when the user says so", async () => {
    const { service, shell, issue, repeat } = await openHost();
    service.next.send = [503];
    const first = await issue();
    expect(first).toMatchObject({ reason: expect.stringMatching("Novi primjerak nije poslan.") });
    expect(shell.questions).toEqual([]);
    // Indexes of confirmSending's buttons: 0 wants to check first, 1 sends again.
    shell.answers.push(0, 1);
    expect(await repeat(first.document)).toEqual(first);
    expect(service.documents).toEqual([]);
    expect(await repeat(first.document)).toMatchObject({ issued: true });
    expect(service.documents).toHaveLength(1);
  });

  const refusal = { status: 400, body: { error: "Kupac nije registriran" } };

  // The number is the attempt that settles the refusal. In the last row 402 and 503 use up two
  // sends, so the third is the one refused.
  test.each<[Partial<Record<Route, Mishap[]>>, attempts: number]>([
    [{ send: [refusal] }, 1],
    [{ send: [refusal], statuslookup: [500] }, 2],
    [{ send: [402, 503, refusal] }, 3],
  ])(
    "an invoice that is refused with %j can be corrected after attempt %i, under its number",
    async (mishaps, attempts) => {
      const { service, shell, issue, repeat, list } = await openHost();
      const draft = sampleEInvoice({ fiscalDraftId: "a" });
      service.next = structuredClone(mishaps);
      let answer = await issue(draft).catch(() => null);
      for (let attempt = 2; attempt <= attempts; attempt++) {
        const [pending] = await list();
        // Before the refusal is certain, the invoice must not be open to correction.
        expect(answer?.document.isUnsent).toBeUndefined();
        shell.answers.push(1);
        answer = await repeat(pending);
      }
      const reason = "ePoslovanje HTTP 400: Kupac nije registriran.";
      expect(answer).toMatchObject({ reason, document: { isUnsent: true } });
      // Another invoice takes 2/POS1/1 first, so the corrected one proves that it kept its own
      // number.
      await issue();
      // The new customer is taken over, but the device stays "1", as the last part of 1/POS1/1
      // already names it.
      const corrected = await issue({ ...draft, customerName: "Hrast d.o.o.", device: "2" });
      const document = { number: "1/POS1/1", customerName: "Hrast d.o.o.", device: "1" };
      expect(corrected).toMatchObject({ issued: true, document });
      expect((await list()).map(({ number, status }) => [number, status])).toEqual([
        ["1/POS1/1", "issued"],
        ["2/POS1/1", "issued"],
      ]);
    },
  );

  // Both mishaps leave it open whether the first send arrived. The later refusal concerns the
  // second send alone, so the invoice must stay closed to changes.
  test.each<Mishap>(["dropBefore", 504])(
    "a refusal after a send with %j leaves the invoice as it was sent",
    async (mishap) => {
      const { service, shell, issue, repeat } = await openHost();
      service.next.send = [mishap, refusal];
      const draft = sampleEInvoice();
      const { document } = await issue(draft);
      shell.answers.push(1);
      expect(await repeat(document)).toMatchObject({
        reason: expect.stringMatching(
          /^ePoslovanje HTTP 400: Kupac nije registriran\. .* nije poslan\.$/,
        ),
        document: { status: "e-invoice-pending" },
      });
      await expect(issue({ ...draft, lines: [sampleLine()] })).rejects.toThrow("s drugim podacima");
    },
  );

  test("a host that is killed at random moments loses no number and sends nothing twice", async () => {
    const { service, shell, list } = await openHost();
    const script = new URL("../../../tests/einvoice/issuingHost.ts", import.meta.url);
    const job = { folders: shell.folders, service: service.host, key: apiKey };
    await runKilledHost(script, job, { kills: 10 });

    const sent = service.documents.map((xml) => readUbl(Buffer.from(xml)).number);
    // The expected list is 1, 2, 3 and so on in order of arrival, so a gap, a repeat or a swapped
    // pair fails.
    expect(sent).toEqual(sent.map((_number, place) => `${place + 1}/POS1/1`));
    expect((await list()).map(({ status }) => status)).toEqual(sent.map(() => "issued"));
  }, 300_000);
});

describe("DEMO", () => {
  // The fixed fiscalDraftId makes repeated calls mean the same invoice; oibs.other is the
  // configured test recipient.
  const issueDemo = (host: Host, change: SourceInvoice = {}) => {
    const draft = sampleEInvoice({ fiscalDraftId: "a", customerOib: oibs.other, ...change });
    return handleIssueEposlovanjeDemo(draft, apiKey, "2030-01-31", host);
  };

  test("an invoice is sent once, to the test environment, however often it is asked for", async () => {
    const { service, host, list } = await openHost();
    const refusal = { ...fiscalized, success: false, errorCode: "S8" };
    service.state.eReportingRequests = [];
    expect(await issueDemo(host)).toEqual({ id: 1, pending: true });
    service.state.eReportingRequests = [refusal];
    expect(await issueDemo(host)).toEqual({ id: 1, error: "S8" });
    service.state.eReportingRequests = [fiscalized];
    const result = await issueDemo(host);

    // As a float, this number would lose its last digit.
    expect(result).toMatchObject({ confirmed: true, number: "55599742780492083/TEST/1" });
    expect("directory" in result && existsSync(join(result.directory, "račun.pdf"))).toBe(true);
    expect(service.documents).toHaveLength(1);
    expect([...service.origins]).toEqual(["https://test.eposlovanje.hr"]);
    expect(await list()).toEqual([]);
  });

  test("a send with an unknown outcome is not repeated", async () => {
    const { service, host } = await openHost();
    // The service takes the document but the answer is lost. The second call must stop at the
    // recorded attempt, as nothing shows that a new send would be the first.
    service.next.send = ["dropAfter"];
    await expect(issueDemo(host)).rejects.toThrow("ePoslovanje nije dostupno");
    await expect(issueDemo(host)).rejects.toThrow("je već pokušano");
    expect(service.documents).toHaveLength(1);
  });

  test("only a new invoice for the configured test recipient is accepted", async () => {
    const { service, host } = await openHost();
    await expect(issueDemo(host, { customerOib: oibs.buyer })).rejects.toThrow("novi nacrt");
    await expect(issueDemo(host, { status: "pending" })).rejects.toThrow("novi nacrt");
    service.configuration.testBuyerOib = "";
    await expect(issueDemo(host)).rejects.toThrow("testBuyerOib");
    expect(service.origins.size).toBe(0);
  });
});
