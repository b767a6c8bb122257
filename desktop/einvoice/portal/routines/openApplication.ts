import type { PageTools } from "./createPageTools";

/** Clicks the link to MIKROeRAČUN on ePorezna's home page. False when the page has none. */
export async function openApplication(_nothing: null, { textOf }: PageTools): Promise<boolean> {
  const link = document.getElementById("ctl00_ctl00_cp_cM_hlERacun");
  if (!link || textOf(link) !== "MIKROeRAČUN") return false;
  link.click();
  return true;
}

export async function isApplicationShown(_nothing: null, tools: PageTools): Promise<boolean> {
  const main = document.getElementById("main-content-container");
  if (!main) return false;
  const hasAccount = tools.textOf(main).includes("Osnovni podaci");
  return hasAccount || tools.findButton("Kreiraj novi eRačun", main) !== undefined;
}
