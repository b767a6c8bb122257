/*
 * Writes the open project to a protected file and replaces it with one read from a file. Saving
 * builds a document from the workspace, seals it and hands it to the host's dialogs or, without a
 * host, to a download. Opening reads and checks the whole text before it touches anything, then
 * keeps newer work, replaces the project and sets the view. Both ways end in a hint and a true or
 * false, so callers need not catch these errors themselves. The open project is looked up in
 * `workspace` at each use, because it can change while a dialog is awaited.
 */
import type { OmbrelDesktop } from "../../../desktop/bridge";
import type { HardwareLine } from "../../elements/partListRecords";
import { setAsideBadItems } from "../../elements/setAsideBadItems";
import { hiddenItemMessage, hiddenItems } from "../../elements/view/rebuildScene";
import { errorText } from "../errorText";
import { offerPriceFromSnapshot } from "../project/offerPrice";
import {
  createProjectDocument,
  type OpenedDocument,
  type Point,
  type ProjectDocument,
  projectIdStem,
  readProjectDocument,
} from "../project/projectDocument";
import type { ProjectItem } from "../project/projectRecord";
import {
  buildProjectSummary,
  furnitureItems,
  type ProjectSummary,
} from "../project/projectSummary";
import { missingKeyMessage, type ProtectedContainer } from "../project/protectedContainer";
import { safeFileName } from "../safeFileName";
import { readOfferCostSnapshots } from "../view/offerCosts";
import {
  commitProject,
  keepNewerWork,
  markProjectSaved,
  onProjectReplaced,
  replaceProject,
} from "../view/projectStore";
import { workspace } from "../view/workspaceState";
import { measureModels } from "./measureModels";

export interface ProjectFileServices {
  /** The host's dialogs; without them files are downloaded and chosen in the browser. */
  desktop: Partial<
    Pick<
      OmbrelDesktop,
      "chooseProjectSavePath" | "saveProjectPath" | "saveFile" | "openProjectFile"
    >
  >;
  files: Pick<ProtectedContainer, "writeProtectedText" | "readProjectOrElementText">;
  showHint(text: string): void;
  showBusyWhile<Result>(text: string, work: () => Promise<Result>): Promise<Result>;
  /** Brings the project's stored price up to date. */
  renderCostReport(): unknown;
  hardwareOf(item: ProjectItem): readonly HardwareLine[];
  download(fileName: string, text: string, mime: string): void;
  /** Opens the browser's file choice; its file goes to `openProjectDocument`. */
  chooseFile(): void;
  /** The name in the header is drawn anew. */
  projectRenamed(): void;
  /** Leaves the home and setup screens and shows the opened project. */
  showOpenedProject(): void;
}

