/*
 * Describes the form for tall units: fridge, pantry and oven. Each of the three gathers its own
 * fields and passes them to a common form, which adds the sizes, the profile settings and the
 * opening type. Fields are rebuilt from the item, so one choice can hide, replace or lock others.
 * Changes are written to a copy of the item, and an impossible one is refused by throwing an error
 * with a message in the form's language.
 */
import type { CabinetItem, Side } from "../../../shell/project/projectRecord";
import { cabinetForm, legField, openingField, openingTypeField } from "../../fields/cabinetFields";
import { drawerColorField, drawerSystemField, runnerLengthField } from "../../fields/drawerFields";
import {
  choiceField,
  countField,
  type FieldGroups,
  type FieldOption,
  type FormField,
  measureField,
  readSize,
  sizeField,
} from "../../fields/formField";
import { storedSides } from "../../sides";
import { hasOvenGola, hasVerticalGola, verticalGolaSides } from "../../units/verticalGola";
import { liftSystemField } from "../upper/upperFields";
import { leastFridgeHeight, lowerDoorHeight } from "./highUnits";
import { leastOvenHeight, ovenLowerZone } from "./ovenHousing";

type Fields = FormField<CabinetItem>[];

/**
 * Stored value first, then the label shown.
 */
const golaKinds: readonly FieldOption[] = [
  ["none", "Bez profila"],
  ["L", "GOLA L"],
  ["C", "GOLA C"],
];

export function highFridgeFields(item: CabinetItem): FieldGroups<CabinetItem> {
  return highForm(item, [
    lowerDoorField(item),
    measureField(
      item,
      "eFridgeHeight",
      "Visina hladnjaka / aparata",
      "fridgeHeight",
      1775,
      [500, 2050],
    ),
    openingField(item, "Otvaranje vrata"),
  ]);
}

export function highPantryFields(item: CabinetItem): FieldGroups<CabinetItem> {
  // Only the fields of the chosen interior are shown. The pull-out column has no entry here and so
  // adds none.
  const inside: Record<string, Fields> = {
    drawers: [
      countField(item, "eInternalDrawerM", "Unutarnje ladice M", "internalDrawerM", 0, 10),
      countField(item, "eInternalDrawerD", "Unutarnje ladice D", "internalDrawerD", 0, 10),
    ],
    shelves: [countField(item, "eShelfCount", "Broj polica", "shelfCount", 4, 20)],
  };
  // Must match the default of the choice field below, or the form would show one interior and the
  // fields of another.
  const { interiorType = "shelves" } = item;
  return highForm(
    item,
    [
      lowerDoorField(item),
      openingField(item, "Otvaranje vrata"),
      choiceField(
        item,
        "eInteriorType",
        "Unutarnja izvedba",
        "interiorType",
        [
          ["shelves", "Police"],
          ["drawers", "Unutarnje ladice"],
          ["column", "Izvlačna kolona"],
        ],
        "shelves",
      ),
      ...(inside[interiorType] ?? []),
    ],
    interiorType === "drawers" ? drawerColorField(item) : [],
  );
}

