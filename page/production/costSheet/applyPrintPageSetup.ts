/*
 * Edits a worksheet's XML as text so that its pages carry a header and a footer picture. The paper
 * is read from the untouched sheet first, because the pictures must be sized for it; the setup
 * then removes old header elements and adds its own. Each new element goes in front of the first
 * one that has to follow it, so the sheet's other content keeps its place. Attribute changes run
 * through small regular expressions that match self-closing elements only.
 */
import { escapeHtml } from "../../shell/escapeHtml";

export const officeRelationships =
  "http://schemas.openxmlformats.org/officeDocument/2006/relationships";

/**
 * Unlike `landscape`, `fitWidth` also changes a page setup that the sheet already has.
 */
export interface PrintOptions {
  landscape?: boolean;
  fitWidth?: boolean;
}

/** The last children of a worksheet. Excel refuses a file that has them in another order. */
const elementOrder = [
  "pageMargins",
  "pageSetup",
  "headerFooter",
  "rowBreaks",
  "colBreaks",
  "ignoredErrors",
  "drawing",
  "legacyDrawing",
  "legacyDrawingHF",
  "picture",
  "oleObjects",
  "controls",
  "webPublishItems",
  "tableParts",
  "extLst",
] as const;

/** Gives a worksheet a header and a footer picture from the drawing `relationshipId`, and room for them. */
export function applyPrintPageSetup(
  worksheet: string,
  relationshipId: string,
  { landscape, fitWidth }: PrintOptions = {},
): string {
  // Removing both elements first lets a second run replace them instead of doubling them. The `s`
  // flag lets the match run across line breaks.
  let xml = worksheet
    .replace(/<headerFooter\b[^>]*\/>|<headerFooter\b.*?<\/headerFooter>/gs, "")
    .replace(/<legacyDrawingHF\b[^>]*\/>/g, "");
  // `r:id` below needs this prefix declared, or the XML is not well formed.
  if (!xml.includes("xmlns:r=")) {
    xml = xml.replace(/<worksheet\b/, `<worksheet xmlns:r="${officeRelationships}"`);
  }
  if (landscape && !/<pageSetup\b/.test(xml)) {
    xml = insertInOrder(xml, "pageSetup", 'paperSize="9" orientation="landscape"/>');
  }
  // Runs after the insertion above, since the fit counts are written into an existing `pageSetup`.
  if (fitWidth) xml = fitToPageWidth(xml);
  xml = widenMargins(xml);
  // `&C` selects the centre section and `&G` its picture; the ampersands are escaped for XML.
  const centredPicture = "&amp;C&amp;G";
  // `scaleWithDoc="0"` keeps the pictures at full size when fitting to the width shrinks the
  // cells.
  xml = insertInOrder(
    xml,
    "headerFooter",
    `scaleWithDoc="0" alignWithMargins="0"><oddHeader>${centredPicture}</oddHeader><oddFooter>${centredPicture}</oddFooter></headerFooter>`,
  );
  return insertInOrder(xml, "legacyDrawingHF", `r:id="${escapeHtml(relationshipId)}"/>`);
}

/** The paper that a worksheet prints on. Its own page setup overrides the options. */
export function paperOf(
  worksheet: string,
  options: PrintOptions,
): { width: number; height: number; landscape: boolean } {
  const setup = emptyElement("pageSetup").exec(worksheet)?.[0];
  const landscape = setup ? attributeOf(setup, "orientation") === "landscape" : !!options.landscape;
  // Paper sizes other than 8 count as 210 × 297 mm. Size 8 in landscape gives width 420 and height
  // 297.
  const [short, long] = setup && attributeOf(setup, "paperSize") === "8" ? [297, 420] : [210, 297];
  return { width: landscape ? long : short, height: landscape ? short : long, landscape };
}

export function insertBeforeWorksheetElements(
  xml: string,
  text: string,
  names: readonly string[],
): string {
  // The closing tag is the fallback when none of the names occurs, so the text then becomes the
  // last child.
  const place = xml.search(new RegExp(`<(?:${names.join("|")})\\b|</worksheet>`));
  if (place < 0) throw new Error("Neispravan radni list za ispis.");
  return xml.slice(0, place) + text + xml.slice(place);
}

/** `rest` is the element's text after its name. */
function insertInOrder(xml: string, name: (typeof elementOrder)[number], rest: string): string {
  // For `headerFooter` the followers start at `rowBreaks`; a sheet with only `ignoredErrors` gets
  // the header right before that.
  const followers = elementOrder.slice(elementOrder.indexOf(name) + 1);
  return insertBeforeWorksheetElements(xml, `<${name} ${rest}`, followers);
}

function fitToPageWidth(xml: string): string {
  // A self-closing `sheetPr` is opened so that there is an end tag to insert before; a missing one
  // becomes the worksheet's first child.
  const withProperties = /<sheetPr\b/.test(xml)
    ? xml.replace(/(<sheetPr\b[^>]*)\/>/, "$1></sheetPr>")
    : xml.replace(/<worksheet\b[^>]*>/, "$&<sheetPr></sheetPr>");
  // A fixed `scale` would compete with fitting, so it goes. `fitToHeight` 0 leaves the number of
  // pages downwards open.
  return withProperties
    .replace(emptyElement("pageSetUpPr"), "")
    .replace("</sheetPr>", '<pageSetUpPr fitToPage="1"/></sheetPr>')
    .replace(emptyElement("pageSetup"), (setup) =>
      withAttributes(setup.replace(/\sscale="[^"]*"/, ""), { fitToWidth: 1, fitToHeight: 0 }),
    );
}

/** Margins are inches; header and footer begin 5 mm from the paper's edge. */
function widenMargins(xml: string): string {
  const margins = emptyElement("pageMargins");
  // A missing element is inserted first, so that the replacement below has something to match.
  const withMargins = margins.test(xml)
    ? xml
    : insertInOrder(xml, "pageMargins", 'left="0.3" right="0.3"/>');
  return withMargins.replace(margins, (element) => {
    // A missing margin counts as 0. With top 1.2 and bottom 0.5, top stays 1.2 and bottom becomes
    // 0.65.
    const atLeast = (name: string, least: number) =>
      Math.max(least, Number(attributeOf(element, name)) || 0);
    return withAttributes(element, {
      top: atLeast("top", 0.9),
      bottom: atLeast("bottom", 0.65),
      header: 0.197,
      footer: 0.197,
    });
  });
}

const emptyElement = (name: string) => new RegExp(`<${name}\\b[^>]*/>`);
/**
 * The leading whitespace keeps a name from matching the tail of a longer one.
 */
const attribute = (name: string) => new RegExp(`\\s${name}="([^"]*)"`);
const attributeOf = (element: string, name: string) => attribute(name).exec(element)?.[1];

/**
 * Drops each old value before appending the new one, because XML forbids an attribute twice.
 * Changed attributes therefore end up last, in the order of `values`.
 */
const withAttributes = (element: string, values: Record<string, number>): string =>
  Object.entries(values).reduce(
    (text, [name, value]) =>
      text.replace(attribute(name), "").replace(/\s*\/>$/, ` ${name}="${value}"/>`),
    element,
  );
