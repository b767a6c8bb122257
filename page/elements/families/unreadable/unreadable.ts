import type { UnreadableItem } from "../../../shell/project/unreadableItem";
import { is } from "../../../shell/valueChecks";
import type { ElementFamily } from "../../elementFamily";

function refuse({ reason }: UnreadableItem): never {
  throw new Error(reason);
}

/** A damaged item: it is not drawn, and no list is made while it may hold boards that would be missing. */
export const unreadable = {
  type: "unreadable",
  stored: { reason: is.required(is.text), stored: is.required(is.record()) },
  isCut: true,
  followsOthers: () => true,
  panels: refuse,
  parts: refuse,
} satisfies ElementFamily<UnreadableItem>;
