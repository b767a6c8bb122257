import type { ShellWindow } from "../../platform/shell";
import { readRecord, readText } from "../../readRequest";
import { defaultSettings } from "../eInvoiceSettings";
import { createPageTools, type PageTools } from "./routines/createPageTools";

/**
 * A routine is sent to the portal's page as its source text. It may use its two arguments and the
 * browser's globals, but no import and nothing else from its file.
 */
export type Routine<Argument, Result> = (argument: Argument, tools: PageTools) => Promise<Result>;

export const isAt = (window: ShellWindow, origin: string): boolean =>
  URL.canParse(window.url()) && new URL(window.url()).origin === origin;

export async function runInPortal<Argument, Result>(
  window: ShellWindow,
  routine: Routine<Argument, Result>,
  argument: Argument,
  origin = defaultSettings.microOrigin,
): Promise<Result> {
  if (!isAt(window, origin)) throw new Error("MIKROeRAČUN više nije otvoren.");
  const tools = `(${createPageTools})(${JSON.stringify(origin)})`;
  const script = `(${routine})(${JSON.stringify(argument)}, ${tools}).then(
    (result) => ({ result }),
    (error) => ({ failure: error.message }),
  )`;
  const answer = await window.evaluate(script).catch((cause) => {
    throw new Error("Stranica portala promijenila se tijekom prijenosa.", { cause });
  });
  const { result, failure } = readRecord(answer);
  if (failure !== undefined) throw new Error(readText(failure));
  return result as Result;
}
