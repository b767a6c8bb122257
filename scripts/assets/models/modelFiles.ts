/*
 * Builds the set of models as a map from request path to parts, without writing any file itself.
 * Two tables hold builder functions under catalogue codes, and a helper returns finished parts for
 * a range of drawer articles. The exported function adds single models by hand, loops over types
 * and lengths, then walks the helper's map and the tables and turns each code into a path.
 */
import { blumModelUrl } from "../../../page/elements/units/drawers/antaroDrawer";
import {
  blind,
  builtInHood,
  chimneyHood,
  cooker,
  cornerHood,
  dishwasher,
  freeFridge,
  fridge,
  gasHob,
  glassHob,
  microwave,
  miniKitchen,
  oven,
  plateHob,
  tableCooker,
  washingMachine,
} from "./appliances";
import * as baskets from "./baskets";
import * as drawers from "./drawers";
import * as handles from "./handles";
import * as legs from "./legs";
import { roomDoorModel, windowModel } from "./room";
import { box, mirrored, type Part } from "./shapes";
import { wardrobeLift, wardrobeRod } from "./wardrobeFittings";

const fourZones = [
  [-145, -110, 90],
  [145, -110, 72],
  [-145, 110, 72],
  [145, 110, 105],
] as const;

/** The two-digit key of the appliance catalogue → its model in the catalogue's size. */
const appliances: Record<string, () => Part[]> = {
  "00": () => chimneyHood([1000, 938, 700], { canopy: "pyramid" }),
  "01": () => chimneyHood([601, 955, 491], { canopy: "pyramid" }),
  "02": () => chimneyHood([600, 988, 490], { canopy: "curved" }),
  "03": () => chimneyHood([597, 787, 512], { canopy: "flat" }),
  "04": () => chimneyHood([900, 962, 490], { canopy: "pyramid" }),
  "05": () => chimneyHood([900, 1066, 490], { canopy: "curved" }),
  "06": () => chimneyHood([900, 969, 630], { canopy: "flat", glass: true }),
  "07": () => glassHob([580, 56, 500], fourZones),
  "08": () => oven([592, 594, 552], { steel: true }),
  "09": () => oven([592, 594, 552], {}),
  "10": () => oven([592, 594, 552], { steel: true, dials: 4 }),
  "11": () => oven([592, 587, 618], { steel: true, dials: 0 }),
  "12": () => oven([592, 594, 552], { dials: 4 }),
  "13": () => oven([594, 594, 613], { steel: true }),
  "14": () => oven([592, 594, 552], { dials: 0 }),
  "15": () => oven([595, 597, 611], { steel: true, dials: 4 }),
  "16": () => fridge([560, 820, 551], [1]),
  "17": () => fridge([540, 872, 540], [1]),
  "18": () => fridge([540, 1217, 540], [1]),
  "19": () => fridge([540, 1440, 540], [0.28, 0.72]),
  "20": () => fridge([540, 1768, 550], [0.38, 0.62]),
  "21": () => dishwasher([448, 818, 584]),
  "22": () => dishwasher([596, 818, 584]),
  "23": () => freeFridge([560, 1000, 514]),
  "24": () => cooker([600, 850, 630], { hob: "gas" }),
  "25": () => cooker([600, 850, 630], { hob: "plates" }),
  "26": () => cooker([500, 850, 630], { hob: "gas" }),
  "27": () => cooker([600, 845, 600], { hob: "glass", steel: true }),
  "28": () => glassHob([600, 50, 510], fourZones),
  "29": () => cornerHood([1485, 900, 510]),
  "30": () => cornerHood([1414, 1096, 953]),
  "31": () => miniKitchen([900, 188, 472]),
  "32": () => tableCooker([580, 342, 417]),
  "33": () => builtInHood([599, 158, 613]),
  "34": () => chimneyHood([597, 420, 597], { canopy: "pyramid" }),
  "35": () => chimneyHood([800, 871, 502], { canopy: "slanted" }),
  "36": () => builtInHood([499, 131, 510]),
  "37": () => builtInHood([599, 158, 613]),
  "38": () => washingMachine([600, 850, 600]),
  "39": () => dishwasher([555, 446, 502], { hidden: true }),
  "40": () =>
    gasHob(
      [580, 71, 290],
      [
        [-150, 15, 50],
        [150, 15, 38],
      ],
    ),
  "41": () => gasHob([300, 67, 292], [[0, 15, 55]]),
  "42": () => cooker([544, 852, 546], { hob: "plates", steel: true }),
  "43": () => oven([555, 446, 475], { steel: true }),
  "44": () =>
    gasHob(
      [740, 89, 511],
      [
        [-230, -70, 36],
        [-230, 130, 48],
        [0, 40, 66],
        [230, -70, 48],
        [230, 130, 36],
      ],
    ),
  "45": () =>
    glassHob(
      [291, 26, 510],
      [
        [0, -100, 72],
        [0, 110, 90],
      ],
    ),
  "46": () =>
    gasHob(
      [290, 48, 510],
      [
        [0, -80, 40],
        [0, 130, 52],
      ],
    ),
  "47": () =>
    plateHob(
      [596, 32, 497],
      [
        [-140, -110, 90],
        [140, -110, 72],
        [-140, 110, 72],
        [140, 110, 90],
      ],
    ),
  "48": () => blind([1500, 1148, 118]),
  "49": () => dishwasher([447, 818, 573]),
  "50": () => dishwasher([597, 818, 566]),
  "51": () => oven([594, 594, 560], { dials: 0 }),
  "52": () => microwave([461, 307, 341]),
  "53": () => oven([594, 594, 560], { steel: true }),
  "54": () => oven([594, 594, 560], { steel: true, dials: 0 }),
  "55": () => oven([594, 594, 560], { steel: true, dials: 6 }),
  "56": () => oven([594, 594, 560], { dials: 6 }),
  "57": () => oven([594, 594, 560], { steel: true, dials: 5 }),
  "58": () => oven([594, 594, 560], { dials: 5 }),
};

