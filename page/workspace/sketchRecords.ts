/** A measure guide line. Its fields belong to the guides. */
export interface MeasureGuide {
  id?: string;
  [field: string]: unknown;
}

/** A shape sketched on the floor. Its fields belong to the sketches. */
export interface SketchShape {
  id?: string;
  [field: string]: unknown;
}
