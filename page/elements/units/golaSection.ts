/** Section of the handle-less profiles: the L lies under the worktop, the C between two fronts. */
export const golaSection = (profile: "L" | "C") => ({
  height: profile === "C" ? 66.4 : 49,
  depth: 17,
  wall: 2,
});
