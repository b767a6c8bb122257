import { programLogoPath } from "../documentBranding";

let logo: Promise<string> | null = null;

/** The program's logo as a data URL, fetched once; after a failure the next call tries again. */
export function loadProgramLogo(): Promise<string> {
  logo ??= fetchLogo().catch((error) => {
    logo = null;
    throw error;
  });
  return logo;
}

async function fetchLogo(): Promise<string> {
  const answer = await fetch(programLogoPath).catch(() => null);
  if (!answer?.ok) throw new Error("VT logo za dokumente nije dostupan.");
  const bytes = await answer.blob();
  return new Promise((resolve, reject) => {
    const reader = new FileReader();
    reader.onload = () => resolve(String(reader.result));
    reader.onerror = () => reject(new Error("VT logo nije učitan.", { cause: reader.error }));
    reader.readAsDataURL(bytes);
  });
}
