/*
 * Supplies the stylesheet and the HTML that put the same two marks on a document. The markup
 * carries only class names, so it shows correctly only where the stylesheet is loaded too. Both
 * boxes are fixed and let pointer events through, so they lie over the content without blocking
 * it.
 */
import { escapeHtml } from "../shell/escapeHtml";
import { paperFontCss } from "../shell/paperFontCss";

/** The font of every paper and its two marks: the logo as a faint watermark, and one line at its foot. */

export const programFooterText = "Izrađeno u programu Veltrano · 2026.";
export const programLogoPath = "/veltrano-logo.png";

/**
 * The footer's z-index is one above the watermark's, so its line stays on top of the logo.
 */
export const documentBrandingCss = `${paperFontCss}
.vt-document-watermark {
  position: fixed;
  z-index: 5000;
  inset: 0;
  display: grid;
  place-items: center;
  overflow: hidden;
  pointer-events: none;
}
.vt-document-watermark img {
  width: 94%;
  height: auto;
  opacity: 0.035;
  transform: rotate(-25deg);
}
.vt-program-footer {
  position: fixed;
  z-index: 5001;
  inset: auto 0 0;
  padding: 1.4mm 0;
  border: solid #9ca5a0;
  border-width: 0.2mm 0;
  color: #65706a;
  font: 7pt/1.2 "VT Paper", sans-serif;
  letter-spacing: 0.1px;
  text-align: center;
  pointer-events: none;
}
@media print {
  .vt-document-watermark,
  .vt-program-footer {
    print-color-adjust: exact;
  }
}
`;

/**
 * `logo` is escaped because it lands inside a quoted attribute; the footer text is a constant and
 * goes in as it is.
 */
export function documentBrandingMarkup(logo = programLogoPath): string {
  return (
    `<div class="vt-document-watermark" aria-hidden="true"><img src="${escapeHtml(logo)}" alt=""></div>` +
    `<div class="vt-program-footer">${programFooterText}</div>`
  );
}
