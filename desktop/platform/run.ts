import { execFile } from "node:child_process";

export interface Outcome {
  code: number;
  output: string;
}

/** Runs a program with a list of arguments, never through a command line. null: there is no such program. */
export function run(
  program: string,
  args: readonly string[],
  env: NodeJS.ProcessEnv = {},
): Promise<Outcome | null> {
  return new Promise((done) => {
    const options = { env: { ...process.env, ...env }, maxBuffer: 16e6, windowsHide: true };
    execFile(program, args, options, (error, output) => {
      if (error?.code === "ENOENT") return done(null);
      done({ code: error ? Number(error.code ?? 1) : 0, output: output.replace(/\r?\n$/, "") });
    });
  });
}
