import type { CabinetItem } from "../../../shell/project/projectRecord";
import { type FieldChecks, is } from "../../../shell/valueChecks";
import { storedCabinet } from "../../storedFields";

/** The drawers of a wardrobe, pedestal or desk, lowest first. */
export interface DrawerStackChoice {
  drawerSystem?: string;
  drawerCount?: number;
  wardrobeDrawerFronts?: number[];
  wardrobeDrawerDepths?: number[];
}

/** `height` is that of the body, without legs or plinth and TOP board; `depth` includes the doors. */
export interface WardrobeItem extends CabinetItem, DrawerStackChoice {
  wardrobeTop?: boolean;
  wardrobeTopThickness?: number;
  wardrobeBase?: "legs" | "plinth";
  wardrobeFullBack?: boolean;
  wardrobeSlope?: boolean;
  /** A positive drop lowers the side at -x. */
  wardrobeSlopeDrop?: number;
  doorsIncludeTop?: boolean;
  /** The wardrobe's own `frontStyle` while sliding doors cover it. */
  slidingFrontBackup?: { present: boolean; value?: CabinetItem["frontStyle"] };
}

export const storedDrawerStack = {
  drawerSystem: is.text,
  drawerCount: is.count(20),
  wardrobeDrawerFronts: is.list(is.number, 20),
  wardrobeDrawerDepths: is.list(is.number, 20),
} satisfies FieldChecks<DrawerStackChoice>;

export const storedWardrobe = {
  ...storedCabinet,
  ...storedDrawerStack,
  ...{ wardrobeTop: is.flag, wardrobeTopThickness: is.sizeOrZero },
  ...{ wardrobeBase: is.oneOf("legs", "plinth"), wardrobeFullBack: is.flag },
  ...{ wardrobeSlope: is.flag, wardrobeSlopeDrop: is.number },
  ...{ doorsIncludeTop: is.flag, dbsIncludeTop: is.flag },
  slidingFrontBackup: is.record({ present: is.flag, value: storedCabinet.frontStyle }),
} satisfies FieldChecks<WardrobeItem>;