/** Article code of the wardrobe range → its model. */
const wardrobeInserts: Record<string, () => Part[]> = {
  "10009702000": () => baskets.wardrobeFrame(464),
  "10009702010": () => baskets.wardrobeFrame(564),
  "10009702020": () => baskets.wardrobeFrame(864),
  "10009702410": () => baskets.jewelleryDrawer(564),
  "10009702500": () => baskets.trouserHolder(),
  "10009702100": () => baskets.rattanBasket(338, 150, 410),
  "10009702110": () => baskets.rattanBasket(438, 150, 410),
  "10009702120": () => baskets.rattanBasket(738, 150, 410),
  "10009702200": () => drawers.wireBasket(340, 155, 383),
  "10009702210": () => drawers.wireBasket(440, 155, 383),
  "10009702220": () => drawers.wireBasket(740, 155, 383),
  "10009702300": () => baskets.shoeBasket(338, 145, 383),
  "10009702310": () => baskets.shoeBasket(438, 145, 383),
  "10009702320": () => baskets.shoeBasket(738, 145, 383),
};

/**
 * Drives three kinds of article at once. A length added here yields five more models: two sides,
 * two runners and one gallery rail.
 */
const antaroLengths = [270, 300, 350, 400, 450, 500, 550];

/**
 * Keys are bare article codes; the caller turns them into paths. The result holds 38 entries:
 * three fixings and five for each of the seven lengths. The parts are built at once, unlike the
 * tables above, whose functions wait until they are called.
 */
function blumArticles(): Map<string, Part[]> {
  const articles = new Map<string, Part[]>([
    ["ZSF.3502.02", drawers.antaroFrontFixing()],
    ["Z30M000S.04", drawers.antaroBackFixing(80)],
    ["Z30D000SL", drawers.antaroBackFixing(88)],
  ]);
  for (const length of antaroLengths) {
    // The letter goes into the code and also picks the mirroring: R passes true and gets mirrored
    // parts. Length 270 gives 378M2702IA-L and 378M2702IA-R for the sides, 578.2701M-L and
    // 578.2701M-R for the runners.
    for (const side of ["L", "R"]) {
      articles.set(`378M${length}2IA-${side}`, drawers.antaroDrawerSide(length, side === "R"));
      articles.set(`578.${length}1M-${side}`, drawers.antaroRunner(length, side === "R"));
    }
    // The rail is 63 mm shorter than the nominal length, and the code carries the shortened
    // number: 270 gives ZRG.207RSIC with a 207 mm rail. It is symmetrical, so it stands outside
    // the side loop and has no L or R variant.
    articles.set(`ZRG.${length - 63}RSIC`, drawers.antaroGallery(length - 63));
  }
  return articles;
}

