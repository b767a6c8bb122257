import type { SystemFolders } from "./platform/shell";
import { type Program, startPageHost } from "./startDesktop";

/** Fixed, because the user's stored work belongs to it; another one than the installed program's. */
const launcherPort = 34862;

/**
 * The launcher of a program that runs without being installed: serves the page from a port of its own
 * and returns the environment that gives the host its address.
 */
export async function launchPage(
  folders: SystemFolders,
  program: Program,
): Promise<NodeJS.ProcessEnv> {
  const { url } = await startPageHost(folders, program, launcherPort);
  const token = new URL(url).searchParams.get("launch") ?? "";
  return { ...process.env, OMBREL_PORT: String(launcherPort), OMBREL_LAUNCH: token };
}
