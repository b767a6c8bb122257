/** Machining choices of one item. Only the hanger changes what is built and cut. */
export interface CncSettings {
  hanger?: "none" | "lama" | "camar807" | "camar806";
  [choice: string]: unknown;
}
