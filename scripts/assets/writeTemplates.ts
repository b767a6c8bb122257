/*
 * Builds two Excel workbooks out of strings: plain objects describe sheets, rows and cells,
 * `sheetXml` and `cellXml` turn them into worksheet XML, and `workbook` adds the package parts and
 * zips everything. The column tables drive widths, heads and empty rows alike. Formulas, merged
 * ranges and row limits are written out by hand, so they must be changed along with those tables.
 */
import { mkdir, writeFile } from "node:fs/promises";
import { join } from "node:path";
import { strToU8, zipSync } from "fflate";

/**
 * These namespaces are identifiers that a reader compares as text; nothing is fetched from them.
 */
const mainNamespace = "http://schemas.openxmlformats.org/spreadsheetml/2006/main";
const officeNamespace = "http://schemas.openxmlformats.org/officeDocument/2006/relationships";
/**
 * A common prefix: content types and relationships each append their own ending.
 */
const packageNamespace = "http://schemas.openxmlformats.org/package/2006";
/**
 * An XML declaration is valid only at the very start of a part, so this goes before everything
 * else.
 */
const declaration = '<?xml version="1.0" encoding="UTF-8" standalone="yes"?>\n';

/** Indices into the `cellXfs` of `styles`. */
const style = {
  title: 1,
  label: 2,
  head: 3,
  headNumber: 4,
  text: 5,
  whole: 6,
  centred: 7,
  entry: 8,
  sumWhole: 9,
  sumDecimal: 10,
  note: 11,
} as const;
/**
 * Cells name their style, so a misspelt name fails type checking instead of pointing at a wrong
 * format.
 */
type Style = keyof typeof style;

/**
 * References here go by position: a `cellXfs` entry picks its font, fill and border by index from
 * 0, and `style` picks the entry. New entries therefore go at the end, with `count` raised;
 * inserting one would restyle cells that use the later ones. Excel reserves the first two fills,
 * so the solid head fill is number 2. Number formats 3 and 4 are the built-in ones for grouped
 * whole numbers and for two decimals.
 */
const styles = `${declaration}<styleSheet xmlns="${mainNamespace}">
<fonts count="5"><font><sz val="10"/><name val="Calibri"/></font><font><b/><sz val="16"/><color rgb="FF173E31"/><name val="Calibri"/></font><font><b/><sz val="10"/><color rgb="FFFFFFFF"/><name val="Calibri"/></font><font><b/><sz val="10"/><name val="Calibri"/></font><font><sz val="9"/><color rgb="FF59635F"/><name val="Calibri"/></font></fonts>
<fills count="3"><fill><patternFill patternType="none"/></fill><fill><patternFill patternType="gray125"/></fill><fill><patternFill patternType="solid"><fgColor rgb="FF173E31"/><bgColor indexed="64"/></patternFill></fill></fills>
<borders count="2"><border><left/><right/><top/><bottom/><diagonal/></border><border><left/><right/><top/><bottom style="thin"><color rgb="FF7D8983"/></bottom><diagonal/></border></borders>
<cellStyleXfs count="1"><xf numFmtId="0" fontId="0" fillId="0" borderId="0"/></cellStyleXfs>
<cellXfs count="12">
<xf numFmtId="0" fontId="0" fillId="0" borderId="0" xfId="0"/>
<xf numFmtId="0" fontId="1" fillId="0" borderId="0" xfId="0" applyFont="1"/>
<xf numFmtId="0" fontId="3" fillId="0" borderId="0" xfId="0" applyFont="1"/>
<xf numFmtId="0" fontId="2" fillId="2" borderId="0" xfId="0" applyFont="1" applyFill="1" applyAlignment="1"><alignment horizontal="left" vertical="center" wrapText="1" indent="1"/></xf>
<xf numFmtId="0" fontId="2" fillId="2" borderId="0" xfId="0" applyFont="1" applyFill="1" applyAlignment="1"><alignment horizontal="right" vertical="center" wrapText="1"/></xf>
<xf numFmtId="0" fontId="0" fillId="0" borderId="0" xfId="0" applyAlignment="1"><alignment horizontal="left" vertical="center" indent="1"/></xf>
<xf numFmtId="0" fontId="0" fillId="0" borderId="0" xfId="0" applyAlignment="1"><alignment horizontal="right" vertical="center"/></xf>
<xf numFmtId="0" fontId="0" fillId="0" borderId="0" xfId="0" applyAlignment="1"><alignment horizontal="center" vertical="center" wrapText="1"/></xf>
<xf numFmtId="0" fontId="0" fillId="0" borderId="1" xfId="0" applyBorder="1"/>
<xf numFmtId="3" fontId="3" fillId="0" borderId="0" xfId="0" applyNumberFormat="1" applyFont="1"/>
<xf numFmtId="4" fontId="3" fillId="0" borderId="0" xfId="0" applyNumberFormat="1" applyFont="1"/>
<xf numFmtId="0" fontId="4" fillId="0" borderId="0" xfId="0" applyFont="1"/>
</cellXfs>
<cellStyles count="1"><cellStyle name="Normal" xfId="0" builtinId="0"/></cellStyles>
<dxfs count="1"><dxf><border><bottom style="thin"><color rgb="FFD9DEDB"/></bottom></border></dxf></dxfs>
</styleSheet>`;

