/*
 * Asks for paths and choices through programs of the operating system, started by `run` or a
 * function given in its place. The platform decides between three builders, whose methods take the
 * same questions and give a path, a button's place or null. Linux tries zenity and then kdialog,
 * Windows runs a PowerShell script, and macOS runs AppleScript. Results pass through `chosen`,
 * except for the Linux buttons and the messages, which read the outcome themselves. A null outcome
 * means that no program answered: questions then throw, while messages go to the console.
 */
import { statSync } from "node:fs";
import { basename, dirname } from "node:path";
import { type Outcome, run } from "./run";
import type { ButtonQuestion, FileQuestion, Shell } from "./shell";

/**
 * Tied to `Shell` by `Pick`, so the compiler reports a method that no longer fits it.
 */
type Dialogs = Pick<
  Shell,
  "askSavePath" | "askOpenPath" | "askFolder" | "askButton" | "showMessage"
>;

/** Open, save and message boxes by the tool that each system brings. */
export function createDialogs(platform = process.platform, start = run): Dialogs {
  // The parameters default to the real platform and `run`; other values let a test read the
  // arguments that a system would get.
  if (platform === "win32") return windowsDialogs(start);
  if (platform === "darwin") return macDialogs(start);
  return linuxDialogs(start);
}

/**
 * A function rather than a ready error, so that each failure gets its own stack trace.
 */
const noTool = () =>
  new Error("Za odabir datoteka instaliraj program zenity ili kdialog pa pokušaj ponovno.");

/** A dismissed box ends with a failure code and prints nothing. */
const chosen = (outcome: Outcome | null): string | null => {
  // Null is kept apart from a dismissed box: the first is an error for the caller, the second an
  // ordinary answer of null.
  if (outcome === null) throw noTool();
  // Both conditions are needed: code 0 with nothing printed is no path either.
  return outcome.code === 0 && outcome.output !== "" ? outcome.output : null;
};

function linuxDialogs(start: typeof run): Dialogs {
  /** GNOME's tool first, then KDE's; null when neither is there. */
  const either = async (zenity: string[], kdialog: string[]) =>
    (await start("zenity", zenity)) ?? (await start("kdialog", kdialog));

  // `["png", "jpg"]` gives `*.png *.jpg`, and no extensions give `*`. The result fits the filters
  // of both tools.
  const patterns = (extensions: readonly string[]) =>
    extensions.length === 0 ? "*" : extensions.map((extension) => `*.${extension}`).join(" ");

  // Prepares the same question in the forms of both tools, since it isn't known yet which one will
  // answer.
  const file = async ({ title, startAt, filters }: FileQuestion, save: boolean) => {
    const zenity = ["--file-selection", `--title=${title}`, `--filename=${asStart(startAt)}`];
    // Saving needs the first flag to accept the name of a new file, and the second to ask before
    // an existing one is chosen.
    if (save) zenity.push("--save", "--confirm-overwrite");
    zenity.push(
      ...filters.map(({ name, extensions }) => `--file-filter=${name} | ${patterns(extensions)}`),
    );
    // KDE wants one argument for all filters, such as `Images (*.png *.jpg)|PDF (*.pdf)`, where
    // zenity takes an option for each.
    const kdeFilters = filters.map(({ name, extensions }) => `${name} (${patterns(extensions)})`);
    const kind = save ? "--getsavefilename" : "--getopenfilename";
    // kdialog reads the path and the filters by position, so they must directly follow `kind` in
    // this order.
    return chosen(await either(zenity, ["--title", title, kind, startAt, kdeFilters.join("|")]));
  };

  return {
    askSavePath: (question) => file(question, true),
    askOpenPath: (question) => file(question, false),
    askFolder: async ({ title, startAt }) =>
      chosen(
        await either(
          ["--file-selection", "--directory", `--title=${title}`, `--filename=${asStart(startAt)}`],
          ["--title", title, "--getexistingdirectory", startAt],
        ),
      ),
    // Doesn't use `either`, because the two tools report a button differently: zenity by code 0 or
    // a printed label, kdialog by its exit code.
    async askButton({ title, message, detail, buttons }) {
      const text = `${message}\n\n${detail}`;
      // The first label is split off because it becomes zenity's OK button and kdialog's yes
      // button, which both end with code 0.
      const [first = "", ...others] = buttons;
      // Zenity prints the text of an extra button, and takes its order from right to left.
      const zenity = await start("zenity", [
        "--question",
        "--no-markup",
        `--title=${title}`,
        `--text=${text}`,
        `--ok-label=${first}`,
        `--cancel-label=${others.at(-1) ?? ""}`,
        ...others.slice(0, -1).map((label) => `--extra-button=${label}`),
      ]);
      // Any outcome of zenity is final, even a failure code; kdialog gets its turn only when
      // zenity gave null.
      if (zenity) {
        if (zenity.code === 0) return 0;
        // With Save, Discard and Cancel, a click on Discard prints that label and gives 1. Place 0
        // was settled by the code above, and output that matches no label gives -1, so both fall
        // to null here.
        const extra = buttons.indexOf(zenity.output);
        return extra > 0 ? extra : null;
      }
      const kdialog = await start("kdialog", [
        "--title",
        title,
        "--yesnocancel",
        text,
        ...["--yes-label", first, "--no-label", others[0] ?? "", "--cancel-label", others[1] ?? ""],
      ]);
      if (kdialog === null) throw noTool();
      // The codes 0, 1 and 2 stand for yes, no and cancel, the order in which the labels were
      // handed over. A higher code is no choice.
      return kdialog.code <= 2 ? kdialog.code : null;
    },
    async showMessage(text) {
      const shown = await either(
        ["--error", "--no-markup", "--title=Veltrano", `--text=${text}`],
        ["--title", "Veltrano", "--error", text],
      );
      // `?.` covers the case of neither tool: undefined differs from 0, so the text is still
      // printed.
      if (shown?.code !== 0) console.error(text);
    },
  };
}

