/*
 * Holds the colours in which the rails, handles and other profiles can be had, each with its
 * article codes, and finds the colour that an item asks for. The settings form offers the ids and
 * names of this table, the item keeps the chosen id, and the hardware list turns that id back into
 * codes.
 */
import type { SlidingDoorsItem } from "./slidingDoorsItem";

/** A colour of rails and profiles, with its Forest Agram codes. */
interface SlidingColor {
  id: string;
  name: string;
  metal: string;
  /** One code for each stock length. */
  upperRail: readonly string[];
  /**
   * The order of the codes is free, as composeRailPieces sorts them by stock length itself.
   */
  lowerRail: readonly string[];
  coverStrip: string;
  handle: { cosmo: string; fiona: string };
  horizontalProfile: string;
}

export const slidingColors: readonly SlidingColor[] = [
  {
    id: "alu",
    name: "Aluminij",
    metal: "#bec3c7",
    upperRail: ["10014640055", "10014640050", "10014640000"],
    lowerRail: ["10014610047", "10014610045", "10014610038"],
    coverStrip: "10014610066",
    handle: { cosmo: "10014610008", fiona: "10014610001" },
    horizontalProfile: "10014610101",
  },
  {
    id: "champagne",
    name: "Champagne",
    metal: "#aaa28b",
    upperRail: ["10014610034"],
    lowerRail: ["10014610054"],
    coverStrip: "10014610076",
    handle: { cosmo: "10014610010", fiona: "10014610009" },
    horizontalProfile: "10014610111",
  },
  {
    id: "black",
    name: "Mat crna",
    metal: "#252729",
    upperRail: ["10014610240"],
    lowerRail: ["10014610250"],
    coverStrip: "10014610260",
    handle: { cosmo: "10014610206", fiona: "10014610200" },
    horizontalProfile: "10014610270",
  },
];

export function slidingColorOf({ slidingColor }: SlidingDoorsItem): SlidingColor {
  // An item without a colour, or with an empty one, gets "alu", the same default that the form
  // shows. An id that the table doesn't have throws.
  const color = slidingColors.find(({ id }) => id === (slidingColor || "alu"));
  if (!color) throw new Error("Boja profila nije u Forest webshopu.");
  return color;
}
