import { desktop } from "./desktop";

const sessionKey = "ombrel-session-view";

/** Whether this window shows the workspace; it survives a reload of the page, not a new window. */
export function isWorkspaceSession(): boolean {
  return sessionStorage.getItem(sessionKey) === "workspace";
}

export function setWorkspaceSession(open: boolean): void {
  markWorkspaceSession(open);
  // The host keeps the flag for a page that it has to load again.
  desktop.setWorkspaceActive?.(open).catch(console.error);
}

/** In this window only. */
export function markWorkspaceSession(open: boolean): void {
  if (open) sessionStorage.setItem(sessionKey, "workspace");
  else sessionStorage.removeItem(sessionKey);
}
