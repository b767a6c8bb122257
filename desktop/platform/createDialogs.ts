/*
 * Shows native boxes by starting a system program for a question and turning its exit code and
 * printed text into a path, a button's place or null. `createDialogs` picks a builder by platform,
 * and the three builders return the same methods, so callers needn't know which tool ran. On Linux
 * a list of tools is tried in order, and the tool that ran also interprets its own outcome.
 * Windows and macOS hand a script to PowerShell or `osascript`; if `start` yields nothing there,
 * `noTool` stands in, whereas Linux throws. No state is kept between calls.
 */
import { statSync } from "node:fs";
import { basename, dirname } from "node:path";
import { type Outcome, run } from "./run";
import type { ButtonQuestion, FileQuestion, Shell } from "./shell";

/**
 * Picked from `Shell`, so a signature changed there fails to compile here instead of drifting
 * apart.
 */
type Dialogs = Pick<
  Shell,
  "askSavePath" | "askOpenPath" | "askFolder" | "askButton" | "showMessage"
>;

/** Open, save and message boxes by the tool that each system brings. */
export function createDialogs(platform = process.platform, start = run): Dialogs {
  // `start` is handed on to the builder, so a test can pass a platform name and its own function
  // and inspect the arguments without opening a box.
  if (platform === "win32") return windowsDialogs(start);
  if (platform === "darwin") return macDialogs(start);
  // Any platform other than the two above ends up here, not just Linux.
  return linuxDialogs(start);
}

/** A dismissed box ends with a failure code or prints nothing. */
const chosenPath = ({ code, output }: Outcome): string | null =>
  code === 0 && output !== "" ? output : null;

function linuxDialogs(start: typeof run): Dialogs {
  /** Asks with the first tool that is installed. */
  const ask = async (question: (tool: LinuxTool) => string[]) => {
    // One at a time and in list order: the next tool starts only after the one before it gave no
    // outcome.
    for (const tool of linuxTools) {
      const outcome = await start(tool.program, question(tool));
      // A dismissed box still yields an outcome object, which is truthy whatever its code, so the
      // user isn't asked again by the next tool. The tool goes back too, because the meaning of
      // code and output differs between tools.
      if (outcome) return { tool, outcome };
    }
    // Reached when no tool gave an outcome. The four ask methods pass this rejection to their
    // caller; `showMessage` catches it.
    throw new Error("Za odabir datoteka instaliraj program zenity, kdialog ili yad.");
  };

  return {
    askSavePath: async (question) => {
      const { outcome } = await ask((tool) => tool.file(question, "save"));
      return chosenPath(outcome);
    },
    askOpenPath: async (question) => {
      const { outcome } = await ask((tool) => tool.file(question, "open"));
      return chosenPath(outcome);
    },
    askFolder: async ({ title, startAt }) => {
      const { outcome } = await ask((tool) => tool.folder(title, startAt));
      return chosenPath(outcome);
    },
    async askButton(question) {
      // The tool that answered must read the outcome. For the second of three buttons zenity
      // prints the label while yad ends with code 1, and both `chosenButton` versions turn that
      // into 1.
      const { tool, outcome } = await ask((candidate) => candidate.buttons(question));
      return tool.chosenButton(outcome, question.buttons);
    },
    async showMessage(text) {
      // Turns the lack of a tool into null, so that reporting a message doesn't itself fail.
      const shown = await ask((tool) => tool.message(text)).catch(() => null);
      // With null the left side is undefined, which also differs from 0, so the text reaches the
      // console both without a tool and after a failure code.
      if (shown?.outcome.code !== 0) console.error(text);
    },
  };
}

type FileMode = "open" | "save";

/**
 * What differs between the Linux tools. The methods that return string arrays build arguments and
 * start nothing; `ask` does the starting.
 */
interface LinuxTool {
  program: string;
  file(question: FileQuestion, mode: FileMode): string[];
  folder(title: string, startAt: string): string[];
  buttons(question: ButtonQuestion): string[];
  /**
   * Gives the place in `buttons`, counted from 0, or null for no choice. It needs the same labels
   * in the same order as the `buttons` call that built the box.
   */
  chosenButton(outcome: Outcome, buttons: readonly string[]): number | null;
  message(text: string): string[];
}

