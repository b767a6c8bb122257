import { readFileSync } from "node:fs";
import { homedir } from "node:os";
import { join } from "node:path";
import { run } from "./run";
import type { SystemFolders } from "./shell";

/** Queries the system, because the Documents folder can be on another disk or have another name. */
export async function systemFolders(): Promise<SystemFolders> {
  const appData = appDataFolder();
  const [documents, downloads] = await Promise.all([
    userFolder("Documents", { windows: "Personal", linux: "XDG_DOCUMENTS_DIR" }),
    userFolder("Downloads", {
      windows: "{374DE290-123F-4565-9164-39C4925E467B}",
      linux: "XDG_DOWNLOAD_DIR",
    }),
  ]);
  return { documents, downloads, appData, program: join(appData, "Veltrano-app") };
}

function appDataFolder(): string {
  if (process.platform === "win32") {
    return process.env.APPDATA || join(homedir(), "AppData", "Roaming");
  }
  if (process.platform === "darwin") return join(homedir(), "Library", "Application Support");
  return configFolder();
}

const configFolder = () => process.env.XDG_CONFIG_HOME || join(homedir(), ".config");

/** `keys` name the folder in each system's list of the user's folders. */
async function userFolder(
  usualName: string,
  keys: { windows: string; linux: string },
): Promise<string> {
  const usual = join(homedir(), usualName);
  if (process.platform === "win32") {
    const key = "HKCU\\Software\\Microsoft\\Windows\\CurrentVersion\\Explorer\\User Shell Folders";
    const answer = await run("reg.exe", ["query", key, "/v", keys.windows]);
    return readWindowsFolder(answer?.output ?? "", process.env) ?? usual;
  }
  if (process.platform === "darwin") return usual;
  try {
    const text = readFileSync(join(configFolder(), "user-dirs.dirs"), "utf8");
    return readLinuxFolder(text, homedir(), keys.linux) ?? usual;
  } catch {
    return usual;
  }
}

/** From the registry's answer, such as "Personal REG_EXPAND_SZ %USERPROFILE%\Documents". */
export function readWindowsFolder(text: string, env: NodeJS.ProcessEnv): string | null {
  const path = /^\s*\S+\s+REG_\w+\s+(.+?)\s*$/m.exec(text)?.[1];
  return path?.replace(/%([^%]+)%/g, (whole, name) => env[name] ?? whole) ?? null;
}

/** From the list of the user's folders, with a line such as XDG_DOCUMENTS_DIR="$HOME/Dokumenti". */
export function readLinuxFolder(text: string, home: string, key: string): string | null {
  const path = new RegExp(`^${key}="(.+)"`, "m").exec(text)?.[1]?.replace("$HOME", home);
  // The home folder itself means "none".
  return path === undefined || path.replace(/\/$/, "") === home ? null : path;
}
