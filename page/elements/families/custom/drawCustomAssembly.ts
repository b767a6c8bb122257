import { findDecor } from "../../../materials/decors/decorLibrary";
import type { BoxPanel, DrawingNode, ElementDrawing, PanelMaterial } from "../../elementDrawing";
import { point } from "../../geometry";
import { bentPanelTriangles } from "./bentPanelMesh";
import {
  type CustomAssemblyItem,
  defaultPartColor,
  type ElementPart,
  type EvaluatedPart,
  partKeyOf,
} from "./customRecords";
import { checkedDefinition, evaluateAssembly } from "./evaluateAssembly";

/** A small file can describe bent panels with hundreds of millions of triangles. */
const maxBentTriangles = 2_000_000;

export function drawCustomAssembly(item: CustomAssemblyItem): ElementDrawing {
  const { element, refusedModels } = checkedDefinition(item.piecewright);
  const { parts } = evaluateAssembly(item);
  const detail = bendDetail(
    parts.filter(({ hidden, arcAngle }) => !hidden && arcAngle !== undefined),
  );
  let panelCount = 0;
  const nodes = parts.flatMap((part, index): DrawingNode | [] => {
    if (part.hidden) return [];
    if (part.kind === "panel") {
      const body = part.shape === "rectangle" ? undefined : { part, detail };
      return { ...drawPanel(part, element.parts[index]), lineIndex: panelCount++, body };
    }
    const { name, asset = "" } = part;
    const refusal = refusedModels.get(asset);
    const source = refusal === undefined ? { dataUrl: element.assets[asset] } : { refusal };
    return { type: "embeddedModel", name, source, ...placeOf(part) };
  });
  return { nodes };
}

function bendDetail(bent: readonly EvaluatedPart[]): number {
  let detail = 1;
  const triangles = () => bent.reduce((sum, panel) => sum + bentPanelTriangles(panel, detail), 0);
  while (triangles() > maxBentTriangles) detail /= 2;
  return detail;
}

const placeOf = ({ size, x, y, z, rx, ry, rz }: EvaluatedPart) => ({
  size: point(size.w, size.h, size.d),
  centre: point(x, y, z),
  turn: point(rx, ry, rz),
});

function drawPanel(part: EvaluatedPart, { first, second }: ElementPart): BoxPanel {
  const formulaText = `Prva mjera: ${first}; druga mjera: ${second}`;
  return {
    type: "box",
    ...placeOf(part),
    material: surfaceOf(part),
    line: part.name,
    definition: {
      id: partKeyOf(part),
      name: part.name,
      templateId: "PIECEWRIGHT_PANEL",
      formulaText,
    },
    technicalRole: "structural",
  };
}

function surfaceOf({ material, color, orientation, grain }: EvaluatedPart): PanelMaterial {
  if (!findDecor(material)) return { color, roughness: 0.72 };
  // An unturned decor runs along the first size of an upright panel, but along the second of a lying one.
  const isTurned = (grain === "second") !== (orientation === "horizontal");
  const tint = color.toLowerCase() === defaultPartColor ? undefined : color;
  return { decor: material, grain: isTurned ? "horizontal" : "vertical", tint };
}