/**
 * `["png", "jpg"]` becomes `*.png *.jpg`; an empty list matches all files. Both the GTK and the
 * KDE filters separate patterns by spaces, unlike the Windows ones below.
 */
const patterns = (extensions: readonly string[]) =>
  extensions.length === 0 ? "*" : extensions.map((extension) => `*.${extension}`).join(" ");

/** GTK's boxes open a folder only when its path ends in a slash. */
const gtkStart = (path: string) =>
  `--filename=${statSync(path, { throwIfNoEntry: false })?.isDirectory() ? `${path}/` : path}`;

/**
 * Shared by zenity and yad, which understand the same options here. A filter named Images for png
 * and jpg becomes `--file-filter=Images | *.png *.jpg`.
 */
const gtkFile = ({ title, startAt, filters }: FileQuestion, mode: FileMode) => [
  `--title=${title}`,
  gtkStart(startAt),
  ...(mode === "save" ? ["--save", "--confirm-overwrite"] : []),
  ...filters.map(({ name, extensions }) => `--file-filter=${name} | ${patterns(extensions)}`),
];

const zenity: LinuxTool = {
  program: "zenity",
  file: (question, mode) => ["--file-selection", ...gtkFile(question, mode)],
  folder: (title, startAt) => [
    "--file-selection",
    "--directory",
    `--title=${title}`,
    gtkStart(startAt),
  ],
  // Without `--no-markup` a `<` or `&` in a file name would be parsed as markup instead of shown.
  buttons: ({ title, message, detail, buttons }) => [
    "--question",
    "--no-markup",
    `--title=${title}`,
    `--text=${message}\n\n${detail}`,
    "--switch", // drops its own two buttons: its cancel button is indistinguishable from a dismissed box
    ...buttons.map((label) => `--extra-button=${label}`),
  ],
  // An extra button is told by its printed label, so the exit code isn't looked at. With Save,
  // Discard and Cancel, the output `Discard` gives 1, and an output that matches no label gives
  // null. Labels must differ, as `indexOf` stops at the first match.
  chosenButton: ({ output }, buttons) =>
    buttons.includes(output) ? buttons.indexOf(output) : null,
  message: (text) => ["--error", "--no-markup", "--title=Veltrano", `--text=${text}`],
};

const kdialog: LinuxTool = {
  program: "kdialog",
  file({ title, startAt, filters }, mode) {
    const kind = mode === "save" ? "--getsavefilename" : "--getopenfilename";
    const kinds = filters.map(({ name, extensions }) => `${name} (${patterns(extensions)})`);
    // The start path and the filters are positional and must follow the kind in this order. Two
    // filters become one argument such as `Images (*.png *.jpg)|PDF (*.pdf)`.
    return ["--title", title, kind, startAt, kinds.join("|")];
  },
  folder: (title, startAt) => ["--title", title, "--getexistingdirectory", startAt],
  buttons({ title, message, detail, buttons }) {
    // The yes/no box has room for two labels; a third one needs the cancel button.
    const kind = buttons.length > 2 ? "--yesnocancel" : "--yesno";
    // Place in this list equals the exit code of that button, which `chosenButton` relies on. Save
    // and Discard become `--yes-label Save --no-label Discard`, so Save ends with 0 and Discard
    // with 1.
    const labels = ["--yes-label", "--no-label", "--cancel-label"];
    return [
      ...["--title", title, kind, `${message}\n\n${detail}`],
      ...buttons.flatMap((label, place) => [labels[place] ?? "", label]),
    ];
  },
  chosenButton: ({ code }, buttons) => (code < buttons.length ? code : null),
  message: (text) => ["--title", "Veltrano", "--error", text],
};

const yadFileSize = ["--center", "--width=820", "--height=560"];

const yad: LinuxTool = {
  program: "yad",
  file: (question, mode) => ["--file", ...yadFileSize, ...gtkFile(question, mode)],
  folder: (title, startAt) => [
    ...["--file", "--directory", ...yadFileSize, `--title=${title}`, gtkStart(startAt)],
  ],
  // The number after the colon is the exit code yad ends with, so each button reports its own
  // place.
  buttons: ({ title, message, detail, buttons }) => [
    "--center",
    "--borders=16",
    "--no-markup",
    `--title=${title}`,
    `--text=${message}\n\n${detail}`,
    ...buttons.map((label, place) => `--button=${label}:${place}`),
  ],
  // With three buttons code 1 gives 1, while a code from 3 up, such as the 252 of the Escape key,
  // gives null.
  chosenButton: ({ code }, buttons) => (code < buttons.length ? code : null),
  // The button ends with code 0, which `showMessage` takes as proof that the text was seen.
  message: (text) => [
    ...[
      "--center",
      "--borders=16",
      "--no-markup",
      "--title=Veltrano",
      `--text=${text}`,
      "--button=U redu:0",
    ],
  ],
};

