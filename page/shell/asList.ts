/** A stored list as it is, or an empty one where a damaged file has something else in its place. */
export const asList = <Entry>(list: Entry[] | undefined): Entry[] =>
  Array.isArray(list) ? list : [];