/** Request path → parts. The path's ending decides which kind of file it becomes. */
export function modelFiles(): Map<string, Part[]> {
  const files = new Map<string, Part[]>();
  // Adding a path twice replaces the earlier parts without an error, so every path has to be
  // unique.
  const add = (path: string, parts: Part[]) => files.set(path, parts);
  add("/models/window.glb", windowModel());
  add("/models/room-door.glb", roomDoorModel());
  add("/models/cabinet-leg.glb", legs.cabinetLeg());
  // The height stands in the path and in the argument, and both must agree. Here the plate's top
  // lies at 65 mm and the pin goes on to 83 mm.
  add("/models/noga-423-h65.glb", legs.pinLeg(65));
  add("/models/noga-423-h80.glb", legs.pinLeg(80));
  add("/models/50x17.glb", legs.levellingFoot());
  add("/models/denver.glb", legs.roundChestLeg());
  add("/models/noga-19612-h100.glb", legs.slantedLeg(100));
  add("/models/noga-19612-h120.glb", legs.slantedLeg(120));
  add("/models/noga-19555-h135.glb", legs.cornerLeg());
  add("/models/led.glb", [box("white", [1000, 12, 8], [0, 0, 0])]);
  add("/models/internal-drawer.glb", drawers.internalDrawer());
  add("/models/pullout-basket.glb", baskets.pulloutBasket());
  add("/models/pullout-column.glb", baskets.pulloutColumn(210, 1900, 460, 5));
  add("/models/wardrobe-rod.glb", wardrobeRod());
  add("/models/wardrobe-lift.glb", wardrobeLift());

  add("/models/handles/gumb.glb", handles.knob());
  add("/models/handles/reling.glb", handles.rail());
  add("/models/handles/ukopna-square.glb", handles.squareRecess());
  add("/models/handles/ukopna-round.glb", handles.roundRecess());
  add("/models/handles/ukopna-oval.glb", handles.ovalRecess());
  add("/models/handles/milano.glb", handles.bowHandle());
  add("/models/handles/madrid.glb", handles.barHandle());
  add("/models/handles/torino.glb", handles.edgeProfile());

  // Four types, six lengths and two motions give 48 files. The path puts the motion first, while
  // the builder takes it last.
  for (const type of ["A", "B", "C", "D"] as const)
    for (const length of [300, 350, 400, 450, 500, 550])
      for (const motion of ["soft", "push"] as const)
        add(
          `/models/axis-pro/${motion}-${type}-${length}.glb`,
          drawers.axisProDrawer(type, length, motion),
        );

  // Registers the parts as built under the plain name and their mirror image under the same name
  // with _L before the ending.
  const addPair = (name: string, parts: Part[]) => {
    add(`/models/metabox/${name}.WRL`, parts);
    add(`/models/metabox/${name}_L.WRL`, mirrored(parts));
  };
  // Length 270 is made just for N and M, so these two get six lengths while K and H get five. That
  // makes 22 pairs or 44 files, for example 320N2700C.WRL and 320N2700C_L.WRL.
  for (const type of ["N", "M", "K", "H"] as const)
    for (const length of [270, 350, 400, 450, 500, 550])
      if (length > 270 || type === "N" || type === "M")
        addPair(`320${type}${length}0C`, drawers.metaboxPair(type, length));
  addPair("ZSF.1700", drawers.metaboxBracket());

  // The path comes from the page's own function, so the page and this map agree as long as both
  // use it.
  for (const [article, parts] of blumArticles()) add(blumModelUrl(article), parts);

  // The builders run here, once for each key. JavaScript walks integer keys such as 10 first, in
  // rising order; 00 to 09 follow because of their leading zero. The map's order therefore differs
  // from the table's, but the paths do not depend on it.
  for (const [key, build] of Object.entries(appliances))
    add(`/models/appliances/corpus-${key}.glb`, build());
  add("/models/baskets/magic-corner.glb", baskets.magicCorner());
  add("/models/baskets/higold-column.glb", baskets.pulloutColumn(650, 2400, 1000, 6));
  // Both baskets use the default pitch of 45. Width 556 leaves 548 between the outer wires, which
  // gives 12 gaps and 13 wires; depth 450 leaves 442 and gives 5 gaps, with wires at the 4 inner
  // places.
  add("/models/baskets/corpus-120.glb", drawers.wireBasket(556, 120, 450));
  add("/models/baskets/corpus-240.glb", drawers.wireBasket(556, 240, 450));
  add("/models/baskets/sige-nuvola-371.glb", baskets.kidneyTray());
  add("/models/baskets/sige-corner-350.glb", baskets.cornerTrays());
  for (const [code, build] of Object.entries(wardrobeInserts))
    add(`/models/baskets/homebox-${code}.glb`, build());
  return files;
}
