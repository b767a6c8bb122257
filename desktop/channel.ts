import type { Shell, ShellWindow } from "./platform/shell";

/** The services of the running program that a channel's handler may use. */
export interface Host {
  shell: Shell;
  mainWindow: ShellWindow | null;
  /** The main page's address, with the launch token that opens the page host's other files too. */
  pageUrl: string;
  /** The host's settings: the program's configuration file as it is now. */
  configuration(): Record<string, unknown>;
  /** Lets a page that the host reloads return to the workspace. Lives for one run of the program. */
  workspaceActive: boolean;
}

/**
 * One request that the main window's page may send. `read` gets the page's arguments as they came
 * and returns clean ones: a record, or a tuple when the member takes several.
 */
export interface Channel<Request, Reply> {
  name: `ombrel:${string}` | `veltrano:${string}`;
  /** The error message for a request from any other page. */
  refusal?: string;
  read(...args: unknown[]): Request;
  handle(request: Request, host: Host): Reply | Promise<Reply>;
}

/** Identity function that infers a channel's types from its definition. */
export function channel<Request, Reply>(
  definition: Channel<Request, Reply>,
): Channel<Request, Reply> {
  return definition;
}

/** An event that the host sends; the page's member takes a callback. */
export interface HostEvent {
  event: `ombrel:${string}`;
}

export const nothing = (): undefined => undefined;
