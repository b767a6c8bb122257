import { randomBytes } from "node:crypto";
import { readFileSync } from "node:fs";
import { basename } from "node:path";

const letter =
  "U prilogu su pripremljeni KPR i PO-SD iz Veltrana. Obrasci nisu predani Poreznoj upravi.";

/** A mail with these PDF files attached. "X-Unsent" makes a mail program open it as a draft. */
export function mimeMessage(email: string, files: readonly string[]): string {
  // Without white space the address can't add a header of its own.
  if (!/^[^\s<>@]+@[^\s<>@]+\.[^\s<>@]+$/.test(email)) {
    throw new Error("Upiši ispravnu e-mail adresu.");
  }
  const boundary = `VTAnnual${randomBytes(16).toString("hex")}`;
  const part = (headers: string[], body: Buffer) => [
    `--${boundary}`,
    ...headers,
    "Content-Transfer-Encoding: base64",
    "",
    ...(body.toString("base64").match(/.{1,76}/g) ?? []),
  ];
  const attachment = (file: string) =>
    part(
      [
        `Content-Type: application/pdf; name="${basename(file)}"`,
        `Content-Disposition: attachment; filename="${basename(file)}"`,
      ],
      readFileSync(file),
    );
  return [
    "X-Unsent: 1",
    `To: ${email}`,
    "Subject: VT - KPR i PO-SD",
    "MIME-Version: 1.0",
    `Content-Type: multipart/mixed; boundary="${boundary}"`,
    "",
    ...part(["Content-Type: text/plain; charset=utf-8"], Buffer.from(letter)),
    ...files.flatMap(attachment),
    `--${boundary}--`,
    "",
  ].join("\r\n");
}
