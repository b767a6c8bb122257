/*
 * Switches the window between the home screen, the new-project dialog and the workspace by
 * toggling classes on two overlays and the body. Each of the three switches sets all of these
 * classes, so they can follow one another in any order. The project list is rebuilt whenever the
 * home screen opens.
 */
import { control, el } from "./dom";
import { showHint, startHint } from "./messageLine";
import { storedProjects } from "./projectStore";
import { updateCameraControls } from "./updateCameraControls";
import { workspace } from "./workspaceState";

const home = () => control("homeOverlay");
const setup = () => control("setupOverlay");

export const isHomeScreen = (): boolean => document.body.classList.contains("home-mode");

/** A dialog or the home screen lies over the room; the element form leaves it usable. */
export function isWorkspaceCovered(): boolean {
  const covers = "dialog:modal, #homeOverlay, #setupOverlay";
  // Both overlays match the selector even while hidden, so their visibility decides.
  return [...document.querySelectorAll(covers)].some((cover) => cover.checkVisibility());
}

/** The home screen covers the window; header and room are not displayed meanwhile. */
export function showHomeScreen(): void {
  setup().classList.add("hidden");
  home().classList.remove("hidden");
  document.body.classList.add("home-mode");
  showHint(startHint);
  control("viewerHint").classList.remove("fresh");
  renderStoredProjects();
}

/** Leaves home screen and new-project dialog, whichever is open. */
export function showWorkspace(): void {
  document.body.classList.remove("home-mode");
  home().classList.add("hidden");
  setup().classList.add("hidden");
  updateCameraControls();
}

export function showNewProjectDialog(): void {
  document.body.classList.remove("home-mode");
  home().classList.add("hidden");
  setup().classList.remove("hidden");
  // Set directly, because `updateCameraControls` doesn't look at the overlays; `showWorkspace`
  // lets it decide again. The scene must exist by now, as its creation sets `controls`.
  workspace.controls.enabled = false;
}

const timeFormat = new Intl.DateTimeFormat("hr", { dateStyle: "medium", timeStyle: "short" });

function renderStoredProjects(): void {
  // Newest first: a project updated at 200 comes before one updated at 100.
  const projects = storedProjects().sort((a, b) => b.updatedAt - a.updatedAt);
  control("storedProjects").hidden = projects.length === 0;
  control("storedProjectList").replaceChildren(
    ...projects.map(({ id, name, updatedAt }) =>
      el(
        "li",
        {},
        el(
          "button",
          { type: "button", dataset: { storedProject: id } },
          el("span", {}, name),
          el("time", {}, timeFormat.format(updatedAt)),
        ),
      ),
    ),
  );
}