/** GNOME's tool, KDE's, and a small one that runs anywhere. */
const linuxTools = [zenity, kdialog, yad];

/** Both systems bring their tool; a broken installation counts as a dismissed box. */
const noTool: Outcome = { code: 1, output: "" };

function windowsDialogs(start: typeof run): Dialogs {
  /** The texts go through the environment, so that no file name can become a part of the script. */
  const powershell = async (script: string, texts: Record<string, string>) =>
    (await start(
      "powershell.exe",
      ["-NoProfile", "-STA", "-Command", windowsPreamble + script],
      Object.fromEntries(Object.entries(texts).map(([name, text]) => [`VT_${name}`, text])),
    )) ?? noTool;

  // `kind` is one of two fixed words and completes the class name; it is the only value put into
  // the script text itself.
  const file = async ({ title, startAt, filters }: FileQuestion, kind: "Save" | "Open") => {
    // A path that doesn't exist gives undefined rather than an exception, and then counts as a
    // file, which suits the name of a file yet to be saved.
    const isFolder = statSync(startAt, { throwIfNoEntry: false })?.isDirectory() ?? false;
    const script = `
      $box = New-Object System.Windows.Forms.${kind}FileDialog
      $box.Title = $env:VT_TITLE
      $box.InitialDirectory = $env:VT_FOLDER
      $box.FileName = $env:VT_FILE
      $box.Filter = $env:VT_FILTER
      if ($box.ShowDialog($owner) -eq 'OK') { [Console]::Out.Write($box.FileName) }`;
    // A path to `plan.pdf` in `C:\Data` is split into the folder `C:\Data` and the file
    // `plan.pdf`. The keys get the prefix `VT_` in `powershell` and must match the names that the
    // script reads.
    const texts = {
      TITLE: title,
      FOLDER: isFolder ? startAt : dirname(startAt),
      FILE: isFolder ? "" : basename(startAt),
      FILTER: filters
        .map(({ name, extensions }) => {
          // Windows separates patterns by semicolons, and names, patterns and filters by bars:
          // `Images|*.png;*.jpg|All|*.*`.
          const patterns = extensions.map((extension) => `*.${extension}`).join(";") || "*.*";
          return `${name}|${patterns}`;
        })
        .join("|"),
    };
    return chosenPath(await powershell(script, texts));
  };

  return {
    askSavePath: (question) => file(question, "Save"),
    askOpenPath: (question) => file(question, "Open"),
    async askFolder({ title, startAt }) {
      const script = `
        $box = New-Object System.Windows.Forms.FolderBrowserDialog
        $box.Description = $env:VT_TITLE
        $box.SelectedPath = $env:VT_FOLDER
        if ($box.ShowDialog($owner) -eq 'OK') { [Console]::Out.Write($box.SelectedPath) }`;
      return chosenPath(await powershell(script, { TITLE: title, FOLDER: startAt }));
    },
    // Builds a small form whose buttons carry their place as `Tag`. A click stores that place
    // before closing the form; closing it in another way leaves the initial -1. The first button
    // is also the one that Enter presses.
    async askButton({ title, message, detail, buttons }) {
      // The system's own message box doesn't support custom button labels.
      const script = `
        $box = New-Object System.Windows.Forms.Form -Property @{
          Text = $env:VT_TITLE; AutoSize = $true; AutoSizeMode = 'GrowAndShrink'; TopMost = $true
          FormBorderStyle = 'FixedDialog'; MaximizeBox = $false; MinimizeBox = $false
          StartPosition = 'CenterScreen'; Padding = 14 }
        $rows = New-Object System.Windows.Forms.FlowLayoutPanel -Property @{
          FlowDirection = 'TopDown'; AutoSize = $true }
        $text = New-Object System.Windows.Forms.Label -Property @{
          Text = $env:VT_TEXT; AutoSize = $true; MaximumSize = '460,0'; Margin = '3,3,3,14' }
        $row = New-Object System.Windows.Forms.FlowLayoutPanel -Property @{ AutoSize = $true }
        $script:answer = -1
        $place = 0
        foreach ($label in $env:VT_BUTTONS.Split([char]10)) {
          $button = New-Object System.Windows.Forms.Button -Property @{
            Text = $label; AutoSize = $true; Tag = $place }
          $button.Add_Click({ $script:answer = $this.Tag; $box.Close() })
          if ($place -eq 0) { $box.AcceptButton = $button }
          $row.Controls.Add($button)
          $place++
        }
        $rows.Controls.AddRange(@($text, $row))
        $box.Controls.Add($rows)
        [void]$box.ShowDialog($owner)
        [Console]::Out.Write($script:answer)`;
      // The script splits the labels at character 10, so a label must not contain a line break, or
      // it would become two buttons and shift the places after it.
      const texts = { TITLE: title, TEXT: `${message}\n\n${detail}`, BUTTONS: buttons.join("\n") };
      // Both a failed script and a box closed without a click end up as -1 and so as null; a
      // printed `0` stays 0, the first button.
      const answer = Number(chosenPath(await powershell(script, texts)) ?? -1);
      return answer >= 0 ? answer : null;
    },
    async showMessage(text) {
      const script = "[void][System.Windows.Forms.MessageBox]::Show($env:VT_TEXT, 'Veltrano')";
      const shown = await powershell(script, { TEXT: text });
      if (shown.code !== 0) console.error(text);
    },
  };
}

