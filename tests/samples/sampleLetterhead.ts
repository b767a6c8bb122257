import { readFileSync } from "node:fs";
import type { Letterhead } from "../../page/production/pdf/pageHeaders";

/** Of a business without a name or logo of its own. */
export const sampleLetterhead: Letterhead = {
  business: {},
  projectName: "",
  programLogo: `data:image/png;base64,${readFileSync("assets/veltrano-logo.png", "base64")}`,
  today: new Date(),
};
