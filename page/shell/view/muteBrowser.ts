import { isBrowserShortcut } from "../isBrowserShortcut";

/**
 * Turns off the browser's shortcuts, zoom and page menu in one of the program's windows. The page's own
 * listeners still get the events. In an ordinary browser tab, which has no bridge, everything stays.
 */
export function muteBrowser(own: Window): void {
  if (!window.ombrelDesktop) return;
  const prevent = <Name extends keyof WindowEventMap>(
    name: Name,
    isMuted: (event: WindowEventMap[Name]) => boolean,
  ) =>
    own.addEventListener(name, (event) => isMuted(event) && event.preventDefault(), {
      capture: true,
      passive: false,
    });
  prevent("keydown", isBrowserShortcut);
  prevent("wheel", ({ ctrlKey }) => ctrlKey);
  // The menu of a text field has cut, copy and paste.
  prevent("contextmenu", ({ target }) => !(target as Element).matches?.(":read-write"));
}
