/*
 * Clicks the portal's control with the given name once it is enabled, and doesn't wait for the
 * download.
 */
import type { PageTools } from "./createPageTools";

export async function downloadMicroInvoiceCopy(label: string, tools: PageTools): Promise<void> {
  if (!tools.isOnPortal()) throw new Error("Nije otvoren službeni MIKROeRAČUN.");
  const control = await tools.wait(
    () => tools.findControl(label),
    `Portal nije ponudio ${label}.`,
    { everyMs: 150, limitMs: 15_000 },
  );
  control.click();
}
