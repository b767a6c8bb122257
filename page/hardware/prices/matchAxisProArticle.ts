/*
 * Matches a line to an AXIS PRO article by code or, without a code, by the drawer's name and
 * colour. The line is copied, not changed, and gets the article's data first, then its price if
 * one is known. Lines without a match are returned as they came.
 */
import type { HardwareLine } from "../../elements/partListRecords";
import {
  type AxisProArticle,
  axisProBackHeight,
  axisProDrawerCatalog,
} from "../catalogs/axisProArticles";
import { shopLink } from "./shopLink";

/** Completes a line of AXIS PRO drawers with its article; other lines stay as they are. */
export function matchAxisProArticle(
  line: HardwareLine,
  { drawerColor }: { drawerColor?: string } = {},
): HardwareLine {
  // A code must match exactly and is not backed up by the name; the colour matters only for the
  // search by name, where a missing or empty one means white.
  const article = line.code
    ? axisProDrawerCatalog.find(({ code }) => code === line.code)
    : findByName(line.name, drawerColor || "white");
  if (!article) return line;
  const { code, supplier, manufacturer, unit, mpc, checkedAt } = article;
  // Complete as it stands for an article without a price; a known price overwrites `status` below.
  const matched: HardwareLine = {
    ...line,
    code,
    supplier,
    manufacturer,
    catalogName: article.name,
    catalogSource: shopLink("Eurolam", article.sourceUrl) || "Eurolam webshop",
    catalogConfirmed: true,
    unit,
    priceUnit: unit,
    status: "Kataloška šifra potvrđena; cijena nije navedena u katalogu",
  };
  // Only null means unpriced; an `mpc` of 0 would be taken as a price.
  if (mpc === null) return matched;
  return {
    ...matched,
    unitPrice: mpc,
    priceConfirmed: true,
    priceSource: "Eurolam webshop MPC s PDV-om",
    status: `Šifra i MPC potvrđeni u Eurolam webshopu; ${checkedAt}`,
  };
}

function findByName(name: string, drawerColor: string): AxisProArticle | undefined {
  // The whole name must fit: "GTV AXIS PRO Push to Open B 450 mm" gives push, B and 450, and
  // without the middle words the motion is soft.
  const drawer = /^GTV AXIS PRO( Push to Open)? ([A-D]) (\d+) mm$/i.exec(name);
  if (!drawer) return undefined;
  const motion = drawer[1] ? "push" : "soft";
  // The pattern ignores case, so the letter is capitalised before its height is looked up.
  const height = axisProBackHeight(drawer[2].toUpperCase());
  const length = Number(drawer[3]);
  // All four properties must agree; if several articles do, the first in the catalogue is taken.
  return axisProDrawerCatalog.find(
    (article) =>
      article.height === height &&
      article.length === length &&
      article.motion === motion &&
      article.color === drawerColor,
  );
}