/**
 * A formula takes precedence over a text. With neither, the cell is still written, empty but
 * styled.
 */
interface Cell {
  readonly column: string;
  readonly style: Style;
  readonly text?: string;
  readonly formula?: string;
}

/**
 * Numbers count from 1 as in Excel and must rise down the sheet. A row without a height takes the
 * sheet's default of 15.
 */
interface Row {
  readonly number: number;
  readonly cells: readonly Cell[];
  readonly height?: number;
}

/**
 * `name` goes unescaped into XML attributes and into quoted references, so it must hold no
 * ampersand, angle bracket or quote mark. `widths` are in characters, from column A on.
 */
interface Sheet {
  readonly name: string;
  readonly widths: readonly number[];
  readonly rows: readonly Row[];
  readonly merged?: readonly string[];
  /** Head rows stay in sight, repeat on paper, and filled rows below them get a line. */
  readonly list?: { readonly headRows: number; readonly range: string; readonly filled: string };
}

/**
 * The ampersand goes first: replaced last, it would escape the ampersands of the entities just
 * made. Quotes stay as they are, so the result suits element content, not attributes.
 */
function escapeXml(text: string): string {
  return text.replaceAll("&", "&amp;").replaceAll("<", "&lt;").replaceAll(">", "&gt;");
}

function cellXml(row: number, { column, style: name, text, formula }: Cell): string {
  const start = `<c r="${column}${row}" s="${style[name]}"`;
  // No result is stored with the formula; `fullCalcOnLoad` in the workbook has Excel work it out
  // on opening.
  if (formula !== undefined) return `${start}><f>${escapeXml(formula)}</f></c>`;
  // Fill-in cells and the covered cells of a merged range end here, with a reference and a style
  // but no content.
  if (text === undefined) return `${start}/>`;
  // Inline strings need no shared string table, and `preserve` keeps leading and trailing blanks.
  return `${start} t="inlineStr"><is><t xml:space="preserve">${escapeXml(text)}</t></is></c>`;
}

function sheetXml({ widths, rows, merged = [], list }: Sheet): string {
  // With 2 head rows the split lies under row 2 and the scrolling part begins at A3.
  const pane = list
    ? `<pane ySplit="${list.headRows}" topLeftCell="A${list.headRows + 1}" activePane="bottomLeft" state="frozen"/>`
    : "";
  const columns = widths.map(
    (width, index) =>
      `<col min="${index + 1}" max="${index + 1}" width="${width}" customWidth="1"/>`,
  );
  const rowTexts = rows.map(
    ({ number, cells, height }) =>
      `<row r="${number}"${height ? ` ht="${height}" customHeight="1"` : ""}>${cells.map((cell) => cellXml(number, cell)).join("")}</row>`,
  );
  // The worksheet schema fixes the order of these elements, and Excel may refuse or repair a file
  // that breaks it, for instance with merged cells before the sheet data. Fitting to 1 page wide
  // and 0 high scales the width to one page and lets the length run over as many as needed.
  return [
    `${declaration}<worksheet xmlns="${mainNamespace}">`,
    '<sheetPr><pageSetUpPr fitToPage="1"/></sheetPr>',
    `<sheetViews><sheetView showGridLines="0" workbookViewId="0">${pane}</sheetView></sheetViews>`,
    '<sheetFormatPr defaultRowHeight="15"/>',
    `<cols>${columns.join("")}</cols>`,
    `<sheetData>${rowTexts.join("\n")}</sheetData>`,
    merged.length > 0
      ? `<mergeCells count="${merged.length}">${merged.map((range) => `<mergeCell ref="${range}"/>`).join("")}</mergeCells>`
      : "",
    list
      ? `<conditionalFormatting sqref="${list.range}"><cfRule type="expression" dxfId="0" priority="1"><formula>${escapeXml(list.filled)}</formula></cfRule></conditionalFormatting>`
      : "",
    '<pageMargins left="0.4" right="0.4" top="0.5" bottom="0.5" header="0.3" footer="0.3"/>',
    `<pageSetup paperSize="9" orientation="${list ? "landscape" : "portrait"}" fitToWidth="1" fitToHeight="0"/>`,
    "</worksheet>",
  ].join("");
}

