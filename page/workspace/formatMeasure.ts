const measure = new Intl.NumberFormat("hr-HR", { maximumFractionDigits: 2 });

/** A length on a label: "2.400 mm". Never for a field, where the point would be a decimal one. */
export const formatMeasure = (millimetres: number): string => `${measure.format(millimetres)} mm`;

/** A value as the operation readout shows it: at most two decimals after a point. */
export const plainNumber = (value: number): string => `${Math.round(value * 100) / 100 || 0}`;
