/** Where the limits contradict each other, `most` wins. */
export const clamp = (value: number, least: number, most: number): number =>
  Math.min(most, Math.max(least, value));

export const sum = (values: readonly number[]): number =>
  values.reduce((total, value) => total + value, 0);

export const oneDecimal = (value: number): number => Math.round(value * 10) / 10;
export const twoDecimals = (value: number): number => Math.round(value * 100) / 100;
export const threeDecimals = (value: number): number => Math.round(value * 1000) / 1000;

/** Removes the floating-point error that turning and projecting leave in a stored position. */
export const sixDecimals = (value: number): number => Math.round(value * 1e6) / 1e6;

export const toRadians = (degrees: number): number => (degrees * Math.PI) / 180;
export const toDegrees = (radians: number): number => (radians * 180) / Math.PI;
