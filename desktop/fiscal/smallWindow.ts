import { randomUUID } from "node:crypto";
import { errorText } from "../../page/shell/errorText";
import type { Host } from "../channel";
import { connectionError } from "../connectionError";
import { emptyPage } from "../emptyPage";
import { explainFileError } from "../files";
import type { Sender, ShellWindow, WindowBridge } from "../platform/shell";

/** One kind of the small windows in which the host, not the main page, asks before it acts. */
export interface SmallWindowKind {
  /** The built file in `pages/`, without ".html". */
  page: string;
  title: string;
  width: number;
  height: number;
  partitionPrefix: string;
  bridgeName: string;
  /** Each member's channel is this and the member's name. */
  channelPrefix: string;
  /** The error message for a request from any other page. */
  refusal: string;
  alreadyOpenMessage: string;
}

/** One opening of a window. */
interface SmallWindowSession<Requests, Result> {
  /** Answers the requests of the window's page. */
  requests: Requests;
  isBusy?(): boolean;
  /** Delivered when the window closes before any other result. */
  resultOnClose(): Result;
}

type RequestHandlers = Record<string, (argument?: unknown) => unknown>;

/** A window's bridge object as its page sees it. */
export type BridgeOf<Requests extends RequestHandlers> = {
  [Member in keyof Requests]: (
    ...args: Parameters<Requests[Member]>
  ) => Promise<Awaited<ReturnType<Requests[Member]>>>;
};

const openWindows = new WeakMap<Host, Set<SmallWindowKind>>();

/** Resolves with the first result that the session delivers; the window can stay open after that. */
export async function openSmallWindow<Result>(
  host: Host,
  kind: SmallWindowKind,
  createSession: (deliver: (result: Result) => void) => SmallWindowSession<RequestHandlers, Result>,
): Promise<Result> {
  const openKinds = openWindows.get(host) ?? new Set();
  if (openKinds.has(kind)) throw new Error(kind.alreadyOpenMessage);
  let deliver!: (result: Result) => void;
  const result = new Promise<Result>((resolve) => {
    deliver = resolve;
  });
  const session = createSession(deliver);

  openWindows.set(host, openKinds.add(kind));
  const pageUrl = new URL(`/fiscal/${kind.page}.html${new URL(host.pageUrl).search}`, host.pageUrl);
  let window: ShellWindow | undefined;
  const isOwnPage = (sender: Sender) =>
    sender.window === window && sender.mainFrame && sender.url === pageUrl.origin;
  try {
    window = await host.shell.openWindow({
      url: new URL(emptyPage, pageUrl).href,
      title: kind.title,
      width: kind.width,
      height: kind.height,
      parent: host.mainWindow ?? undefined,
      isBusy: session.isBusy,
      sandbox: { partition: kind.partitionPrefix + randomUUID(), allow: "own-page" },
      bridge: windowBridge(kind, session.requests, isOwnPage),
    });
    window.onClosed(() => {
      window = undefined;
      openKinds.delete(kind);
      deliver(session.resultOnClose());
    });
    await window.navigate(pageUrl.href);
  } catch (error) {
    openKinds.delete(kind);
    await window?.close();
    throw error;
  }
  return result;
}

function windowBridge(
  { bridgeName, channelPrefix, refusal }: SmallWindowKind,
  requests: RequestHandlers,
  isOwnPage: (sender: Sender) => boolean,
): WindowBridge {
  const members = Object.keys(requests);
  return {
    name: bridgeName,
    members: Object.fromEntries(
      members.map((member) => [member, { request: channelPrefix + member }]),
    ),
    async handle(channel, [argument], sender) {
      const member = members.find((name) => channelPrefix + name === channel);
      if (member === undefined || !isOwnPage(sender)) throw new Error(refusal);
      return requests[member](argument);
    },
  };
}

export interface Failure {
  ok: false;
  message: string;
}

export const refused = (message: string): Failure => ({ ok: false, message });

export const failure = (error: unknown): Failure => refused(errorText(explainFileError(error)));

/** The system's own errors, such as "socket hang up", don't tell the user what to do. */
export function sendFailure(error: unknown): Failure {
  const isSystemError = explainFileError(error) === error && Object.hasOwn(Object(error), "code");
  if (!isSystemError) return failure(error);
  return failure(connectionError("Slanje nije dovršeno.", "ponovi slanje istog računa.", error));
}
