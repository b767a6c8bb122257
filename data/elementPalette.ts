/** One drawing of the palette's small front views; see `paletteIcons`. */
export type PaletteVisual =
  | "drawers3"
  | "drawers2"
  | "drawers1"
  | "door"
  | "doubleDoor"
  | "sink"
  | "blindCorner"
  | "roomCorner"
  | "diagonal"
  | "dishwasher"
  | "upper"
  | "upperDouble"
  | "flap"
  | "upperCorner"
  | "upperRoomCorner"
  | "upperDiagonal"
  | "fridge"
  | "pantry"
  | "oven"
  | "wardrobe"
  | "slope"
  | "wardrobeDrawers"
  | "top"
  | "sliding"
  | "open"
  | "board"
  | "upright"
  | "slab"
  | "plinth"
  | "bed"
  | "table"
  | "tablePedestal"
  | "tableVanity"
  | "metalTable"
  | "pedestalTable"
  | "basket"
  | "column"
  | "led"
  | "rod"
  | "lift"
  | "mirror"
  | "mirrorRound"
  | "mirrorSemi"
  | "bulb"
  | "wall"
  | "window"
  | "roomDoor"
  | "box";

/**
 * The same `kind` may stand in more than one category: `accessoryDbs` is offered under "Dodatci za
 * kuhinje" and again under "Dodatci za ormare". Code that searches the whole palette by `kind` can
 * therefore meet it twice, and a list over all categories that needs unique keys must add the
 * category to the kind.
 */
export interface PaletteEntry {
  /** The kind that is passed to `addElement`. */
  kind: string;
  /**
   * Not a key: "DBS" is the name of both `chestDbs` and `accessoryDbs`, so two entries can only be
   * told apart by `kind`. A name can be reworded in its row without touching the kind or the
   * drawing.
   */
  name: string;
  /**
   * Several kinds may share one drawing: `doorcab`, `golaDoor1` and `geberitCabinet` all use
   * "door". Unlike `kind`, which accepts any string, this field is a closed union, so a misspelt
   * drawing fails to compile while a misspelt kind passes the type check.
   */
  visual: PaletteVisual;
}

/**
 * The position in the tuple decides the meaning, and the labels only document it. Kind and name
 * are both strings, so swapping them still compiles; a kind or name put in the third place
 * doesn't, as it isn't in the union. The rows in `builtInPalette` are checked directly against
 * this type, so "drawers3" keeps its literal type there and needs no `as const`.
 */
type Rows = readonly (readonly [kind: string, name: string, visual: PaletteVisual])[];

/**
 * Turns each short row into an object and keeps the order of the rows: `["cabinet3", "D60 3L",
 * "drawers3"]` becomes `{ kind: "cabinet3", name: "D60 3L", visual: "drawers3" }`. It must stand
 * above `builtInPalette`, which calls it while the module loads; a `const` function below that
 * point would not be initialised yet and the import would throw. Each call makes new objects, so
 * the two `accessoryDbs` entries are equal but not identical.
 */
const entries = (rows: Rows): PaletteEntry[] =>
  rows.map(([kind, name, visual]) => ({ kind, name, visual }));

