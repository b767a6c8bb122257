import type { ElementPartList } from "../../page/elements/partListRecords";

export const round = (size: number): number => Number(size.toFixed(2));

/** One text for each line of a part list: "2 Bočna stranica 560×720". */
export const partTexts = ({ parts }: ElementPartList): string[] =>
  parts.map(({ qty, name, w, h }) => `${qty} ${name} ${round(w)}×${round(h)}`);