function workbook(sheets: readonly Sheet[]): Uint8Array {
  // `localSheetId` counts sheets from 0, while the sheet files and ids count from 1. In the order
  // form the parts list has index 1 here and repeats its rows `$1:$2` on each printed page.
  const titles = sheets.flatMap(({ name, list }, index) =>
    list
      ? `<definedName name="_xlnm.Print_Titles" localSheetId="${index}">'${name}'!$1:$${list.headRows}</definedName>`
      : [],
  );
  // The keys are paths inside the zip, and the parts refer to one another by them. With two
  // sheets, rId1 and rId2 lead to the worksheets and rId3 to the styles; the ids in the workbook
  // part must agree with these.
  const files: Record<string, string> = {
    "[Content_Types].xml": `${declaration}<Types xmlns="${packageNamespace}/content-types"><Default Extension="rels" ContentType="application/vnd.openxmlformats-package.relationships+xml"/><Default Extension="xml" ContentType="application/xml"/><Override PartName="/xl/workbook.xml" ContentType="application/vnd.openxmlformats-officedocument.spreadsheetml.sheet.main+xml"/><Override PartName="/xl/styles.xml" ContentType="application/vnd.openxmlformats-officedocument.spreadsheetml.styles+xml"/>${sheets.map((_, index) => `<Override PartName="/xl/worksheets/sheet${index + 1}.xml" ContentType="application/vnd.openxmlformats-officedocument.spreadsheetml.worksheet+xml"/>`).join("")}</Types>`,
    "_rels/.rels": `${declaration}<Relationships xmlns="${packageNamespace}/relationships"><Relationship Id="rId1" Type="${officeNamespace}/officeDocument" Target="xl/workbook.xml"/></Relationships>`,
    "xl/workbook.xml": `${declaration}<workbook xmlns="${mainNamespace}" xmlns:r="${officeNamespace}"><sheets>${sheets.map(({ name }, index) => `<sheet name="${name}" sheetId="${index + 1}" r:id="rId${index + 1}"/>`).join("")}</sheets><definedNames>${titles.join("")}</definedNames><calcPr calcId="191029" fullCalcOnLoad="1"/></workbook>`,
    "xl/_rels/workbook.xml.rels": `${declaration}<Relationships xmlns="${packageNamespace}/relationships">${sheets.map((_, index) => `<Relationship Id="rId${index + 1}" Type="${officeNamespace}/worksheet" Target="worksheets/sheet${index + 1}.xml"/>`).join("")}<Relationship Id="rId${sheets.length + 1}" Type="${officeNamespace}/styles" Target="styles.xml"/></Relationships>`,
    "xl/styles.xml": styles,
  };
  // The position in the array alone decides the file name, and the content types and relationships
  // above count the same way.
  sheets.forEach((sheet, index) => {
    files[`xl/worksheets/sheet${index + 1}.xml`] = sheetXml(sheet);
  });
  // A fixed date, so that the same script gives the same file.
  return zipSync(
    Object.fromEntries(Object.entries(files).map(([name, text]) => [name, strToU8(text)])),
    { level: 9, mtime: new Date(2026, 0, 1) },
  );
}

/**
 * The style is that of the cells below the head; `headRow` derives the head's own style from it.
 */
type Column = readonly [head: string, width: number, style: Style];

/**
 * Holds for indices 0 to 25, A to Z; a 27th column would give a bracket instead of AA.
 */
const letter = (index: number) => String.fromCharCode(65 + index);

/** The rows that the program fills: a styled cell in every column of every row. */
function emptyRows(columns: readonly Column[], first: number, last: number): Row[] {
  // Both ends are included: 3 to 495 makes 493 rows.
  return Array.from({ length: last - first + 1 }, (_, offset) => ({
    number: first + offset,
    cells: columns.map(([, , name], index) => ({ column: letter(index), style: name })),
  }));
}

function headRow(number: number, columns: readonly Column[]): Row {
  // Whole numbers are right-aligned, so their heads are too; the other styles, centred included,
  // get a left-aligned head. The fixed height leaves room for heads that wrap.
  return {
    number,
    height: 42,
    cells: columns.map(([text, , name], index) => ({
      column: letter(index),
      style: name === "whole" ? "headNumber" : "head",
      text,
    })),
  };
}

