/*
 * Passes clipboard text between the page and the main window; without a window, copying is skipped
 * and reading answers with empty text.
 */
import { channel, nothing } from "../channel";
import { readText as textOf } from "../readRequest";

export const copyText = channel({
  name: "veltrano:copy-text",
  read: textOf,
  async handle(text, { mainWindow }) {
    await mainWindow?.copyText(text);
    return true;
  },
});

export const readText = channel({
  name: "veltrano:read-text",
  read: nothing,
  handle: (_request, { mainWindow }) => mainWindow?.readText() ?? "",
});
