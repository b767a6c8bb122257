/**
 * Controls whose operation is still to come, with the tooltip that says what they will do. Keys as in
 * `Operations`. Whoever brings the operation deletes the line.
 */
export const controlPurposes: Record<string, string> = {
  // header and menus
  // toolbar
  // dialogs
};
