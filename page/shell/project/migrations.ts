import type { CabinetItem, ProjectItem, ProjectRecord } from "./projectRecord";

const cornerModels = new Set([
  "LOWER_CORNER_90",
  "LOWER_CORNER_DIAGONAL",
  "GOLA_LOWER_CORNER_90",
  "UPPER_CORNER_90",
  "GOLA_UPPER_CORNER_90",
  "UPPER_DIAGONAL",
  "GOLA_UPPER_DIAGONAL",
]);

/** Corner units once stood with their back to the room at rotation 0. */
export function migrateCornerOrientation(project: ProjectRecord): void {
  for (const item of project.items as CabinetItem[]) {
    if (!cornerModels.has(item.model ?? "") || item.cornerOrientationVersion === 2) continue;
    if ((Number(item.rotation) || 0) % 360 === 0) item.rotation = 180;
    item.cornerOrientationVersion = 2;
  }
}

/** The side of a decorative panel was once named from the back. Flips an item at most once. */
export function migrateDbsOrientation(projectItem: ProjectItem): void {
  const item = projectItem as CabinetItem;
  if (!item.dbsSide || item.dbsSide === "none" || item.dbsOrientationVersion === 2) return;
  if (item.dbsSide === "left") item.dbsSide = "right";
  else if (item.dbsSide === "right") item.dbsSide = "left";
  item.dbsOrientationVersion = 2;
}

export interface CustomElement {
  id: string;
  sourceKey: string;
  name: string;
  /** An item without id and position. */
  item: Partial<ProjectItem>;
}

/**
 * An earlier version replaced whole models by changed ones; these become the user's own elements.
 * Changes the project's items and adds to the list. Texts are compared, so the members' order counts.
 */
export function migrateElementReplacements(
  project: ProjectRecord,
  replacements: Record<string, Partial<ProjectItem>>,
  customElements: CustomElement[],
  newId: () => string,
): void {
  for (const [model, template] of Object.entries(replacements)) {
    const templateText = JSON.stringify(template);
    if (model === "UPPER_2" || model === "GOLA_UPPER_2") {
      const overrides = template.partOverrides && JSON.stringify(template.partOverrides);
      for (const item of project.items as CabinetItem[]) {
        if (item.model !== model) continue;
        if (overrides === JSON.stringify(item.partOverrides ?? {})) delete item.partOverrides;
        item.doorCount = 2;
      }
    }
    const known = customElements.some(
      (element) => element.sourceKey === model && JSON.stringify(element.item) === templateText,
    );
    if (known) continue;
    const name = template.name || `Prilagođeni ${model}`;
    customElements.push({ id: newId(), sourceKey: model, name, item: template });
  }
}
