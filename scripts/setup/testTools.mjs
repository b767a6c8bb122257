import { findProgram, installOnDebian } from "./programs.mjs";

/** The programs with which tests check PDFs, barcodes, XML and archives, and their Debian packages. */
const packages = {
  qpdf: "qpdf",
  pdftotext: "poppler-utils",
  ZXingReader: "zxing-cpp-tools",
  xmllint: "libxml2-utils",
  xmlsec1: "xmlsec1",
  openssl: "openssl",
  unzip: "unzip",
};

export const hasPaperTools = () => ["qpdf", "pdftotext"].every((name) => findProgram([name]));

export function installTestTools() {
  // One by one, because a package that this Debian release lacks would fail the others with it.
  for (const [program, name] of Object.entries(packages)) {
    if (!findProgram([program])) installOnDebian(name);
  }
}