/** Zenity opens a folder only when its path ends in a slash. */
function asStart(path: string): string {
  // With `throwIfNoEntry` off, a missing path isn't an error and stays as it is, so the name of a
  // new file survives. An existing `/home/docs` folder becomes `/home/docs/`.
  return statSync(path, { throwIfNoEntry: false })?.isDirectory() ? `${path}/` : path;
}

function windowsDialogs(start: typeof run): Dialogs {
  /** The texts go through the environment, so that no file name can become a part of the script. */
  const powershell = (script: string, texts: Record<string, string>) =>
    start(
      "powershell.exe",
      ["-NoProfile", "-STA", "-ExecutionPolicy", "Bypass", "-Command", windowsPreamble + script],
      Object.fromEntries(Object.entries(texts).map(([name, text]) => [`VT_${name}`, text])),
    );

  const file = async ({ title, startAt, filters }: FileQuestion, kind: "Save" | "Open") => {
    // Decides whether `startAt` is split below. A path that isn't there yet counts as a file.
    const isFolder = statSync(startAt, { throwIfNoEntry: false })?.isDirectory() ?? false;
    // Of the values, just the word Save or Open is written into the script; the rest is read from
    // variables when it runs.
    const script = `
      $box = New-Object System.Windows.Forms.${kind}FileDialog
      $box.Title = $env:VT_TITLE
      $box.InitialDirectory = $env:VT_FOLDER
      $box.FileName = $env:VT_FILE
      $box.Filter = $env:VT_FILTER
      if ($box.ShowDialog($owner) -eq 'OK') { [Console]::Out.Write($box.FileName) }`;
    // For `plan.pdf` in `C:\Data` the box starts in `C:\Data` with `plan.pdf` filled in; for a
    // folder it starts in the folder itself. Renaming a key here means renaming its `VT_` variable
    // in the script.
    const texts = {
      TITLE: title,
      FOLDER: isFolder ? startAt : dirname(startAt),
      FILE: isFolder ? "" : basename(startAt),
      FILTER: filters
        .map(({ name, extensions }) => {
          // Yields `*.png;*.jpg`, or `*.*` for an empty list. Name and patterns alternate between
          // bars in the finished filter, as in `Images|*.png;*.jpg`.
          const patterns = extensions.map((extension) => `*.${extension}`).join(";") || "*.*";
          return `${name}|${patterns}`;
        })
        .join("|"),
    };
    return chosen(await powershell(script, texts));
  };

  return {
    askSavePath: (question) => file(question, "Save"),
    askOpenPath: (question) => file(question, "Open"),
    async askFolder({ title, startAt }) {
      // Writes the path only after OK, so a cancelled box prints nothing and `chosen` makes null
      // of it.
      const script = `
        $box = New-Object System.Windows.Forms.FolderBrowserDialog
        $box.Description = $env:VT_TITLE
        $box.SelectedPath = $env:VT_FOLDER
        if ($box.ShowDialog($owner) -eq 'OK') { [Console]::Out.Write($box.SelectedPath) }`;
      return chosen(await powershell(script, { TITLE: title, FOLDER: startAt }));
    },
    // The form is modal, so the last line of the script runs after it has closed and prints the
    // stored place. That is the `Tag` of the clicked button, or the initial -1 if none was
    // clicked.
    async askButton({ title, message, detail, buttons }) {
      // The system's own box knows no free button texts.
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
      // Line breaks separate the labels in the one variable, so no label may contain one; the
      // script would count it as two buttons.
      const texts = { TITLE: title, TEXT: `${message}\n\n${detail}`, BUTTONS: buttons.join("\n") };
      // `2` becomes 2, the third button. A null from `chosen` is replaced by -1, because
      // `Number(null)` would be 0 and pass for the first button.
      const answer = Number(chosen(await powershell(script, texts)) ?? -1);
      return answer >= 0 ? answer : null;
    },
    async showMessage(text) {
      const script = "[void][System.Windows.Forms.MessageBox]::Show($env:VT_TEXT, 'Veltrano')";
      const shown = await powershell(script, { TEXT: text });
      // The exit code tells whether the script ran, not what was clicked; without a box the
      // console keeps the text.
      if (shown?.code !== 0) console.error(text);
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
  const script = (lines: string, ...texts: string[]) =>
    start("osascript", ["-e", `on run argv\nactivate\n${lines}\nend run`, ...texts]);

  return {
    // Texts are numbered in the order they are passed: title, suggested name, folder. Changing
    // that order means changing the item numbers in the script.
    askSavePath: async ({ title, startAt }) =>
      chosen(
        await script(
          `POSIX path of (choose file name with prompt (item 1 of argv) default name (item 2 of argv) default location (POSIX file (item 3 of argv)))`,
          title,
          basename(startAt),
          dirname(startAt),
        ),
      ),
    askOpenPath: async ({ title, startAt }) =>
      chosen(
        await script(
          `POSIX path of (choose file with prompt (item 1 of argv) default location (POSIX file (item 2 of argv)))`,
          title,
          startAt,
        ),
      ),
    askFolder: async ({ title, startAt }) =>
      chosen(
        await script(
          `POSIX path of (choose folder with prompt (item 1 of argv) default location (POSIX file (item 2 of argv)))`,
          title,
          startAt,
        ),
      ),
    async askButton({ title, message, detail, buttons }: ButtonQuestion) {
      // Three texts come before the labels, so places 0, 1 and 2 are items 4, 5 and 6.
      const labels = buttons.map((_label, place) => `item ${place + 4} of argv`);
      // `reverse` makes `item 6, item 5, item 4` of three labels, as an alert shows its last
      // button at the right. The first label thereby sits at the right and is the default.
      const answer = chosen(
        await script(
          `button returned of (display alert (item 2 of argv) message (item 3 of argv) buttons {${labels.reverse().join(", ")}} default button (item 4 of argv))`,
          title,
          message,
          detail,
          ...buttons,
        ),
      );
      // The alert returns the label's text, which is looked up in `buttons`, whose order the
      // reversal didn't touch. Equal labels would both give the first place.
      return answer === null ? null : buttons.indexOf(answer);
    },
    async showMessage(text) {
      const shown = await script(`display alert "Veltrano" message (item 1 of argv)`, text);
      if (shown?.code !== 0) console.error(text);
    },
  };
}
