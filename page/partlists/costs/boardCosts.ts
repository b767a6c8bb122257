/*
 * Splits the cost of one optimized material into shares for the board itself, its sawing, its edge
 * tapes and the banding work. recogniseBoards reads the material text and supplier once, settles
 * seller, price and article code, and hands them on in a record that the share builders read and
 * don't change. The seller decides more than the board's price: it also picks the sawing and
 * banding rates and the price list for the tapes. An unknown price stays null up to the share, so
 * that the report can count it as missing and not as free.
 */
import { supplierRows } from "../../materials/database/supplierDatabase";
import {
  elgradBackPanelPrices,
  elgradBoardPrice,
  elgradTapePrice,
  elgradTapeWidths,
  elgradWorktopPrice,
} from "../../materials/elgradPrices";
import { iverpanBillableLength } from "../../materials/iverpanCatalog";
import {
  readMaterialText,
  readTapeText,
  splitSupplierPrefix,
  writtenThicknessMm,
} from "../../materials/materialText";
import { lookupBoardStock, worktopFactoryFormat } from "../../materials/stockSheet";
import {
  type BoardMatch,
  lookupContyBoardPrice,
  lookupContyEdgeTape,
  lookupElgradArticle,
  lookupIverpanBoardByArea,
  lookupIverpanBoardByLength,
  lookupIverpanEdgeTape,
  type SupplierPriceMatch,
} from "../../materials/supplierPrices";
import type { OptimizedGroup } from "../../production/cutting/cuttingRecords";
import { formatNumber } from "../../shell/numbers";
import { billableMaterial } from "./billableMaterial";
import type { CostShare } from "./costEntries";
import { cuttingRate, edgeBandingRate, measureSheets } from "./cuttingRates";
import { estimateSawMetres } from "./measureSawCuts";
import { sumEdgeTapes } from "./sumEdgeTapes";

/** The costs of one material: board, sawing, edge tapes and banding. */
export function boardCosts(group: OptimizedGroup): CostShare[] {
  const boards = recogniseBoards(group);
  return [boardShare(boards), ...cuttingShare(boards), ...edgeShares(boards)];
}

interface Boards {
  group: OptimizedGroup;
  /** Part of the lines' keys. */
  materialKey: string;
  /** Whose prices count, as the lines name it. */
  seller: string;
  /**
   * Empty when the material text has no known code. A tape that names no decor of its own takes
   * this one.
   */
  decor: string;
  /**
   * Null when the text states none. Readers put in their own default: 0 mm for rates, 38 mm for
   * the article lookup, 3 mm for sawn hardboard.
   */
  thickness: number | null;
  isWorktop: boolean;
  isHardboard: boolean;
  price: number | null;
  supplierCode: string;
  /** An article sold by the running metre. */
  soldByLength: BoardMatch | null;
}

