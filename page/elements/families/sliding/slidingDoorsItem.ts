import type { Grain, ItemFields } from "../../../shell/project/projectRecord";
import { type FieldChecks, is } from "../../../shell/valueChecks";

/** Sliding doors before a run of wardrobes. Their size and place follow from that run. */
export interface SlidingDoorsItem extends ItemFields {
  type: "slidingDoors";
  /** A wardrobe of the run, or a top unit on one. */
  anchorId?: string;
  slidingProfile?: string;
  slidingColor?: string;
  /** The damper's class in kilograms; 0 without one. */
  slidingSoftClose?: number;
  /** As the user chose it; counts while the run allows it. */
  slidingDoorCount?: number;
  corpusMaterial?: string;
  frontMaterial?: string;
  frontGrain?: Grain;
  /** The covered wardrobes and top units, as the last sync found them. */
  sourceIds?: string[];
  /** Why the run can't carry sliding doors at present. */
  slidingError?: string;
}

declare module "../../../shell/project/projectRecord" {
  interface ItemRecords {
    slidingDoors: SlidingDoorsItem;
  }
}

export const storedSlidingDoors = {
  ...{ anchorId: is.text, sourceIds: is.list(is.text), slidingError: is.text },
  ...{ slidingProfile: is.text, slidingColor: is.text },
  ...{ slidingSoftClose: is.sizeOrZero, slidingDoorCount: is.count(1000) },
  ...{ corpusMaterial: is.text, frontMaterial: is.text },
  frontGrain: is.oneOf("vertical", "horizontal"),
} satisfies FieldChecks<SlidingDoorsItem>;
