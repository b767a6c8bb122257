interface FileType {
  description: string;
  /** File extensions by media type. */
  accept: Record<string, string[]>;
}

declare global {
  interface Window {
    /** Only Chromium browsers have it. */
    showSaveFilePicker?(options: {
      suggestedName: string;
      types: FileType[];
    }): Promise<FileSystemFileHandle>;
  }
}

/** Saves through the browser's own dialog. False when the user cancelled, null where there is no such dialog. */
export async function saveWithPicker(
  suggestedName: string,
  text: string,
  type: FileType,
): Promise<boolean | null> {
  if (!window.showSaveFilePicker) return null;
  try {
    const file = await window.showSaveFilePicker({ suggestedName, types: [type] });
    const stream = await file.createWritable();
    await stream.write(text);
    await stream.close();
    return true;
  } catch (error) {
    if (error instanceof DOMException && error.name === "AbortError") return false;
    throw error;
  }
}
