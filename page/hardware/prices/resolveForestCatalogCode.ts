import type { HardwareLine } from "../../elements/partListRecords";
import {
  findSlimRunnerSet,
  forestCatalogByCode,
  forestCatalogSource,
} from "../catalogs/forestHardwareCatalog";

/** The details that a general article name leaves open. */
export interface ForestCodeContext {
  drawerColor?: string;
  drawerCount?: number;
  /** Height of a drawer pedestal without legs and top. */
  bodyHeight?: number;
  legHeight?: number | string;
}

const codeConfirmed = "Kataloška šifra potvrđena; cijena nije navedena u katalogu";

const legCodes: Readonly<Record<number, string>> = {
  65: "10014101040",
  80: "10014101050",
  100: "10114100200",
  120: "10114100204",
  150: "10114100202",
};

/**
 * Completes a line from the Forest Agram catalogue: a known code gets its name and source, a general
 * name its code. What is not found stays as it is.
 */
export function resolveForestCatalogCode(
  line: HardwareLine,
  context: ForestCodeContext = {},
): HardwareLine {
  if (line.code) {
    const isForest = ["", "Nije odabran", "Forest Agram"].includes(line.supplier ?? "");
    return isForest ? withArticle(line, line.code) : line;
  }
  const found = codeByName(line.name, context);
  return found?.code ? withArticle(line, found.code, found) : line;
}

function withArticle(
  line: HardwareLine,
  code: string,
  found?: { code?: string; status: string },
): HardwareLine {
  const article = forestCatalogByCode(code);
  if (!article) return line;
  return {
    ...line,
    ...found,
    supplier: "Forest Agram",
    catalogName: article.name,
    catalogSource: forestCatalogSource(article),
    catalogConfirmed: true,
  };
}

function codeByName(
  name: string,
  { drawerColor = "", drawerCount = 0, bodyHeight = 0, legHeight }: ForestCodeContext,
): { code?: string; status: string } | null {
  switch (name) {
    case "Centralna bravica s ključem i spojna šipka za sve ladice": {
      // The lock's rod reaches over four drawers and 600 mm.
      const fits = drawerCount >= 1 && drawerCount <= 4 && bodyHeight > 0 && bodyHeight <= 600;
      if (!fits) return null;
      return {
        code: "10003240500",
        status:
          "HB-08: kataloška šifra potvrđena; kompatibilnost s METABOX-om i CNC pozicija nisu potvrđeni",
      };
    }
    case "Bravica samo gornje ladice":
    case "Bravica za ladicu":
      return {
        code: "10003240000",
        status: "HB-01 lijeva: kataloška šifra potvrđena; CNC pozicija nije potvrđena",
      };
    case "Nogica namještaja":
      return { code: legCodes[Number(legHeight)], status: codeConfirmed };
  }
  const runners = /^FDS SLIM (A\+|A|B|C) (\d+) mm$/.exec(name);
  if (!runners) return null;
  const set = findSlimRunnerSet(runners[1], Number(runners[2]), drawerColor);
  return { code: set?.code, status: codeConfirmed };
}