/** Row of group names: every column has its cell, some carry a text. */
function groupRow(number: number, columns: readonly Column[], texts: Record<string, string>): Row {
  // A letter without an entry gives an undefined text, hence an empty cell with the head's fill,
  // which keeps the band unbroken. A text belongs in the first column of its merged range, the
  // only one that Excel shows.
  return {
    number,
    cells: columns.map((_, index) => ({
      column: letter(index),
      style: "head",
      text: texts[letter(index)],
    })),
  };
}

const orderColumns: readonly Column[] = [
  ["R. br.", 6, "whole"],
  ["Projekt", 24, "text"],
  ["Oznaka", 9, "text"],
  ["Element", 32, "text"],
  ["Dekor", 48, "text"],
  ["Debljina mm", 9, "whole"],
  ["Naziv dijela", 38, "text"],
  ["Komada", 8, "whole"],
  ["Prva mjera mm", 9, "whole"],
  ["Druga mjera mm", 9, "whole"],
  ["Zakretanje", 10, "whole"],
  ["Prva mjera 1", 7, "centred"],
  ["Prva mjera 2", 7, "centred"],
  ["Druga mjera 1", 7, "centred"],
  ["Druga mjera 2", 7, "centred"],
  ["Materijal", 54, "text"],
  ["Napomena", 20, "text"],
];

function orderForm(): Sheet {
  // Absolute ranges over the very rows that `emptyRows` makes for this sheet. If the limit of 495
  // moves, the numbers in `orderTemplate` have to move with it.
  const list = (column: string) => `'Krojna lista'!$${column}$3:$${column}$495`;
  // Adding the two comparisons counts a part twice when both of its edges carry the tape. For 4
  // pieces of 600 by 400 with the code in L, M and N, the sum is 2 × 4 × 600 + 1 × 4 × 400 = 6400
  // mm, shown as 6.40 m.
  const tape = (code: string) =>
    `(SUMPRODUCT(((${list("L")}="${code}")+(${list("M")}="${code}"))*${list("H")}*${list("I")})+SUMPRODUCT(((${list("N")}="${code}")+(${list("O")}="${code}"))*${list("H")}*${list("J")}))/1000`;
  const rows: Row[] = [
    { number: 1, height: 28, cells: [{ column: "A", style: "title", text: "Narudžba krojenja" }] },
  ];
  // Each call takes the next row number, so the title must already stand in `rows`. A call without
  // cells leaves a blank row.
  const add = (...cells: Cell[]) => {
    rows.push({ number: rows.at(-1)!.number + 1, cells });
  };
  const label = (text: string): Cell => ({ column: "A", style: "label", text });
  // Joining an empty text makes a blank B3 show nothing, where a bare reference would show 0. The
  // project is read from the first part only.
  add(label("Projekt"), { column: "B", style: "entry", formula: "'Krojna lista'!B3&\"\"" });
  // These have no formula: the bottom border of their style marks a line to fill in.
  for (const text of ["Naručitelj", "Telefon", "Rok isporuke", "Napomena"])
    add(label(text), { column: "B", style: "entry" });
  add();
  add(
    { column: "A", style: "head", text: "Ploče" },
    { column: "B", style: "headNumber", text: "Komada" },
    { column: "C", style: "headNumber", text: "Površina m²" },
  );
  // A part of another thickness appears in none of these rows, only in the total under them, which
  // can therefore exceed their sum.
  for (const thickness of [3, 8, 10, 16, 18, 19, 25, 38]) {
    // Multiplied, the comparison counts as 1 or 0 for each row. For 18 mm, 2 pieces of 1000 by 500
    // add 2 × 1000 × 500 / 1,000,000 = 1.00 m².
    const same = `(${list("F")}=${thickness})`;
    add(
      { column: "A", style: "text", text: `${thickness} mm` },
      { column: "B", style: "sumWhole", formula: `SUMPRODUCT(${same}*${list("H")})` },
      {
        column: "C",
        style: "sumDecimal",
        formula: `SUMPRODUCT(${same}*${list("H")}*${list("I")}*${list("J")})/1000000`,
      },
    );
  }
  add(
    label("Ukupno, sve debljine"),
    { column: "B", style: "sumWhole", formula: `SUM(${list("H")})` },
    {
      column: "C",
      style: "sumDecimal",
      formula: `SUMPRODUCT(${list("H")}*${list("I")}*${list("J")})/1000000`,
    },
  );
  add();
  add(
    { column: "A", style: "head", text: "Rubne trake" },
    { column: "B", style: "headNumber", text: "Oznaka" },
    { column: "C", style: "headNumber", text: "Duljina m" },
  );
  // The letter is both printed beside the name and compared with the tape columns L to O, so the
  // two cannot drift apart.
  for (const [text, code] of [
    ["ABS u dekoru ploče", "A"],
    ["ABS u drugom dekoru", "D"],
    ["Melaminska u dekoru ploče", "M"],
    ["Melaminska u drugom dekoru", "E"],
  ] as const)
    add(
      { column: "A", style: "text", text },
      { column: "B", style: "whole", text: code },
      { column: "C", style: "sumDecimal", formula: tape(code) },
    );
  add();
  add({
    column: "A",
    style: "note",
    text: "Dijelovi su na listu „Krojna lista”. Prva mjera ide uz god. Duljine traka su bez dodatka.",
  });
  // Without a `list` the sheet prints upright and has no frozen or repeated rows.
  return { name: "Narudžba", widths: [28, 30, 16], rows };
}

