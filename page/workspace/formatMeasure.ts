const measure = new Intl.NumberFormat("hr-HR", { maximumFractionDigits: 2 });

/** A length on a label: "2.400 mm". Never for a field, where the point would be a decimal one. */
export const formatMeasure = (millimetres: number): string => `${measure.format(millimetres)} mm`;
