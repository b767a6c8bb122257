import { errorText } from "../../../shell/errorText";
import type { CustomAssemblyItem, EvaluatedElement, PiecewrightElement } from "./customRecords";
import { evaluatePiecewrightElement } from "./evaluatePiecewrightElement";
import { normalizePiecewrightElement } from "./normalizePiecewrightElement";

interface CheckedDefinition {
  element: PiecewrightElement;
  /** The reason why a model can't be shown, by its key. The panels are drawn all the same. */
  refusedModels: ReadonlyMap<string, string>;
  /** By the JSON text of the parameters: rebuild, list, tags and form all ask for the same ones. */
  results: Map<string, EvaluatedElement>;
}

const keptResults = 32;
const checked = new WeakMap<PiecewrightElement, CheckedDefinition | Error>();

/** A definition in a project file is checked like an element file, but only once. The item keeps its own. */
export function checkedDefinition(stored: PiecewrightElement): CheckedDefinition {
  const result = checked.get(stored) ?? check(stored);
  // Frozen records are shared by `cloneRecord`, so copies of the item find this entry too.
  checked.set(Object.freeze(stored), result);
  if (result instanceof Error) throw result;
  return result;
}

function check(stored: PiecewrightElement): CheckedDefinition | Error {
  const refusedModels = new Map<string, string>();
  try {
    const element = normalizePiecewrightElement(stored, (key, error) =>
      refusedModels.set(key, errorText(error)),
    );
    return { element, refusedModels, results: new Map() };
  } catch (error) {
    return error as Error;
  }
}

export function evaluateAssembly({
  piecewright,
  modelParameters = {},
}: Pick<CustomAssemblyItem, "piecewright" | "modelParameters">): EvaluatedElement {
  const { element, results } = checkedDefinition(piecewright);
  const key = JSON.stringify(modelParameters);
  const result = results.get(key) ?? evaluatePiecewrightElement(element, modelParameters);
  if (results.size > keptResults) results.clear();
  results.set(key, result);
  return result;
}