/** Order form for the board supplier; its second sheet is also what the program reads back. */
export function orderTemplate(): Uint8Array {
  // The form comes first, so the parts list becomes `sheet2.xml`. The form's formulas spell out
  // the list's name, so renaming it means changing them too. In `filled` the column is fixed and
  // the row is relative to the first row of the range: row 10 tests G10, the part name.
  return workbook([
    orderForm(),
    {
      name: "Krojna lista",
      widths: orderColumns.map(([, width]) => width),
      rows: [
        groupRow(1, orderColumns, { A: "Dio", H: "Mjere", L: "Rubne trake", P: "Ploča" }),
        headRow(2, orderColumns),
        ...emptyRows(orderColumns, 3, 495),
      ],
      merged: ["A1:G1", "H1:K1", "L1:O1", "P1:Q1"],
      list: { headRows: 2, range: "A3:Q495", filled: '$G3<>""' },
    },
  ]);
}

/** The longest tapes wrap onto a second line: four columns of their width would not fit a page. */
const plainColumns: readonly Column[] = [
  ["R. br.", 6, "whole"],
  ["Element", 28, "text"],
  ["Dekor", 48, "text"],
  ["Debljina mm", 9, "whole"],
  ["Naziv dijela", 38, "text"],
  ["Komada", 8, "whole"],
  ["Prva mjera mm", 10, "whole"],
  ["Druga mjera mm", 10, "whole"],
  ["Napomena", 16, "text"],
  ["Prva mjera 1", 28, "centred"],
  ["Prva mjera 2", 28, "centred"],
  ["Druga mjera 1", 28, "centred"],
  ["Druga mjera 2", 28, "centred"],
];

/** Plain cutting list whose tapes are written out. */
export function plainListTemplate(): Uint8Array {
  // The totals stand above the list here, and all five rows down to the head stay frozen and
  // repeat in print. The letters differ from the order form: E is the part name, F the pieces, G
  // and H the measures. The limit of 632 stands in the formulas, the empty rows and the list
  // range, and must be the same in all of them.
  return workbook([
    {
      name: "Krojna lista",
      widths: plainColumns.map(([, width]) => width),
      rows: [
        { number: 1, height: 28, cells: [{ column: "A", style: "title", text: "Krojna lista" }] },
        {
          number: 2,
          cells: [
            {
              column: "A",
              style: "note",
              text: "Prva mjera ide uz god. „ISTI” znači traku u dekoru ploče.",
            },
          ],
        },
        {
          number: 3,
          cells: [
            { column: "E", style: "label", text: "Ukupno komada i površina m²" },
            { column: "F", style: "sumWhole", formula: "SUM(F6:F632)" },
            {
              column: "G",
              style: "sumDecimal",
              formula: "SUMPRODUCT(F6:F632*G6:G632*H6:H632)/1000000",
            },
          ],
        },
        groupRow(4, plainColumns, { A: "Dio", F: "Mjere", J: "Rubne trake" }),
        headRow(5, plainColumns),
        ...emptyRows(plainColumns, 6, 632),
      ],
      merged: ["A4:E4", "F4:I4", "J4:M4"],
      list: { headRows: 5, range: "A6:M632", filled: '$E6<>""' },
    },
  ]);
}

/**
 * Both workbooks are rebuilt in full and replace earlier files of the same name.
 */
export async function writeTemplates(folder: string): Promise<void> {
  const target = join(folder, "templates");
  await mkdir(target, { recursive: true });
  await writeFile(join(target, "veltrano-narudzba-predlozak.xlsx"), orderTemplate());
  await writeFile(join(target, "veltrano-excel-predlozak.xlsx"), plainListTemplate());
}
