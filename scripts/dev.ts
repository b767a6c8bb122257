// `npm run dev`: serves the page with hot reload, for any browser. There is no bridge, so the page
// offers downloads instead of system dialogs.
import { join } from "node:path";
import { build, createServer, type Plugin, type Rolldown } from "vite";
import { programIn } from "../desktop/main";
import { systemFolders } from "../desktop/platform/systemFolders";
import { hostRoutes } from "../desktop/startDesktop";

const root = join(import.meta.dirname, "..");
const routes = hostRoutes(await systemFolders(), programIn(root));

/** The solver is a classic script with a build of its own; it is built for each request. */
async function buildSolver(): Promise<string> {
  const [{ output }] = (await build({
    configFile: join(root, "vite.solver.config.ts"),
    logLevel: "error",
    build: { write: false },
  })) as Rolldown.RolldownOutput[];
  return output[0].code;
}

const pageHost: Plugin = {
  name: "page-host",
  configureServer({ middlewares, config }) {
    const serve = (path: string, type: string, body: () => string | Promise<string>) =>
      middlewares.use(path, async (_request, response, fail) => {
        try {
          const text = await body();
          response.writeHead(200, { ...config.server.headers, "Content-Type": type }).end(text);
        } catch (error) {
          fail(error);
        }
      });
    for (const [path, { body }] of Object.entries(routes)) serve(path, "application/json", body);
    serve("/solver/packingsolver.js", "text/javascript", buildSolver);
  },
};

const server = await createServer({
  configFile: join(root, "vite.config.ts"),
  server: { host: "127.0.0.1" },
  plugins: [pageHost],
});
await server.listen();
server.printUrls();
