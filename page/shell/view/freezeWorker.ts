/**
 * Runs beside the page's thread and asks it every second. When that one is silent for long, a file is left
 * on the disk, which outlives page and browser. The first message says whether there was one.
 */
async function watchPage(): Promise<void> {
  const folder = await navigator.storage.getDirectory();
  const deleteFile = () =>
    folder.removeEntry(fileName).then(
      () => true,
      () => false,
    );
  postMessage(await deleteFile());

  let unanswered = 0;
  setInterval(() => {
    unanswered += 1;
    if (unanswered === longestSilence) folder.getFileHandle(fileName, { create: true });
    postMessage(null);
  }, 1000);
  addEventListener("message", async ({ data: isOver }) => {
    if (isOver || unanswered >= longestSilence) await deleteFile();
    unanswered = 0;
    if (isOver) close();
  });
}

const fileName = "frozen-start";
/** In seconds. A slow computer builds a large project in fewer. */
const longestSilence = 10;

watchPage();
