/**
 * File name stem of a project's or element's name: "Dječja soba 2" gives "Djecja-soba-2".
 * Letters that no accent explains, such as đ, count as other characters.
 */
export function safeFileName(name: string | null | undefined, keepBlanks = false): string {
  const plain = (name || "projekt").normalize("NFD").replace(/[\u0300-\u036f]/g, "");
  const stem = plain
    .replace(keepBlanks ? /[^\w -]+/g : /[^\w-]+/g, "-")
    .replace(/^[ -]+|[ -]+$/g, "");
  return stem || "projekt";
}
