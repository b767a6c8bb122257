declare module "subset-font" {
  /** Returns the font with the text's characters alone. */
  export default function subsetFont(
    font: Buffer,
    text: string,
    options?: { targetFormat?: "truetype" | "woff" | "woff2" },
  ): Promise<Buffer>;
}
