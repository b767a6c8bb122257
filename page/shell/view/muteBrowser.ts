import { isBrowserShortcut } from "../isBrowserShortcut";

/**
 * Turns off the browser's shortcuts, zoom and page menu. The page's own listeners still get the events.
 * In an ordinary browser tab, which has no bridge, everything stays.
 */
export function muteBrowser(): void {
  if (!window.ombrelDesktop) return;
  const prevent = <Name extends keyof WindowEventMap>(
    name: Name,
    isMuted: (event: WindowEventMap[Name]) => boolean,
  ) =>
    window.addEventListener(name, (event) => isMuted(event) && event.preventDefault(), {
      capture: true,
      passive: false,
    });
  prevent("keydown", isBrowserShortcut);
  prevent("wheel", ({ ctrlKey }) => ctrlKey);
  // The menu of a text field has cut, copy and paste.
  prevent("contextmenu", ({ target }) => !(target as Element).matches?.(":read-write"));
}