function recogniseBoards(group: OptimizedGroup): Boards {
  const { material, sheetHeight, whiteBack } = group;
  const supplier = (group.supplier ?? "").trim();
  const decor = readDecorCode(material);
  const thickness = writtenThicknessMm(material);
  // The prefix in the material text is enough, even where the group names another supplier.
  const isIverpan = supplier === "Iverpan" || /^iverpan\s*·/i.test(material);
  const iverpanRows = supplierRows("iverali::Iverpan");
  const byLength = isIverpan ? lookupIverpanBoardByLength(material, iverpanRows) : null;
  const isFactoryFormat = supplier.includes(worktopFactoryFormat().supplier);
  const isWorktop =
    byLength !== null ||
    isFactoryFormat ||
    /radna plo[čc]a|zidna obloga|zidni panel/i.test(material);
  const isHardboard = whiteBack === true || /lesonit|\bHDF\b/i.test(material);

  const boardPrice = elgradBoardPrice(decor, thickness ?? 0);
  const worktopPrice = isWorktop
    ? elgradWorktopPrice(decor, sheetHeight ?? 0, thickness ?? undefined)
    : null;
  // Evidence for a board whose group names no real supplier: it is hardboard, or its decor has a
  // price in the tables.
  const mayBeElgrad = isHardboard || boardPrice !== null || worktopPrice !== null;
  // A named supplier or the factory format settles it alone. An empty or "zadano" supplier also
  // needs the evidence above; without it such a board keeps its supplier text as seller.
  const isElgrad =
    !isIverpan &&
    (/elgrad/i.test(supplier) ||
      isFactoryFormat ||
      (mayBeElgrad && (supplier === "" || /zadano/i.test(supplier))));

  // The article's price per metre holds for its full width, so the sheet height must equal the
  // smaller side of the format. With another height there is no match, and a worktop of this
  // supplier ends without a price.
  const soldByLength =
    byLength?.formatMm && Math.min(...byLength.formatMm) === sheetHeight ? byLength : null;
  const isPlainBoard = !whiteBack && !isWorktop;
  let match: SupplierPriceMatch | null = soldByLength;
  if (supplier === "Conty" && isPlainBoard) {
    match = lookupContyBoardPrice(material, supplierRows("iverali::Conty"));
  } else if (isIverpan && isPlainBoard) {
    // Nothing is lost by overwriting: a plain board is no worktop, so byLength and soldByLength
    // are null here.
    match = lookupIverpanBoardByArea(material, iverpanRows);
  }

  const hardboard = hardboardKind(material);
  const described = decor && thickness ? `${decor} ${formatNumber(thickness)} mm` : decor;
  // Hardboard of an unrecognised kind gets an empty code, not a bare "HDF". "Lesonit 8 mm" becomes
  // "HDF bijeli".
  const ownCode = isHardboard ? hardboard && `HDF ${hardboard}` : described;
  // As for its sheet, a board without a known supplier is looked up in Elgrad's table.
  if (!isIverpan && supplier !== "Conty" && !whiteBack) {
    // Three readings of the decor are offered, since the list may write it in another way than the
    // material text. Worktops are sought by the metre and must have the width of the sheet; other
    // boards are sought by area, without a condition on width.
    match = lookupElgradArticle(
      {
        code: ownCode,
        decors: [
          readMaterialText(material)?.decor ?? "",
          decor,
          splitSupplierPrefix(material).decor,
        ],
        unit: isWorktop ? "m" : "m²",
        thicknessesMm: [thickness ?? 38],
        ...(isWorktop && { suitsWidth: (width) => width === sheetHeight }),
      },
      supplierRows("iverali::Elgrad"),
    );
  }
  let price: number | null = null;
  // Today's price: the layout has that of its own time.
  const panel = whiteBack ? lookupBoardStock(material, supplier) : null;
  // A stock panel that is found ends the search even if it has no price: the line then asks for
  // one and doesn't borrow that of an article. After it comes the matched article, and the price
  // tables are the last resort.
  if (panel) price = panel.unitPrice ?? null;
  else if (match) price = match.unitPrice;
  else if (isElgrad && isHardboard) price = elgradBackPanelPrices[hardboard] ?? null;
  else if (isElgrad) price = isWorktop ? worktopPrice : boardPrice;

  // White-backed boards carry the supplier in their key, except for one seller, so that equal
  // names from two suppliers don't add up to one line.
  return {
    group,
    materialKey: whiteBack && supplier !== "Elgrad" ? `${material}::${supplier}` : material,
    seller: isIverpan ? "Iverpan" : isElgrad ? "Elgrad" : supplier,
    decor,
    thickness,
    isWorktop,
    isHardboard,
    price,
    supplierCode: panel ? (panel.stockCode ?? "") : (match?.supplierCode ?? ownCode),
    soldByLength,
  };
}