/** An invisible owner in front keeps the box from opening behind the program's window. */
const windowsPreamble = `
  [Console]::OutputEncoding = [System.Text.Encoding]::UTF8
  Add-Type -AssemblyName System.Windows.Forms
  [System.Windows.Forms.Application]::EnableVisualStyles()
  $owner = New-Object System.Windows.Forms.Form -Property @{ TopMost = $true }
`;

function macDialogs(start: typeof run): Dialogs {
  /** The texts are arguments of the script, not parts of it. */
  const script = async (lines: string, ...texts: string[]) =>
    (await start("osascript", ["-e", `on run argv\nactivate\n${lines}\nend run`, ...texts])) ??
    noTool;

  // The `choose` command differs in one word for files and folders. The title must stay the first
  // text and the path the second, as the script reads them by position.
  const choose = async (
    kind: "file" | "folder",
    { title, startAt }: Pick<FileQuestion, "title" | "startAt">,
  ) =>
    chosenPath(
      await script(
        `POSIX path of (choose ${kind} with prompt (item 1 of argv) default location (POSIX file (item 2 of argv)))`,
        title,
        startAt,
      ),
    );

  return {
    // The suggested name and its folder are separate parameters in AppleScript, hence the split of
    // `startAt`.
    askSavePath: async ({ title, startAt }) =>
      chosenPath(
        await script(
          `POSIX path of (choose file name with prompt (item 1 of argv) default name (item 2 of argv) default location (POSIX file (item 3 of argv)))`,
          title,
          basename(startAt),
          dirname(startAt),
        ),
      ),
    askOpenPath: (question) => choose("file", question),
    askFolder: (question) => choose("folder", question),
    async askButton({ title, message, detail, buttons }: ButtonQuestion) {
      // Items 1 to 3 of the arguments are title, message and detail, so the label at place 0 is
      // item 4.
      const labels = buttons.map((_label, place) => `item ${place + 4} of argv`);
      // An alert puts its last button rightmost, so the reversed list `{item 6, item 5, item 4}`
      // shows the first of three labels there, and item 4 is also the default.
      const answer = chosenPath(
        await script(
          `button returned of (display alert (item 2 of argv) message (item 3 of argv) buttons {${labels.reverse().join(", ")}} default button (item 4 of argv))`,
          title,
          message,
          detail,
          ...buttons,
        ),
      );
      // The script prints the label, not a place. The reversal above changed `labels` alone, so
      // `buttons` still has the caller's order.
      return answer === null ? null : buttons.indexOf(answer);
    },
    async showMessage(text) {
      const shown = await script(`display alert "Veltrano" message (item 1 of argv)`, text);
      if (shown?.code !== 0) console.error(text);
    },
  };
}