export function highOvenFields(item: CabinetItem): FieldGroups<CabinetItem> {
  // A lower door is offered with upright profiles. An item that already has one keeps the option
  // without them too, since its stored value would otherwise be missing from the list.
  const mayHaveDoor = hasVerticalGola(item) || item.drawerCount === 0;
  const zones: FieldOption[] = [
    [2, "2 ladice"],
    [3, "3 ladice"],
  ];
  if (mayHaveDoor) zones.unshift([0, "Vrata"]);
  // With any profile the lower zone's height follows from the layout, so it is shown locked
  // instead of being editable.
  return highForm(item, [
    hasVerticalGola(item) || hasOvenGola(item)
      ? fixedSize("eLowerHeight", "Visina donje zone", ovenLowerZone(item))
      : measureField(item, "eLowerHeight", "Visina donje zone", "lowerHeight", 716, [300, 1000]),
    measureField(item, "eOvenOpening", "Otvor pećnice", "ovenOpening", 590, [400, 800]),
    measureField(item, "eMicroOpening", "Otvor mikrovalne", "microOpening", 380, [0, 600]),
    choiceField(item, "eDrawerCount", "Donja zona", "drawerCount", zones, 2),
    ...(item.drawerCount === 0 ? [] : ovenDrawerFields(item)),
    countField(item, "eShelfCount", "Broj polica iznad mikrovalne", "shelfCount", 0, 10),
    choiceField(
      item,
      "eTopDoorType",
      "Gornja vrata",
      "topDoorType",
      [
        ["classic", "Klasična"],
        ["flap", "Otklopna"],
      ],
      "classic",
    ),
    item.topDoorType === "flap"
      ? liftSystemField(item, item.liftSystem === "HF")
      : openingField(item, "Otvaranje gornjih vrata"),
  ]);
}

/** The runner is not chosen here; it is shown where the unit is too shallow for the usual one. */
function ovenDrawerFields(item: CabinetItem): Fields {
  // The field holds the runner that fits, as text, hence the conversion before comparing. At a
  // depth of 450 the usual 500 becomes 400, so the field appears, locked; where 500 fits it stays
  // away.
  const runner = runnerLengthField(item);
  const isShortened = runner.value !== String(item.drawerLength ?? 500);
  return [drawerSystemField(item), ...(isShortened ? [{ ...runner, disabled: true }] : [])];
}

function highForm(
  item: CabinetItem,
  own: Fields,
  drawerColor: Fields = [],
): FieldGroups<CabinetItem> {
  // The opening type is left out as soon as a profile takes the place of handles. The horizontal
  // profile is offered for ovens only.
  return cabinetForm(item, {
    sizes: highSizes(item),
    fronts: [
      ...own,
      ...golaSideFields(item),
      ...(item.model === "HIGH_OVEN" ? [horizontalGolaField(item)] : []),
      ...(hasVerticalGola(item) || hasOvenGola(item) ? [] : [openingTypeField(item)]),
    ],
    drawerColor,
  });
}

function highSizes(item: CabinetItem): Fields {
  // `height` is the body alone, while the form shows and reads the height including the legs.
  const { height, legHeight = 100 } = item;
  return [
    item.model === "HIGH_PANTRY"
      ? sizeField(item, "eWidth", "Širina", "width", { span: 3 })
      : { ...fixedSize("eWidth", "Širina", 600), span: 3 },
    {
      ...sizeField(item, "eTotalHeight", "Ukupna visina", "height", { span: 3 }),
      value: String(height + legHeight),
      // Replaces the size field's own change, which would store the total as the body. With legs
      // of 100, an entry of 2200 is stored as 2100.
      change(copy, text) {
        const body = readSize(text) - legHeight;
        if (body <= 0) throw new Error(`Ukupna visina mora biti veća od nogu (${legHeight} mm).`);
        // A positive height that is too low for the contents is raised to the least one without an
        // error. Only an entry that leaves nothing above the legs is refused.
        copy.height = Math.max(smallestBody(copy), body);
      },
    },
    sizeField(item, "eDepth", "Dubina", "depth", { span: 3 }),
    legField(item),
  ];
}

/** The least body height for the appliances and the lower zone. */
function smallestBody(item: CabinetItem): number {
  // An oven unit has its own minimum. Otherwise the lower door sets it, and for a fridge the
  // larger of door and appliance.
  if (item.model === "HIGH_OVEN") return leastOvenHeight(item);
  const lowerDoor = lowerDoorHeight(item) + 28;
  return item.model === "HIGH_FRIDGE" ? Math.max(lowerDoor, leastFridgeHeight(item)) : lowerDoor;
}

