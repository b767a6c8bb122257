import { withoutAccents } from "./withoutAccents";

/**
 * File name stem of a project's or element's name: "Dječja soba 2" gives "Djecja-soba-2".
 * Letters that no accent explains, such as đ, count as other characters.
 */
export function safeFileName(name: string | null | undefined, { keepBlanks = false } = {}): string {
  const plain = withoutAccents(name || "projekt");
  const stem = plain
    .replace(keepBlanks ? /[^\w -]+/g : /[^\w-]+/g, "-")
    .replace(/^[ -]+|[ -]+$/g, "");
  return stem || "projekt";
}
