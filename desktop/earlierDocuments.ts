import {
  cpSync,
  existsSync,
  lstatSync,
  mkdirSync,
  readdirSync,
  readFileSync,
  rmSync,
  utimesSync,
} from "node:fs";
import { basename, dirname, join } from "node:path";
import { errorText } from "../page/shell/errorText";
import { hasBusiness } from "../page/shell/settingsRecords";
import { copyWhole, explainFileError, writeWhole } from "./files";
import { readSettingsFile, sharedSettingsName } from "./settingsFile";

/** Beside the documents root. It is only read. */
const earlierRootName = "Ombrel namještaj";

/** Exists from before the first copied file until after the last one. */
const unfinishedFolder = (root: string) => `${root}.tmp`;
const remainingFile = (root: string) => join(unfinishedFolder(root), "preostalo.json");

/**
 * Copies the documents of earlier versions into `root`, which has none yet, or goes on with a copy that
 * broke off. Existing files are kept. Throws with the name of a file that can't be copied, after all
 * others are.
 */
export function copyEarlierDocuments(root: string): void {
  const earlier = join(dirname(root), earlierRootName);
  const unfinished = unfinishedFolder(root);
  if (!existsSync(earlier) || (hasDocuments(root) && !existsSync(unfinished))) return;
  mkdirSync(unfinished, { recursive: true });
  const failures: { path: string; error: unknown }[] = [];

  /** `path` is relative to both roots. */
  function copy(path: string) {
    const [source, target] = [join(earlier, path), join(root, path)];
    try {
      const status = lstatSync(source, { throwIfNoEntry: false });
      if (!status) return; // moved away, because it couldn't be copied
      if (status.isDirectory()) {
        mkdirSync(target, { recursive: true });
        for (const name of readdirSync(source)) copy(join(path, name));
      } else if (isMissing(target)) {
        if (status.isSymbolicLink()) return cpSync(source, target);
        copyWhole(source, target);
        utimesSync(target, status.atime, status.mtime);
      }
    } catch (error) {
      failures.push({ path, error });
    }
  }

  readRemaining(root).forEach(copy);
  if (failures.length === 0) {
    rmSync(unfinished, { recursive: true });
    return;
  }
  try {
    writeWhole(remainingFile(root), JSON.stringify(failures.map(({ path }) => path)));
  } catch (error) {
    console.error(error); // the next attempt looks at every file again
  }
  const [{ path, error }] = failures;
  throw new Error(
    `Raniji dokumenti nisu svi preuzeti, jer se datoteka „${join(earlier, path)}” ne može kopirati. Otkloni uzrok ili je premjesti iz te mape pa pokušaj ponovno. ${errorText(explainFileError(error))}`,
    { cause: error },
  );
}

/** Settings, a hidden file, can be written into a root that has none of its folders yet. */
const hasDocuments = (root: string) =>
  existsSync(root) && readdirSync(root).some((name) => !name.startsWith("."));

/** A start without the earlier documents writes settings that are still empty. */
const isMissing = (target: string) =>
  !lstatSync(target, { throwIfNoEntry: false }) ||
  (basename(target) === sharedSettingsName && !hasBusiness(readSettingsFile(target)?.business));

/** What the last attempt couldn't copy: other files may have been deleted on purpose since. */
function readRemaining(root: string): string[] {
  try {
    return JSON.parse(readFileSync(remainingFile(root), "utf8"));
  } catch {
    return [""];
  }
}
