/**
 * Runs beside the page's thread and sends it a message every second. When the page doesn't answer for long,
 * this leaves a file on the disk, which outlives page and browser. The first message says whether the last
 * start left one.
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

// A browser without such files, as in a private window, must not keep the start waiting for an answer.
watchPage().catch(() => postMessage(false));
