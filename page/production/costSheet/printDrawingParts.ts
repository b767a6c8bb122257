/*
 * Makes the text of the package parts that tie a worksheet to its header and footer pictures. The
 * chain has two links: the worksheet's relationships point to a VML drawing, and the drawing's
 * relationships point to two PNG files. Ids must agree along the way, so the fixed worksheet id
 * and the drawing's `rId1` and `rId2` are set here. Existing relationships and content types are
 * extended, not rebuilt.
 */
import { officeRelationships } from "./applyPrintPageSetup";

/**
 * Being fixed, this id lets a repeated run find and replace its earlier relationship. The
 * worksheet's `legacyDrawingHF` must carry the same one.
 */
export const printRelationshipId = "rIdVTPrintBrand";
/**
 * In millimetres; the footer's canvas and its shape both take their height from here.
 */
export const footerHeight = 10;

/**
 * A point is 1/72 inch, so 25.4 mm give 72 points.
 */
export const toPoints = (millimetres: number): number => (millimetres * 72) / 25.4;

const packageRelationships = "http://schemas.openxmlformats.org/package/2006/relationships";

/** Office's own formulas for the picture frame, shape type 75. */
const frameFormulas = [
  "if lineDrawn pixelLineWidth 0",
  "sum @0 1 0",
  "sum 0 0 @1",
  "prod @2 1 2",
  "prod @3 21600 pixelWidth",
  "prod @3 21600 pixelHeight",
  "sum @0 0 1",
  "prod @6 1 2",
  "prod @7 21600 pixelWidth",
  "sum @8 21600 0",
  "prod @7 21600 pixelHeight",
  "sum @10 21600 0",
];

/** The VML drawing with the pictures of the centre header ("CH") and the centre footer ("CF"). */
export function printDrawing(widthPt: number, headerHeightPt: number): string {
  // `number` also picks the picture: 1 refers to `rId1`, the header, and 2 to `rId2`, the footer,
  // as in `printDrawingRelationships`.
  const shape = (id: string, number: number, heightPt: number) => [
    `<v:shape id="${id}" o:spid="_x0000_s${1024 + number}" type="#_x0000_t75"`,
    ` style="position:absolute;margin-left:0;margin-top:0;width:${widthPt}pt;height:${heightPt}pt;z-index:${number}"`,
    ` o:preferrelative="t"><v:imagedata o:relid="rId${number}" o:title="Veltrano"/>`,
    '<o:lock v:ext="edit" rotation="t"/></v:shape>',
  ];
  // The pieces are joined without a separator, so those that continue a tag begin with a space.
  // Both shapes refer to the shape type by its id `_x0000_t75`.
  return [
    '<xml xmlns:v="urn:schemas-microsoft-com:vml" xmlns:o="urn:schemas-microsoft-com:office:office">',
    '<o:shapelayout v:ext="edit"><o:idmap v:ext="edit" data="1"/></o:shapelayout>',
    '<v:shapetype id="_x0000_t75" coordsize="21600,21600" o:spt="75" o:preferrelative="t"',
    ' path="m@4@5l@4@11@9@11@9@5xe" filled="f" stroked="f"><v:stroke joinstyle="miter"/><v:formulas>',
    ...frameFormulas.map((formula) => `<v:f eqn="${formula}"/>`),
    '</v:formulas><v:path o:extrusionok="f" gradientshapeok="t" o:connecttype="rect"/>',
    '<o:lock v:ext="edit" aspectratio="t"/></v:shapetype>',
    ...shape("CH", 1, headerHeightPt),
    ...shape("CF", 2, toPoints(footerHeight)),
    "</xml>",
  ].join("");
}

/** Relationships of the drawing. The paths are those of the pictures below "xl/". */
export const printDrawingRelationships = (header: string, footer: string): string =>
  `<Relationships xmlns="${packageRelationships}">${relationship("rId1", "image", header)}${relationship("rId2", "image", footer)}</Relationships>`;

/** A worksheet's relationships, with the one to its print drawing added or replaced. */
export function withDrawingRelationship(existing: string | null, drawing: string): string {
  const relationships =
    existing ??
    `<?xml version="1.0" encoding="UTF-8"?><Relationships xmlns="${packageRelationships}"/>`;
  const added = relationship(printRelationshipId, "vmlDrawing", drawing);
  // The order matters: a self-closing root is opened first, so that the last step finds an end
  // tag. `\b` keeps the second pattern from matching the root `Relationships`.
  return relationships
    .replace(/(<Relationships\b[^>]*)\/>/, "$1></Relationships>")
    .replace(new RegExp(`<Relationship\\b[^>]*\\sId="${printRelationshipId}"[^>]*/>`, "g"), "")
    .replace("</Relationships>", `${added}</Relationships>`);
}

/**
 * Declares only the extensions not yet listed: with png present, just vml is added, and a second
 * run adds nothing.
 */
export function withPrintContentTypes(contentTypes: string): string {
  const missing = [
    ["vml", "application/vnd.openxmlformats-officedocument.vmlDrawing"],
    ["png", "image/png"],
  ]
    .filter(([extension]) => !contentTypes.includes(`Extension="${extension}"`))
    .map(([extension, type]) => `<Default Extension="${extension}" ContentType="${type}"/>`);
  return contentTypes.replace("</Types>", `${missing.join("")}</Types>`);
}

/**
 * `path` is relative to "xl/". The `../` leads there from both "xl/worksheets/" and
 * "xl/drawings/", so "media/a.png" means "xl/media/a.png".
 */
const relationship = (id: string, type: string, path: string) =>
  `<Relationship Id="${id}" Type="${officeRelationships}/${type}" Target="../${path}"/>`;