/** Saving the open project as a file, and opening one. */
export function createProjectFiles(services: ProjectFileServices) {
  const { desktop, files, showHint, showBusyWhile } = services;
  // Counts the times another project was opened. A save compares the count before and after its
  // dialog; replacements for any other reason do not count.
  let openedProjects = 0;
  onProjectReplaced((reason) => {
    if (reason === "other project") openedProjects++;
  });

  /** The summary for offers may be missing; the project itself is always written. */
  async function buildProjectDocument(): Promise<ProjectDocument> {
    const project = workspace.currentProject;
    const { camera, controls } = workspace;
    return createProjectDocument(
      {
        project,
        offerCostSnapshot: await orNull(async () => {
          // The report has to finish first, because it refreshes the snapshot that is read next.
          await services.renderCostReport();
          const snapshot = readOfferCostSnapshots()[project.id ?? ""];
          // A snapshot that yields no price is written as null, so the file carries only one that
          // can be shown.
          return offerPriceFromSnapshot(project, snapshot) === "" ? null : snapshot;
        }),
        offerPresentation: await orNull(currentOfferPresentation),
        view: { camera: pointOf(camera.position), target: pointOf(controls.target) },
      },
      new Date(),
    );
  }

  function currentOfferPresentation(): ProjectSummary {
    const project = workspace.currentProject;
    const hardware = furnitureItems(project).flatMap((item) => {
      try {
        return services.hardwareOf(item);
      } catch {
        return []; // one element's failed part list must not drop the others
      }
    });
    // Sizes come from the models in the scene, so the summary depends on what is drawn at this
    // moment.
    const measure = (ids: readonly string[]) => measureModels(workspace.itemRootGroup, ids);
    return buildProjectSummary(project, measure, hardware);
  }

  // Builds the document only when called, so changes such as a new name must be made before it.
  // The busy message covers building and sealing alike.
  const sealedProject = () =>
    showBusyWhile("Spremam projekt…", async () =>
      files.writeProtectedText(await buildProjectDocument(), "project"),
    );

  /** The written file's path; null when the user cancelled. */
  async function saveProjectViaDesktop(): Promise<string | null> {
    const { chooseProjectSavePath, saveProjectPath, saveFile } = desktop;
    // Null here means there is no host to save with. `onExportProjectClick` checks for that first,
    // so there null is always a cancelled dialog.
    if (!saveFile) return null;
    const project = workspace.currentProject;
    const stem = safeFileName(project.name);
    // A host without the two path functions names the place itself. The id stem in the file name
    // then tells projects of the same name apart.
    if (!chooseProjectSavePath || !saveProjectPath) {
      return saveFile({
        category: "projects",
        fileName: `${stem}-${projectIdStem(project.id)}.vt`,
        data: await sealedProject(),
        backup: true,
      });
    }
    const openedBefore = openedProjects;
    const chosen = await chooseProjectSavePath({ suggestedName: `${stem}.vt` });
    if (!chosen?.filePath) return null;
    // The page stays usable while the dialog is open.
    if (openedProjects !== openedBefore) {
      throw new Error("Dok je bio otvoren izbor datoteke, otvoren je drugi projekt.");
    }
    // The project takes the file's name first, so that the file holds it too. Only a name of the user's
    // own choice: the proposed one lacks letters that the project's has.
    const chosenName = chosen.projectName === stem ? "" : chosen.projectName;
    // An empty `chosenName` keeps the present name. For "Đurina kuhinja" the stem is
    // "urina-kuhinja"; if that comes back unchanged, the Đ stays.
    workspace.currentProject.name = chosenName || workspace.currentProject.name || "Novi projekt";
    // Committed before sealing, so the store and the file agree on the name. A write that fails
    // afterwards leaves the project renamed.
    commitProject(false);
    services.projectRenamed();
    return saveProjectPath({ filePath: chosen.filePath, data: await sealedProject() });
  }

  /** Returns whether a file was written. */
  async function onExportProjectClick(): Promise<boolean> {
    try {
      if (desktop.saveFile) {
        const path = await saveProjectViaDesktop();
        if (path === null) {
          showHint("Spremanje je otkazano. Projekt nije presnimljen.");
          return false;
        }
        showHint(`Projekt je spremljen: ${path}`);
      } else {
        const fileName = `${safeFileName(workspace.currentProject.name)}.vt`;
        services.download(fileName, await sealedProject(), "application/json;charset=utf-8");
      }
      // Reached only after the file was written or handed to the download; cancelling and errors
      // return earlier, so the project is not marked.
      markProjectSaved();
      return true;
    } catch (error) {
      console.error(error);
      showHint(`Projekt nije spremljen: ${errorText(error)}`);
      return false;
    }
  }

  async function onImportProjectClick(): Promise<void> {
    // The browser's choice returns nothing here; its file reaches `openProjectDocument` on its
    // own.
    if (!desktop.openProjectFile) return services.chooseFile();
    let chosen: Awaited<ReturnType<OmbrelDesktop["openProjectFile"]>>;
    try {
      chosen = await desktop.openProjectFile();
    } catch (error) {
      console.error(error);
      showHint("Projekt nije uvezen. Datoteku nije moguće otvoriti.");
      return;
    }
    // A closed dialog gives nothing to open and is passed over without a hint.
    if (chosen) await openProjectDocument(chosen.data);
  }

  function openProjectDocument(text: string): Promise<boolean> {
    return showBusyWhile("Otvaram projekt…", () => replaceWithDocument(text));
  }

  /** Checked first, replaced last: a refused file leaves the open project as it is. */
  async function replaceWithDocument(text: string): Promise<boolean> {
    let opened: OpenedDocument;
    try {
      opened = readProjectDocument(await files.readProjectOrElementText(text));
    } catch (error) {
      console.error(error);
      // The missing key is recognised by its message, so whoever throws it must use this same
      // constant. Advice to pick another file would not help in that case.
      const keyIsMissing = error instanceof Error && error.message === missingKeyMessage;
      const advice = keyIsMissing
        ? missingKeyMessage
        : "Odaberi ispravnu Veltrano projektnu datoteku.";
      showHint(`Projekt nije uvezen. ${advice}`);
      return false;
    }
    const { project, view, writtenAt } = opened;
    // Must come before the project is put in place, so that drawing and lists never meet a bad
    // item unprepared.
    setAsideBadItems(project);
    // Has to run before `replaceProject`, while the stored work can still be compared with the
    // file's date. It gives the copy's name, or nothing when no copy was needed.
    const keptName = await keepNewerWork(project, writtenAt);
    replaceProject(project);
    // The project has just come from its file, so it counts as saved.
    markProjectSaved();
    // A file may lack either point; the view then keeps what it has.
    if (view.camera) workspace.camera.position.set(...view.camera);
    if (view.target) workspace.controls.target.set(...view.target);
    services.showOpenedProject();
    // Put together after the project is shown, because the hidden elements are known only once the
    // scene is drawn. Only the first of them is named.
    const messages = [
      `Projekt „${project.name || "Novi projekt"}” je učitan.`,
      ...(keptName
        ? [`Rad noviji od datoteke sačuvan je na početnom zaslonu kao „${keptName}”.`]
        : []),
      ...hiddenItems()
        .slice(0, 1)
        .map(({ item }) => hiddenItemMessage(item)),
    ];
    showHint(messages.join(" "));
    return true;
  }

  return {
    buildProjectDocument,
    currentOfferPresentation,
    saveProjectViaDesktop,
    onExportProjectClick,
    onImportProjectClick,
    openProjectDocument,
  };
}

async function orNull<T>(build: () => T | Promise<T>): Promise<T | null> {
  try {
    // The `await` matters: returning the bare promise would let its rejection escape this catch.
    return await build();
  } catch (error) {
    console.error(error);
    return null;
  }
}

const pointOf = ({ x, y, z }: { x: number; y: number; z: number }): Point => [x, y, z];
