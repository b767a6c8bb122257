import { type ChildProcess, spawn } from "node:child_process";
import type { PowerEvent } from "./shell";

/**
 * Reports when the system locks, suspends, unlocks and resumes, by watching the system's own tool.
 * macOS brings none; there the page's own visibility events do the work. Returns a function that
 * stops watching.
 */
export function watchPower(
  report: (event: PowerEvent) => void,
  platform = process.platform,
): () => void {
  const watchers = (
    platform === "win32" ? [windowsEvents] : platform === "linux" ? linuxEvents : []
  ).map(({ program, args }) => watch(program, args, report));
  return () => {
    for (const watcher of watchers) watcher.kill();
  };
}

function watch(
  program: string,
  args: readonly string[],
  report: (event: PowerEvent) => void,
): ChildProcess {
  const child = spawn(program, args, { stdio: ["ignore", "pipe", "ignore"], windowsHide: true });
  child.on("error", () => {}); // without the tool the page relies on its own events
  let rest = "";
  child.stdout.setEncoding("utf8").on("data", (text: string) => {
    const lines = (rest + text).split("\n");
    rest = lines.pop() ?? "";
    for (const line of lines) {
      const event = readPowerLine(line);
      if (event) report(event);
    }
  });
  return child;
}

/** Recognises the line that the tools below print for each event. */
export function readPowerLine(line: string): PowerEvent | null {
  if (/PrepareForSleep \(true,?\)/.test(line) || /^Suspend\b/.test(line)) return "suspend";
  if (/PrepareForSleep \(false,?\)/.test(line) || /^Resume\b/.test(line)) return "resume";
  if (/ScreenSaver\.ActiveChanged \(true,?\)/.test(line) || /^SessionLock\b/.test(line)) {
    return "lock";
  }
  if (/ScreenSaver\.ActiveChanged \(false,?\)/.test(line) || /^SessionUnlock\b/.test(line)) {
    return "unlock";
  }
  return null;
}

const linuxEvents = [
  { program: "gdbus", args: ["monitor", "--system", "--dest", "org.freedesktop.login1"] },
  { program: "gdbus", args: ["monitor", "--session", "--dest", "org.freedesktop.ScreenSaver"] },
  { program: "gdbus", args: ["monitor", "--session", "--dest", "org.gnome.ScreenSaver"] },
];

const windowsEvents = {
  program: "powershell.exe",
  args: [
    "-NoProfile",
    "-Command",
    `$events = [Microsoft.Win32.SystemEvents]
    Register-ObjectEvent $events SessionSwitch -SourceIdentifier lock
    Register-ObjectEvent $events PowerModeChanged -SourceIdentifier power
    while ($true) {
      $event = Wait-Event
      $what = if ($event.SourceIdentifier -eq 'lock') { $event.SourceEventArgs.Reason }
        else { $event.SourceEventArgs.Mode }
      [Console]::Out.WriteLine("$what ")
      Remove-Event -EventIdentifier $event.EventIdentifier
    }`,
  ],
};
