/*
 * Builds the form fields for drawers: system, heights, runner length and colour of the metal. The
 * stored system decides which fields appear; `drawerFields` treats anything but "fds" as ANTARO.
 * The colour has two sources that share an id and a key: `fdsFields` for FDS, and
 * `drawerColorField` for the other systems. They exclude each other by testing the same system,
 * which keeps the id unique within a form.
 */
import { isAxisProSystem } from "../../hardware/catalogs/axisProArticles";
import type { CabinetItem, ProjectItem } from "../../shell/project/projectRecord";
import { fittedRunnerLength, fittingRunnerLengths } from "../units/drawers/runnerLength";
import { choiceField, type FieldOption, type FormField, millimetres } from "./formField";

const fdsTypes: readonly FieldOption[] = [
  ["A", "A · 84 mm"],
  ["B", "B · 146 mm"],
  ["D", "D · 210 mm"],
];

/** The drawers of base units: their system, heights and runners. */
export function drawerFields(item: CabinetItem): FormField<CabinetItem>[] {
  const isFds = item.drawerSystem === "fds";
  // A missing or empty model counts as "D3L" and so gets the field for shallow drawers.
  const hasShallow = ["D3L", "GOLA_D3L"].includes(item.model || "D3L");
  const types = isFds
    ? [
        ...(hasShallow
          ? [
              choiceField(
                item,
                "eFdsShallowType",
                "Plitke FDS ladice",
                "fdsShallowType",
                fdsTypes,
                "A",
              ),
            ]
          : []),
        choiceField(item, "eFdsDeepType", "Duboke FDS ladice", "fdsDeepType", fdsTypes, "D"),
      ]
    : [
        ...(hasShallow
          ? [
              choiceField(
                item,
                "eShallowDrawerType",
                "Plitke ANTARO ladice",
                "shallowDrawerType",
                [
                  ["N", "N · 69 mm"],
                  ["M", "M · 84 mm"],
                  ["K", "K · 116 mm"],
                ],
                "M",
              ),
            ]
          : []),
        choiceField(
          item,
          "eDeepDrawerType",
          "Duboke ANTARO ladice",
          "deepDrawerType",
          [
            ["K", "K · 116 mm"],
            ["D", "D · 199 mm"],
          ],
          "D",
        ),
      ];
  // Each system keeps its heights under keys of its own, so switching the system leaves the
  // other's choices stored.
  return [
    drawerSystemField(item),
    ...(isFds ? fdsFields(item) : []),
    ...types,
    runnerLengthField(item),
  ];
}

/** Shows the runner that is built, which in a shallow unit is shorter than the stored one. */
export function runnerLengthField(item: CabinetItem): FormField<CabinetItem> {
  // This copy only feeds the display. If 500 is stored and 450 is fitted, the field shows 450, and
  // the item keeps 500 until the user picks a length. Without a fitted length the stored one is
  // shown.
  const built = { ...item, drawerLength: fittedRunnerLength(item) ?? item.drawerLength };
  // When nothing fits, the list holds only the shown value and the field is disabled. It has to
  // be: `change` reads the type of the first option, which an empty list doesn't have.
  const lengths = fittingRunnerLengths(item);
  return choiceField(
    built,
    "eDrawerLength",
    "Duljina vodilice",
    "drawerLength",
    millimetres(lengths),
    500,
    {
      disabled: lengths.length === 0,
    },
  );
}

export function drawerSystemField(item: CabinetItem): FormField<CabinetItem> {
  return choiceField(
    item,
    "eDrawerSystem",
    "Sustav ladica",
    "drawerSystem",
    [
      ["antaro", "BLUM ANTARO"],
      ["fds", "FDS Classic"],
    ],
    "antaro",
  );
}

function fdsFields(item: CabinetItem): FormField<CabinetItem>[] {
  return [
    choiceField(
      item,
      "eFdsOpening",
      "Otvaranje FDS",
      "fdsOpening",
      [
        ["soft", "Soft Close"],
        ["push", "Push-to-Open"],
      ],
      "soft",
    ),
    choiceField(
      item,
      "eDrawerColor",
      "Boja FDS",
      "drawerColor",
      [
        ["grey", "Svijetlosiva"],
        ["white", "Bijela"],
        ["anthracite", "Antracit"],
      ],
      "white",
    ),
  ];
}

/** Colour of the drawers' metal; FDS Classic shows it beside its other choices. */
export function drawerColorField<Item extends ProjectItem & DrawerFinish>(
  item: Item,
  colors = isAxisProSystem(item.drawerSystem) ? axisProColors : plainColors,
): FormField<Item>[] {
  if (item.drawerSystem === "fds") return [];
  const label = "Boja metalnih dijelova ladica";
  // A colour that was chosen for another system keeps its name.
  const kept = axisProColors.filter(
    ([color]) => color === item.drawerColor && !colors.some(([offered]) => offered === color),
  );
  // `kept` has at most one entry: "anthracite" on plain colours gives grey, white, anthracite with
  // its proper label. Without it `choiceField` would show the bare stored value.
  return [
    choiceField(item, "eDrawerColor", label, "drawerColor", [...colors, ...kept], colors[0][0], {
      span: 12,
    }),
  ];
}

/**
 * Lets the colour field serve any item type that has these two properties, not only cabinets.
 */
type DrawerFinish = Pick<CabinetItem, "drawerSystem" | "drawerColor">;

/** The first colour of each list is that of an item without one. */
const plainColors: readonly FieldOption[] = [
  ["grey", "Svijetlosiva"],
  ["white", "Bijela"],
];
const axisProColors: readonly FieldOption[] = [
  ["white", "Bijela"],
  ["anthracite", "Antracit"],
  ["grey", "Siva RAL7036"],
];
