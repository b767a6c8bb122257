import { el, elementById } from "../../../shell/view/dom";
import { documentBrandingCss, documentBrandingMarkup } from "../../documentBranding";
import { loadProgramLogo } from "../loadProgramLogo";

const styleId = "vtDocumentBrandingStyle";

/** Adds the watermark and the program's footer. The returned function embeds the logo, for printing. */
export function applyDocumentBranding(paper: HTMLElement): () => Promise<void> {
  if (!elementById(styleId))
    document.head.append(el("style", { id: styleId }, documentBrandingCss));
  paper.insertAdjacentHTML("beforeend", documentBrandingMarkup());
  const watermark = paper.querySelector<HTMLImageElement>(".vt-document-watermark img")!;
  return async () => {
    watermark.src = await loadProgramLogo();
  };
}
