/*
 * Turns the two annual forms from HTML into PDF files in a chosen or a fixed folder and, in mail
 * mode, wraps them in a message file that the computer's mail program opens. The files are written
 * one after the other, and their order is also the order of the attachments.
 */
import { join } from "node:path";
import { errorText } from "../../page/shell/errorText";
import { storageRoot } from "../documentFolders";
import { writeWhole } from "../files";
import { replaceWithBackup } from "../fiscal/durableFiles";
import type { Shell } from "../platform/shell";
import { mimeMessage } from "./mimeMessage";

export interface AnnualFormsRequest {
  year: number;
  oib: string;
  /** Each form as a whole HTML document. */
  html: { kpr: string; posd: string };
  mode: "download" | "email";
  email?: string;
}

/**
 * Blocks scripts and everything loaded from elsewhere while a form is printed; inline styles and
 * fonts or images embedded as `data:` still work.
 */
const contentPolicy = `<meta http-equiv="Content-Security-Policy" content="default-src 'none'; font-src data:; img-src data:; style-src 'unsafe-inline'">`;

/** Prints KPR and PO-SD into a folder. The mail comes last, so that its failure leaves both PDFs. */
export async function exportAnnualForms(
  shell: Shell,
  { year, oib, html, mode, email = "" }: AnnualFormsRequest,
): Promise<{ files: string[]; emailPrepared: boolean } | { canceled: true }> {
  const folder =
    mode === "download"
      ? await shell.askFolder({ title: "Spremi KPR i PO-SD", startAt: shell.folders.documents })
      : join(storageRoot(shell.folders), "Računovodstvo", oib, String(year));
  // Only the dialog can give null here; the fixed folder of the mail mode is a plain path.
  if (folder === null) return { canceled: true };

  const files: string[] = [];
  for (const [name, form] of Object.entries({ KPR: html.kpr, "PO-SD": html.posd })) {
    const file = join(folder, `${name}-${year}.pdf`);
    replaceWithBackup(
      file,
      await shell.printToPdf(form.replace("<head>", `<head>${contentPolicy}`)),
    );
    files.push(file);
  }

  if (mode === "email") {
    const message = join(folder, `KPR-PO-SD-${year}.eml`);
    writeWhole(message, mimeMessage(email, files));
    // By now the PDFs and the message are on disk, so the error says that the forms are saved and
    // adds the cause.
    await shell.openExternally(message).catch((cause) => {
      const failure = "PDF obrasci su spremljeni, ali mail program nije otvoren";
      throw new Error(`${failure}: ${errorText(cause)}`, { cause });
    });
  }
  return { files, emailPrepared: mode === "email" };
}
