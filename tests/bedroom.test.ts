/*
 * Furnishes a bedroom in memory, without opening the program, and sends it through every output
 * that a workshop takes from a project. One context is built first and then handed to the layout,
 * the hardware list and the costs, so their results can be compared with one another. The placed
 * pieces serve as the reference: both workbooks must list exactly the same ones.
 */
import { expect, test } from "vitest";
import { newItem } from "../page/editor/newItem";
import { projectKind } from "../page/editor/projectKind";
import type { ElementContext } from "../page/elements/elementFamily";
import { collectJobCosts } from "../page/partlists/costs/costReport";
import { collectProjectHardware, writeHardwareList } from "../page/partlists/hardwareList";
import { layOutProject } from "./samples/layOutProject";
import { contextOf } from "./samples/sampleUnits";
import { enter } from "./samples/sampleWardrobes";

const oak = "H1145 ST10";

/** All in oak, whose grain is locked; furnished through the palette and the forms. */
function furnishBedroom(): ElementContext {
  const context = { ...contextOf(), isGrainLocked: (material: string) => material.includes(oak) };
  const { project } = context;
  // The defaults are replaced as a whole, so whatever is not named here is left unset.
  project.defaults = {
    ...{ corpusMaterial: oak, frontMaterial: oak },
    ...{ roomLength: 5000, roomWidth: 4000, roomHeight: 2600, wallDepth: 100 },
  };
  // The count of items gives a fresh id as long as items are added and none is removed.
  const newId = () => String(project.items.length);
  const add = (kind: string, x: number, z: number, entries: Record<string, string> = {}) => {
    const item = newItem(kind, newId(), { x, z }, { x, z }, project);
    // The item is in the project and selected before its form is filled in. The projectKind calls
    // get no target of their own, so they depend on this selection and on being called in the
    // right order.
    project.items.push(item);
    project.selected = item.id;
    return enter(item, entries, context);
  };
  // Each round stacks a top unit on a lower one. The rod is applied between the two, while the
  // lower unit is still the selected one.
  for (const x of [400, 1200]) {
    add("wardrobeLower", x, -300, { eWidth: "800" });
    projectKind("accessoryRod")?.apply(project, newId);
    // The height above the floor is set afterwards, since add takes only x and z.
    add("wardrobeTop", x, -300, { eWidth: "800", eHeight: "400" }).y = 1880;
  }
  // Both bays must stand by now: the ceiling board expected below is 1600 long, twice the 800 of
  // one unit.
  projectKind("slidingDoors")?.apply(project, newId);
  add("bedFrame", 3000, -1200, { eBedDrawerSide: "left" });
  add("drawerChest", 300, -3000);
  add("doorChest", 900, -3000);
  // One top covers both chests, which stand 600 apart, hence the 1203 expected below.
  projectKind("chestTop")?.apply(project, newId);
  add("tableWithPedestal", 3000, -3500);
  add("mirrorRectangle", 600, -3200);
  return context;
}

test("a bedroom goes through the optimiser, both workbooks, hardware list and costs with its grain kept", async () => {
  const context = furnishBedroom();
  const { groups, placements, readWorkbook } = await layOutProject(context);
  const inOak = groups
    .filter(({ material }) => material.includes(oak))
    .flatMap(({ result }) => result.sheets.flatMap((sheet) => sheet.placements));
  // The size laid along the sheet must be the first size of the piece; a turned piece would show
  // its second size there.
  expect(inOak.filter(({ w, first }) => w !== first)).toEqual([]);

  // The size along the grain, which lies along the sheet, comes first.
  const alongGrain = [
    "Klizna vratnica 1 2250×809",
    "DBS lijevi kliznih vrata 2298×600",
    "Stropna ploča kliznih vrata 1600×200",
    "Bočna stranica 1800×480",
    "Bočna stranica 400×480",
    "Plafon 764×477",
    "Lijeva stranica kreveta 2000×200",
    "Fronta ladice kreveta 1990×190",
    "TOP komode 1203×350",
    "Ploča stola 1400×600",
    "Noga stola 725×550",
  ];
  // The sizes are taken as laid, so a turned door would read 809×2250 and be missed in the
  // comparison.
  const plan = placements.map(({ partName, w, h }) => `${partName} ${w}×${h}`);
  expect(plan).toEqual(expect.arrayContaining(alongGrain));

  const pieces = placements
    .map(({ partName, first, second }) => `${partName} ${first}×${second}`)
    .sort();
  // A row stands for several equal pieces while the layout has one entry for each, so a row with
  // quantity 2 becomes two equal strings.
  const copies = (name: unknown, first: unknown, second: unknown, qty: unknown) =>
    Array<string>(Number(qty)).fill(`${name} ${first}×${second}`);
  const order = readWorkbook("PW");
  // Both sides are sorted, so pieces and their counts must agree but their order is free. The
  // quantity stands in H here and in F in the other workbook.
  expect(order.flatMap(({ G, I, J, H }) => copies(G, I, J, H)).sort()).toEqual(pieces);
  const list = readWorkbook("EXCEL");
  expect(list.flatMap(({ E, G, H, F }) => copies(E, G, H, F)).sort()).toEqual(pieces);
  // The top unit's side is deeper than high; its thick tape is on the upright front edge all the same.
  expect(order.find(({ G, I }) => G === "Bočna stranica" && I === 400)).toMatchObject({
    L: "A",
    M: "M",
    N: "M",
  });

  const hardware = writeHardwareList(collectProjectHardware(context));
  // Each fragment runs to the quote that closes its last value, so a 4 can't be taken for the
  // start of 40. The rod's 1,528 m is two lengths of 764 mm, the same as the Plafon of an 800 wide
  // unit.
  for (const row of [
    '"Garderobni štap";"1,528";"m";"m";"1,9";',
    '"Cosmo profilirana ručka 2,7 m aluminij";"4";',
    '"Kutnik za krevet 130 mm";"4";',
    '"10006634075";"FDS SLIM A+ 450 mm";"3";',
    // The door chest's; the wardrobes have none behind sliding doors.
    '"BLUM CLIP top BLUMOTION šarka 110°";"2";',
  ]) {
    expect(hardware).toContain(row);
  }

  const { entries, problems } = collectJobCosts(groups, context);
  const costed = entries.map(({ label }) => label);
  expect(problems).toEqual([]);
  // Each material that was laid out needs a cost entry; further entries, such as hardware, may
  // stand beside them.
  expect(costed).toEqual(expect.arrayContaining(groups.map(({ material }) => material)));
  expect(costed).toEqual(
    expect.arrayContaining([
      ...["Cleft gornja vodilica 2 m aluminij", "Ogledalo"],
      ...["Kutnik za krevet 130 mm", "FDS SLIM A+ 450 mm"],
    ]),
  );
});
