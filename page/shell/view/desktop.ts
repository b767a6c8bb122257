import type { OmbrelDesktop } from "../../../desktop/bridge";

/**
 * The desktop program's side. In a plain browser every member is missing: then offer a download, or
 * say that the desktop program is needed.
 */
export const desktop: Partial<OmbrelDesktop> = globalThis.window?.ombrelDesktop ?? {};
