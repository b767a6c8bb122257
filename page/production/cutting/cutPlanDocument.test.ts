/*
 * Renders two materials with markup in their texts and checks the number of pages, the repeated
 * header and the escaping.
 */
import { expect, test } from "vitest";
import { layInStrips } from "../../../tests/samples/layInStrips";
import { cutPlanDocument } from "./cutPlanDocument";

test("every sheet has its page, every material its totals, and texts stay texts", () => {
  const groups = ["Hrast", `<img src="x">`].map((material) => layInStrips({ material }, [{}]));
  // Doubles the first material's sheets: its two pages, one page of the second material and two
  // pages of totals make the five sections expected below.
  groups[0]!.result.sheets.push(...groups[0]!.result.sheets);
  const paper = cutPlanDocument({
    ...{ projectName: "<i>Ormar", businessName: "Stolarija & sin", businessLogo: "" },
    ...{ programLogo: 'data:"', groups, drawingOf: () => "<svg/>" },
    // Empty for the second material, so its totals page must fall back on the sentence checked
    // below.
    statisticsOf: (index) => (index === 0 ? "<p>Brojke</p>" : ""),
    cutMetresOf: () => null,
    gaps: ["Isključeno iz optimizacije: 1 od 4 komada.", "Nedostaje element „Vrata <1>”."],
  });
  expect(paper.match(/<section>/g)).toHaveLength(5);
  // The gaps are joined with a space and escaped once, in the header that every section carries.
  expect(paper.match(/: 1 od 4 komada\. Nedostaje element „Vrata &lt;1&gt;”\./g)).toHaveLength(5);
  expect(paper).toContain("<td>2 od 2</td>");
  expect(paper).toContain("<p>Brojke</p>");
  expect(paper).toContain("Statistika nije dostupna.");
  expect(paper).toContain("Stolarija &amp; sin");
  expect(paper).toContain('src="data:&quot;"');
  expect(paper).not.toMatch(/<i>|<img src="x">/);
});