/** Everything that the palette offers by itself, by category. */
export const builtInPalette: Readonly<Record<string, readonly PaletteEntry[]>> = {
  Kuhinja: entries([
    ["cabinet3", "D60 3L", "drawers3"],
    ["cabinet2", "D60 2D", "drawers2"],
    ["doorcab", "D60 vrata", "door"],
    ["sinkCab", "D60 sudoper", "sink"],
    ["lowerCorner", "DK 900 slijepi kutni", "blindCorner"],
    ["lowerCornerSink", "D kut slijepi sudoper", "blindCorner"],
    ["lowerCorner90", "D kut 90°", "roomCorner"],
    ["lowerCornerDiagonal", "D kut dijagonalni", "diagonal"],
    ["dishwasher", "D60 perilica", "dishwasher"],
    ["upper1", "G60 1V", "upper"],
    ["upper2", "G60 2V", "upperDouble"],
    ["upperFlap", "G60 otklopni", "flap"],
    ["upperCorner", "GK 700 slijepi kutni", "upperCorner"],
    ["upperCorner90", "G kut 90°", "upperRoomCorner"],
    ["upperDiagonal", "GKD 650 × 650", "upperDiagonal"],
    ["highFridge", "HL", "fridge"],
    ["highPantry", "VR", "pantry"],
    ["highOven", "Peć+MIC", "oven"],
  ]),
  "Kuhinja GOLA": entries([
    ["golaCabinet3", "GOLA D60 3L", "drawers3"],
    ["golaCabinet2", "GOLA D60 2L", "drawers2"],
    ["golaDoor1", "GOLA D60 1V", "door"],
    ["golaDoor2", "GOLA D60 2V", "doubleDoor"],
    ["golaSink", "GOLA D60 sudoper", "sink"],
    ["golaDishwasher", "GOLA perilica", "dishwasher"],
    ["golaLowerCorner", "GOLA DK 900", "blindCorner"],
    ["golaLowerCorner90", "GOLA D kut 90°", "roomCorner"],
    ["golaUpper1", "GOLA G60 1V", "upper"],
    ["golaUpper2", "GOLA G60 2V", "upperDouble"],
    ["golaUpperFlap", "GOLA G60 otklopni", "flap"],
    ["golaUpperCorner", "GOLA GK 700", "upperCorner"],
    ["golaUpperCorner90", "GOLA G kut 90°", "upperRoomCorner"],
    ["golaUpperDiagonal", "GOLA GKD 650 × 650", "upperDiagonal"],
    ["golaHighFridge", "GOLA HL", "fridge"],
    ["golaHighPantry", "GOLA VR", "pantry"],
    ["golaHighOven", "GOLA Peć+MIC", "oven"],
  ]),
  Ormari: entries([
    ["wardrobeLower", "Ormar donji", "wardrobe"],
    ["wardrobeSlope", "Ormar za kosinu", "slope"],
    ["wardrobeLowerDrawers", "Ormar donji s ladicama", "wardrobeDrawers"],
    ["wardrobeTop", "Ormar nadogradnja", "top"],
  ]),
  "Klizni ormari": entries([
    ["slidingDoors", "Klizna vrata", "sliding"],
    ["slidingLower", "Klizni ormar donji", "open"],
    ["slidingTop", "Klizni ormar nadogradnja", "top"],
  ]),
  Komode: entries([
    ["drawerChest", "Komoda sa ladicom", "drawers1"],
    ["doorChest", "Komoda s vratima", "door"],
    ["chestTop", "TOP komode", "board"],
    ["chestBottom", "Pod komode", "board"],
    ["chestDbs", "DBS", "upright"],
  ]),
  "Ormarić geberita": entries([["geberitCabinet", "Ormarić Geberita", "door"]]),
  "Kupaonski elementi": entries([["bathroomBase", "Kupaonska baza", "drawers1"]]),
  Kreveti: entries([["bedFrame", "Krevet", "bed"]]),
  "Stol od iverala": entries([
    ["tableWithPedestal", "Stol sa ladičarom", "tablePedestal"],
    ["vanityTable", "Toaletni stolić", "tableVanity"],
    ["chipboardTable", "STOL", "table"],
  ]),
  "Dodatci za kuhinje": entries([
    ["accessoryBasket", "Izvlačna košara", "basket"],
    ["accessoryColumn", "Izvlačna kolona", "column"],
    ["accessoryDbs", "DBS", "upright"],
    ["accessoryLedSide", "LED rasvjeta", "led"],
    ["worktop38", "Radna ploča 38 mm", "slab"],
    ["worktop20", "Radna ploča 20 mm", "slab"],
    ["kitchenPlinth", "Cokl", "plinth"],
    ["doubleBottom", "Dupli pod", "board"],
  ]),
  "Dodatci za ormare": entries([
    ["accessoryRod", "Garderobni štap", "rod"],
    ["accessoryLift", "Garderobni lift", "lift"],
    ["accessoryDbs", "DBS", "upright"],
  ]),
  Dodatci: entries([
    ["singlePanel", "Ploča", "upright"],
    ["mirrorRectangle", "Pravokutno ogledalo", "mirror"],
    ["mirrorRound", "Okruglo ogledalo", "mirrorRound"],
    ["mirrorSemi", "Polukružno ogledalo", "mirrorSemi"],
    ["vanityBulb", "Žarulja Ø50 mm", "bulb"],
    ["projectWall", "Zid", "wall"],
    ["projectWindow", "Prozor", "window"],
    ["projectDoor", "Vrata", "roomDoor"],
  ]),
  "Blažič metalna galanterija": entries([
    ["blazic_miha", "MIHA", "metalTable"],
    ["blazic_igor", "IGOR", "metalTable"],
    ["blazic_mihap", "MIHA PLUS", "metalTable"],
    ["blazic_bor", "BOR", "metalTable"],
    ["blazic_lea", "LEA", "metalTable"],
    ["blazicMax300", "MAX Ø300", "pedestalTable"],
    ["blazicMax400", "MAX Ø400", "pedestalTable"],
  ]),
  Ladičar: entries([
    ["drawerPedestal", "Ladičar", "drawers3"],
    ["drawerDoorCabinet", "Ormarić s ladicom", "door"],
  ]),
};
