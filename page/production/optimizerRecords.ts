/** Groups and pieces that the user leaves out of cutting. */
export interface OptimizerPrefs {
  [field: string]: unknown;
}

/** Material, tape and cutting basis of the last optimisation. */
export interface CostBasis {
  [field: string]: unknown;
}
