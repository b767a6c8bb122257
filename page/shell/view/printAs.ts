/** Prints a window. The browser proposes the program's title as the name of a PDF, and shows it meanwhile. */
export function printAs(fileName: string, paper: Window = window): void {
  const { title } = document;
  const restoreTitle = () => {
    document.title = title;
  };
  paper.addEventListener("afterprint", restoreTitle, { once: true });
  document.title = fileName;
  paper.print();
}
