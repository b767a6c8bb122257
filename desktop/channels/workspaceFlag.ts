/*
 * Keeps one flag on the host: one channel sets it from the request's truthiness, the other returns
 * it.
 */
import { channel, nothing } from "../channel";

export const setWorkspaceActive = channel({
  name: "ombrel:set-workspace-active",
  read: Boolean,
  handle(active, host) {
    host.workspaceActive = active;
    return active;
  },
});

export const shouldResumeWorkspace = channel({
  name: "ombrel:get-workspace-active",
  read: nothing,
  handle: (_request, host) => host.workspaceActive,
});
