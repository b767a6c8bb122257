// `npx tsx scripts/writeSampleElement.ts [path]` writes an element file for trying the import.
import { writeFileSync } from "node:fs";
import { sampleElement } from "../tests/samples/sampleElement";

const path = process.argv[2] ?? "ogledni-element.vtmodel";
writeFileSync(path, JSON.stringify(sampleElement(), null, 2));
console.log(path);