function lowerDoorField(item: CabinetItem): FormField<CabinetItem> {
  // Upright profiles determine the door's height, so it can't be entered then.
  return hasVerticalGola(item)
    ? fixedSize("eLowerHeight", "Visina donjih vrata", lowerDoorHeight(item))
    : measureField(
        item,
        "eLowerHeight",
        "Visina donjih vrata",
        "lowerDoorHeight",
        716,
        [200, 1200],
      );
}

/**
 * Has no `change`, as a locked field is only shown.
 */
const fixedSize = (id: string, label: string, size: number): FormField<CabinetItem> => ({
  id,
  label,
  kind: "number",
  value: String(size),
  disabled: true,
});

/** The upright profiles beside the fronts. */
function golaSideFields(item: CabinetItem): Fields {
  if (!hasVerticalGola(item)) return [];
  // The profiles in effect now, whether they come from the shared setting or from one for each
  // side. The fields show these rather than the raw settings, which may be unset.
  const shown = verticalGolaSides(item);
  // The side stored in the item can differ from the one that the label names, so both fields get
  // their sides from here.
  const [left, right] = storedSides(item);
  const sideField = (label: string, side: Side, other: Side) =>
    choiceField(
      { ...item, golaLeft: shown.left, golaRight: shown.right },
      side === "left" ? "eGolaLeft" : "eGolaRight",
      label,
      side === "left" ? "golaLeft" : "golaRight",
      golaKinds,
      "none",
      {
        // Runs on the copy that already holds the choice. The other side is judged by its state
        // before the change, so removing the last profile is refused.
        after(copy) {
          const chosen = verticalGolaSides(copy)[side];
          if (chosen === "none" && shown[other] === "none") {
            throw new Error("Najmanje jedna strana mora imati GOLA profil.");
          }
          // From now on each side has its own setting instead of the shared one.
          copy[side === "left" ? "golaRight" : "golaLeft"] = shown[other];
          // Without this the shared setting would still apply and the separate sides just stored
          // would not.
          copy.verticalGola = "mixed";
        },
      },
    );
  return [
    sideField("Lijeva strana", left, right),
    sideField("Desna strana", right, left),
    choiceField(
      item,
      "eGolaColor",
      "Boja GOLA profila",
      "golaColor",
      [
        ["black", "Crna"],
        ["white", "Bijela"],
        ["gold", "Zlatna"],
      ],
      "gold",
    ),
  ];
}

/**
 * The shown value is derived, so an item without the setting still displays what is in effect.
 */
function horizontalGolaField(item: CabinetItem): FormField<CabinetItem> {
  return {
    ...choiceField(
      { ...item, ovenHorizontalGola: hasOvenGola(item) ? "LC" : "none" },
      "eOvenHorizontalGola",
      "Vodoravni GOLA profil ispod pećnice",
      "ovenHorizontalGola",
      [
        ["none", "Vertikalna GOLA"],
        ["LC", "Horizontalna GOLA"],
      ],
      "none",
      { span: 12 },
    ),
    // The horizontal profile and the upright ones replace each other, so a switch has to update
    // both.
    change(copy, choice) {
      copy.ovenHorizontalGola = choice;
      if (choice === "LC") {
        const { golaLeft, golaRight, verticalGola, golaSide } = copy;
        // Saved before the upright settings are cleared, so that choosing `none` later brings them
        // back.
        copy.golaBeforeHorizontal = { golaLeft, golaRight, verticalGola, golaSide };
        // A flap can't be combined with this profile. The door type isn't among the saved
        // settings, so it remains classic after switching back.
        copy.topDoorType = "classic";
        Object.assign(copy, {
          golaLeft: "none",
          golaRight: "none",
          verticalGola: "none",
          golaSide: "none",
        });
      } else if (copy.golaBeforeHorizontal) {
        // Settings that were unset when saved are written back as undefined, which removes the
        // `none` values.
        Object.assign(copy, copy.golaBeforeHorizontal);
        // The saved state is used once. Kept longer, it could overwrite sides chosen afterwards.
        delete copy.golaBeforeHorizontal;
      }
    },
  };
}
