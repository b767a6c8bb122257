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
