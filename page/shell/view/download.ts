/** Saves an object URL or data URL as a download. */
export function downloadUrl(url: string, fileName: string): void {
  const link = document.createElement("a");
  link.href = url;
  link.download = fileName;
  document.body.append(link);
  link.click();
  link.remove();
}

export function downloadFile(
  fileName: string,
  content: string | BlobPart,
  mime = "application/octet-stream",
): void {
  const url = URL.createObjectURL(new Blob([content], { type: mime }));
  downloadUrl(url, fileName);
  // The browser reads the data after the click; a minute is enough for the largest file.
  setTimeout(() => URL.revokeObjectURL(url), 60_000);
}
