import { el } from "./dom";

/**
 * Shows a notice until the work has ended. As a popover it lies above modal dialogs and the home
 * screen; its style delays it, so quick work shows nothing.
 */
export async function showBusyWhile<Result>(
  text: string,
  work: () => Promise<Result>,
): Promise<Result> {
  const notice = el("p", { className: "busy-notice", popover: "manual", role: "status" }, text);
  document.body.append(notice);
  notice.showPopover();
  try {
    return await work();
  } finally {
    notice.remove();
  }
}

/** For work that blocks the page: the notice is painted first, and its animation runs on meanwhile. */
export function showBusyWhileBlocked<Result>(
  text: string,
  work: () => Promise<Result>,
): Promise<Result> {
  return showBusyWhile(text, async () => {
    await new Promise((resolve) => {
      requestAnimationFrame(() => setTimeout(resolve));
      setTimeout(resolve, 200); // a hidden window gets no frames
    });
    return work();
  });
}
