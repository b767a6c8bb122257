/** Reads the text of veltrano.config.json. Throws a sentence for the user, who edits that file by hand. */
export function parseConfiguration(text) {
  try {
    // Editors on Windows put a byte-order mark in front.
    const configuration = JSON.parse(text.replace(/^\uFEFF/, ""));
    // In JSON, the path "C:\new" has a line break in its middle.
    if (/\p{Cc}/u.test(configuration.browser)) throw new Error(configuration.browser);
    return configuration;
  } catch (cause) {
    throw new Error(
      'Datoteku veltrano.config.json nije moguće pročitati: provjeri navodnike i zareze, a u putanjama udvostruči svaku obrnutu kosu crtu ("C:\\\\Program Files\\\\…").',
      { cause },
    );
  }
}
