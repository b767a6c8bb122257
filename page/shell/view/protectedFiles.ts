import { createProtectedContainer } from "../project/protectedContainer";

/** Sealing and opening with the key of the program's configuration, which the page host serves. */
export const { writeProtectedText, readProjectOrElementText } = createProtectedContainer(
  async () => {
    const answer = await fetch("/host/container-key");
    if (!answer.ok) throw new Error(await answer.text());
    return answer.json();
  },
);