/** "W960 ST7" as Elgrad's lists write it; empty when the text names no such decor. */
function readDecorCode(material: string): string {
  // The full code with its surface is tried first, then the shorter kinds. "u702 pm sjaj 18 mm"
  // gives "U702 PM".
  const code =
    /\b[WUFH]\d+\s+(?:ST\d+|SM|PM|PG|TM\d+)/i.exec(material) ??
    /\b(?:B\d{3}|F[A-D]\d{2}|LS\d{2}|\d{3,4}\s+(?:OV|VL|OW|LX|V\.S\.))/i.exec(material);
  return code?.[0].toUpperCase() ?? "";
}

/** Key of the hardboard in Elgrad's list; of several words that name one, the first here counts. */
function hardboardKind(material: string): string {
  // The general words stand last, because they occur beside the specific ones: "Lesonit crni" is
  // black, and "Lesonit" alone counts as white.
  const kinds: [RegExp, string][] = [
    [/obostrano/i, "bijeli_obostrano"],
    [/lakiran/i, "bijeli_za_lakiranje"],
    [/crn/i, "crni"],
    [/sirov/i, "sirovi"],
    [/antracit|svijetlo siv/i, "svijetlo_sivi_antracit"],
    [/bijel|lesonit/i, "bijeli"],
  ];
  return kinds.find(([words]) => words.test(material))?.[1] ?? "";
}

function boardShare(boards: Boards): CostShare {
  const { group, materialKey, isWorktop, soldByLength } = boards;
  const { qty, unit } = billableMaterial(group, isWorktop);
  return {
    kind: `material:${materialKey}`,
    label: group.material,
    qty: iverpanBillableLength(qty, soldByLength),
    unit,
    unitPrice: boards.price,
    supplier: boards.seller,
    supplierCode: boards.supplierCode,
  };
}

/**
 * Without measurable cuts there is no line at all, whereas a measured 0 m still makes a share,
 * which sumCostShares drops.
 */
function cuttingShare(boards: Boards): CostShare[] {
  const { group, materialKey, seller, thickness, isWorktop, isHardboard } = boards;
  const metres = isWorktop ? estimateSawMetres(group) : measureSheets(group.result);
  if (metres === null) return [];
  // Hardboard without a plausible thickness is the usual 3 mm back.
  const sawnMm = isHardboard && !(thickness && thickness <= 8) ? 3 : (thickness ?? 0);
  // cuttingRate knows a worktop by its words alone. The prefix gives it those words when the board
  // was recognised by its format or article.
  const text = isWorktop ? `Radna ploča ${group.material}` : group.material;
  const size = thickness === null ? "" : ` ${formatNumber(thickness)} mm`;
  return [
    {
      kind: `cut:${materialKey}`,
      label: isWorktop ? "Usluga krojenja radne ploče" : `Usluga krojenja${size}`,
      qty: metres,
      unit: "m",
      unitPrice: cuttingRate(sawnMm, text, seller),
      supplier: seller,
      supplierCode: "",
    },
  ];
}

function edgeShares(boards: Boards): CostShare[] {
  const { group, seller, thickness } = boards;
  const { material } = group;
  // Shortens the label only: "W960 ST7 18 mm" becomes "W960 ST7". The kind keeps the full
  // material, so tapes of two thicknesses stay on separate lines.
  const board = material.replace(/\s*\d+(?:[.,]\d+)?\s*mm$/i, "");
  // A tape makes two shares over the same metres: the tape as goods and the work of banding.
  return sumEdgeTapes([group]).flatMap(({ name, family, metres }): CostShare[] => {
    // Null is passed on as such; the default of 1 mm in edgeBandingRate applies to undefined
    // alone.
    const tapeMm = readTapeText(name)?.thicknessMm ?? null;
    const share = { qty: metres, unit: "m", supplier: seller };
    return [
      {
        ...share,
        kind: `edge:${material}:${name}`,
        label: `${board} ${name}`,
        ...priceTape(boards, name),
      },
      {
        ...share,
        kind: `edgeService:${material}:${name}`,
        label: `Usluga kantiranja ${name}`,
        unitPrice: edgeBandingRate(thickness ?? 0, family, tapeMm, seller),
        supplierCode: "",
      },
    ];
  });
}

