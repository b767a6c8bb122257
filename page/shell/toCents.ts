/** Euro as whole cents, halves up. The tolerance lifts halves that a product of decimals leaves too low. */
export const toCents = (euro: number): number => Math.round(euro * 100 + 1e-7);
