/*
 * Builds the form of a chest and applies its choices. The fields show what the layout really
 * yields, such as a drawer count cut down to the height, rather than the raw stored values. A
 * `change` handler writes to the copy it is given and then, where depth may run short, tests that
 * copy and throws a message for the user.
 */
import { formatNumber } from "../../../shell/numbers";
import type { ElementContext } from "../../elementFamily";
import { cabinetForm, openingField } from "../../fields/cabinetFields";
import { drawerColorField } from "../../fields/drawerFields";
import {
  boundedField,
  choiceField,
  countField,
  type FieldGroups,
  type FieldOption,
  type FormField,
  sizeRowFields,
} from "../../fields/formField";
import { type ChestItem, isChest, isDoorChestOrGeberit, withChestPodThickness } from "./chestItem";
import { canBuildChest, doorChestLayout, drawerChestLayout, drawerSystemOf } from "./chestLayout";

type Fields = FormField<ChestItem>[];

export function chestFields(item: ChestItem, context: ElementContext): FieldGroups<ChestItem> {
  const isGeberit = item.model === "ORMARIC_GEBERITA";
  const fronts = isDoorChestOrGeberit(item) ? doorFields(item) : drawerFields(item, context);
  return cabinetForm(item, {
    sizes: sizeRowFields(item),
    fronts: isGeberit ? [...fronts, ...geberitFields(item)] : [...mountFields(item), ...fronts],
    drawerColor:
      item.model === "KOMODA_LADICE"
        ? drawerColorField({ ...item, drawerSystem: drawerSystemOf(item) })
        : [],
  });
}

/**
 * The board under the chests raises the carcass, so its thickness is looked up among the project's
 * items first. It goes onto a further copy and never reaches the edited item.
 */
const fits = (item: ChestItem, { project }: ElementContext) =>
  canBuildChest(withChestPodThickness(item, project.items));

function mountFields(item: ChestItem): Fields {
  const mounts: FieldOption[] = [
    ["floor", "Na nogicama"],
    ["wall", "Viseća"],
  ];
  const mount: FormField<ChestItem> = {
    ...choiceField(item, "eChestMount", "Postavljanje", "chestMount", mounts, "floor"),
    change(copy, mount, context) {
      // The mounting has to be set before the test, because it changes the room for runners:
      // `bodyDepth` less 13 mm when standing, less 21.5 when hanging. A shorter runner is
      // accepted; the choice fails only when nothing can be built.
      setMount(copy, mount === "wall" ? "wall" : "floor");
      if (copy.chestMount === "wall" && !isDoorChestOrGeberit(copy) && !fits(copy, context)) {
        throw new Error("Za viseću komodu s ovim sustavom ladica povećaj ukupnu dubinu.");
      }
    },
  };
  return item.chestMount === "wall" ? [mount, hangingHeightField(item)] : [mount];
}

/** Each mounting remembers its own height. A chest hung for the first time rises by its height. */
function setMount(item: ChestItem, mount: "floor" | "wall"): void {
  const { y = 0, chestMount = "floor" } = item;
  // Without this return, choosing "wall" again would store the hanging height as the floor height.
  if (mount === chestMount) return;
  if (mount === "wall") {
    item.chestFloorY = y;
    // A chest 800 high at y 0 first hangs at 800. Raised to 900, put on the floor and hung again,
    // it returns to 900. `??` respects a remembered 0, while `||` replaces a present y of 0 with
    // the height.
    item.y = item.chestHangingY ?? (y || item.height);
  } else {
    item.chestHangingY = y;
    item.y = item.chestFloorY ?? 0;
  }
  item.chestMount = mount;
}

const hangingHeightField = (item: ChestItem) =>
  boundedField(item, "eChestHangingY", "Visina donjeg ruba od poda (mm)", "y", 0, [0, 10000]);

function doorFields(item: ChestItem): Fields {
  const modes: FieldOption[] = [
    ["single", "1 vrata"],
    ["double", "2 vrata"],
  ];
  if (isChest(item)) modes.push(["flap", "Bife vrata · prema dolje"]);
  // The opening side matters for a single door only: two doors take both sides, and a flap ignores
  // it.
  const isSingle = (item.chestDoorMode ?? "single") === "single";
  return [
    choiceField(item, "eChestDoorMode", "Izvedba vrata", "chestDoorMode", modes, "single", {
      span: 12,
    }),
    ...(isSingle ? [openingField(item, "Strana otvaranja")] : []),
  ];
}

function geberitFields(item: ChestItem): Fields {
  // Shows the count that is built: a clear height of 300 allows 8 shelves, so a stored 12 appears
  // as 8. No panel thickness is needed here, as this cabinet always hangs and its carcass starts
  // at 0.
  const { shelfCount, maxShelves } = doorChestLayout(item);
  return [
    {
      ...countField(item, "eShelfCount", "Broj pomičnih polica", "shelfCount", 2, maxShelves),
      value: formatNumber(shelfCount),
    },
    hangingHeightField(item),
    {
      id: "eGeberitLama",
      label: "LAMA nosači",
      kind: "check",
      value: String(item.cncSettings?.hanger === "lama"),
      span: 12,
      change(copy, checked) {
        copy.cncSettings = { ...copy.cncSettings, hanger: checked === "true" ? "lama" : "none" };
      },
    },
  ];
}

const drawerSystems: readonly FieldOption[] = [
  ["axis-pro-tipon", "AXIS PRO Push to Open"],
  ["fds-slim", "FDS Slim s ručkicama"],
  ["fds-slim-gola", "FDS Slim s GOLA profilom u korpusu"],
];

function drawerFields(item: ChestItem, { project }: ElementContext): Fields {
  // The maximum depends on the system: a carcass 700 high holds 5 drawers with gaps of 3, but 4
  // with profiles, whose gaps of 32 and wider top reveal take up height.
  const { count, maximum, system } = drawerChestLayout(withChestPodThickness(item, project.items));
  const counts = Array.from({ length: maximum || 1 }, (_, k): FieldOption => [k + 1, `${k + 1}`]);
  // When nothing fits, count and maximum are 0; both become 1 so that the list still has an entry
  // to select.
  const shown: ChestItem = { ...item, drawerCount: count || 1, drawerSystem: system };
  return [
    choiceField(shown, "eWardrobeDrawerCount", "Broj ladica", "drawerCount", counts, 1),
    {
      ...choiceField(
        shown,
        "eSlimDrawerSystem",
        "Sustav ladica",
        "drawerSystem",
        drawerSystems,
        system,
      ),
      span: 12,
      change(copy, chosen, context) {
        copy.drawerSystem = chosen;
        copy.fdsOpening = "soft";
        copy.openingType = chosen === "axis-pro-tipon" ? "tipon" : "handle";
        // Runs after the new system is written, since the layout reads it from the copy. On
        // failure the copy already holds the new values, so the caller must drop it.
        if (!fits(copy, context)) {
          throw new Error("Za ovaj sustav ladica povećaj ukupnu dubinu komode.");
        }
      },
    },
  ];
}