function priceTape(boards: Boards, name: string): Pick<CostShare, "unitPrice" | "supplierCode"> {
  const { group, seller } = boards;
  // Sellers without a tape lookup of their own, unknown ones included, are handled here too;
  // priceElgradTape withholds its list price and code from them.
  if (seller !== "Conty" && seller !== "Iverpan") return priceElgradTape(name, boards);
  const match =
    seller === "Conty"
      ? lookupContyEdgeTape(group.material, name, supplierRows("iverali::Conty"))
      : lookupIverpanEdgeTape(group.material, name, supplierRows("iverali::Iverpan"));
  return { unitPrice: match?.unitPrice ?? null, supplierCode: match?.supplierCode ?? "" };
}

/** A tape in another decor than its board is that decor's article. */
function priceElgradTape(name: string, { group, seller, decor: boardDecor, thickness }: Boards) {
  const tape = readTapeText(name);
  const boardMm = thickness ?? 0;
  const decor = tape?.decor || boardDecor;
  const tapeMm = tape?.thicknessMm ?? 0;
  const size = elgradTapeSize(decor, tapeMm, boardMm);
  const isMelamine = /^MEL/i.test(name);
  // Melamine has a list price in this one size.
  const isListed = seller === "Elgrad" && (!isMelamine || size === "0.4/23");
  const listed = isListed ? elgradTapePrice(decor, size) : null;
  const code = decor && (isMelamine ? `${decor} ${size}` : `${decor} ABS ${size}`.trim());
  // A listed tape also limits the articles that may replace it: with "0.8/23" on an 18 mm board,
  // widths from 18 to 23 mm suit. Without a list price there is no upper limit.
  const widest = listed === null ? Number.POSITIVE_INFINITY : Number(size.split("/")[1]);
  // The thickness is sought both as written and as sold, so a 1 mm tape also finds a 0.8 mm
  // article.
  const own = lookupElgradArticle(
    {
      code,
      decors: [tape?.decor || (readMaterialText(group.material)?.decor ?? ""), decor],
      unit: "m",
      thicknessesMm: [tapeMm, elgradTapeThickness(tapeMm)],
      family: isMelamine ? "MEL" : "ABS",
      suitsWidth: (width) => width >= boardMm && width <= widest,
    },
    supplierRows("iverali::Elgrad"),
  );
  if (own) return own;
  // ABS keeps its code even without a price, so that it can still be ordered by it; melamine needs
  // the listed price.
  const isNamed = seller === "Elgrad" && (!isMelamine || listed !== null);
  return { unitPrice: listed, supplierCode: isNamed ? code : "" };
}

/** Elgrad sells ABS 1 as 0.8 mm. */
const elgradTapeThickness = (tapeMm: number) => (tapeMm <= 0.5 ? 0.4 : tapeMm <= 1 ? 0.8 : tapeMm);

/** Thickness and width of Elgrad's narrowest tape that covers the board; empty when there is none. */
function elgradTapeSize(decor: string, tapeMm: number, boardMm: number): string {
  // An unknown tape thickness arrives as 0 and has no size.
  if (tapeMm <= 0) return "";
  const thickness = elgradTapeThickness(tapeMm);
  const covering = elgradTapeWidths(thickness)
    .filter((width) => width >= boardMm)
    .map((width) => `${thickness}/${width}`);
  const isListed = (size: string) => elgradTapePrice(decor, size) !== null;
  // A wider tape that has a price in this decor goes before a narrower one that has none. If no
  // width has one, the first that covers the board still gives a size for the code.
  return covering.find(isListed) ?? covering[0] ?? "";
}
