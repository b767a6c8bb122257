import type { Channel, HostEvent } from "./channel";
import type { channels } from "./channels";

type Arguments<Request> = Request extends undefined
  ? []
  : Request extends readonly unknown[]
    ? Request
    : [request: Request];

type Member<Entry> = Entry extends HostEvent
  ? (listener: () => void) => void
  : Entry extends Channel<infer Request, infer Reply>
    ? (...args: Arguments<Request>) => Promise<Awaited<Reply>>
    : never;

/** The bridge as the page sees it. In a plain browser the object is missing. */
export type OmbrelDesktop = {
  readonly [Name in keyof typeof channels]: Member<(typeof channels)[Name]>;
};

declare global {
  interface Window {
    readonly ombrelDesktop?: Partial<OmbrelDesktop>;
  }
}
