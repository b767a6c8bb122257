import type { CabinetItem } from "../../../shell/project/projectRecord";
import { type FieldChecks, is } from "../../../shell/valueChecks";
import { storedCabinet } from "../../storedFields";
import { type DrawerStackChoice, storedDrawerStack } from "../wardrobe/wardrobeItem";

/** The settings of a drawer pedestal, whether it stands alone or under a desk. */
export interface PedestalChoice extends DrawerStackChoice {
  legHeight?: number;
  supportSelection?: CabinetItem["supportSelection"];
  pedestalBase?: "legs" | "plinth" | "casters";
  pedestalFullBack?: boolean;
  /** "none", "top" or "central". */
  pedestalLock?: string;
  metaboxHeightType?: string;
  /** The typed fronts count; else all are equally high. */
  pedestalCustomFronts?: boolean;
  /** Which typed fronts are sizes rather than weights. */
  pedestalFixedFronts?: boolean[];
}

/** A drawer pedestal or drawer-door unit. `height` reaches from the floor to the top of the TOP board. */
export interface PedestalItem extends CabinetItem, PedestalChoice {
  pedestalTopThickness?: number;
  drawerFrontRoundDown?: boolean;
  upperDrawerFrontHeight?: number;
  upperDrawerDepth?: number;
}

export const hasCentralLock = ({ model, pedestalLock }: PedestalItem): boolean =>
  model === "WARDROBE_PEDESTAL" && pedestalLock === "central";

export const storedPedestalChoice = {
  ...storedDrawerStack,
  ...{ pedestalBase: is.oneOf("legs", "plinth", "casters"), pedestalFullBack: is.flag },
  ...{ pedestalLock: is.text, metaboxHeightType: is.text, pedestalCustomFronts: is.flag },
  // A list with gaps is stored with nulls.
  pedestalFixedFronts: is.list(is.oneOf(true, false, null), 20),
} satisfies FieldChecks<PedestalChoice>;

export const storedPedestal = {
  ...storedCabinet,
  ...storedPedestalChoice,
  ...{ pedestalTopThickness: is.number, drawerFrontRoundDown: is.flag },
  ...{ upperDrawerFrontHeight: is.number, upperDrawerDepth: is.sizeOrZero },
} satisfies FieldChecks<PedestalItem>;
