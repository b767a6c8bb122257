/**
 * The browser's pipe breaks at messages of 100 MB, and an opened project can be larger. So every
 * message travels in pieces, each with a mark in front: "+" when more follow, "." on the last.
 * Runs in the page too: it must not use anything from outside itself.
 */
export function messagePieces(text: string, size = 8_000_000): string[] {
  const pieces: string[] = [];
  let start = 0;
  while (text.length - start > size) {
    let end = start + size;
    // Don't split a surrogate pair: half of one would be corrupted in transit.
    const last = text.charCodeAt(end - 1);
    if (last >= 0xd800 && last < 0xdc00) end -= 1;
    pieces.push(`+${text.slice(start, end)}`);
    start = end;
  }
  pieces.push(`.${text.slice(start)}`);
  return pieces;
}

/** Puts the pieces of one sender together: returns each message with its last piece, else null. */
export function createMessageReader(): (piece: string) => string | null {
  let earlier = "";
  return (piece) => {
    const text = earlier + piece.slice(1);
    earlier = piece.startsWith("+") ? text : "";
    return earlier === "" ? text : null;
  };
}
