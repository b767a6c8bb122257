/*
 * Replaces `text` and `rect` of a new A4 document with versions that note their arguments and then
 * call the real methods, so a test can check what is printed where.
 */
import { createPdf } from "../../page/production/pdf/createPdf";

interface PrintedText {
  text: string;
  x: number;
  y: number;
  page: number;
}

/** A real document that also lists the texts and rectangles drawn into it. */
export function recordPdf(orientation: "portrait" | "landscape") {
  const document = createPdf("a4", orientation);
  const texts: PrintedText[] = [];
  const rectangles: number[][] = [];
  // Taken before the replacement below; otherwise the new methods would call themselves.
  const { text, rect } = document;
  document.text = (content, x, y, ...rest) => {
    texts.push({ text: String(content), x, y, page: document.getCurrentPageInfo().pageNumber });
    return text.call(document, content, x, y, ...rest);
  };
  document.rect = (x, y, width, height, style) => {
    // A rectangle drawn with a style is drawn but not listed.
    if (!style) rectangles.push([x, y, width, height]);
    return rect.call(document, x, y, width, height, style);
  };
  return { document, texts, rectangles };
}
