/** Prints a window. The browser names a PDF after the program's title, which is changed until then. */
export function printAs(fileName: string, paper: Window = window): void {
  const { title } = document;
  const restoreTitle = () => {
    document.title = title;
  };
  paper.addEventListener("afterprint", restoreTitle, { once: true });
  document.title = fileName;
  paper.print();
}

/** A print doesn't wait for a font that nothing on the screen uses. */
export async function loadPaperFont({ fonts }: Document): Promise<void> {
  await Promise.all([...fonts].map((face) => face.load()));
}
