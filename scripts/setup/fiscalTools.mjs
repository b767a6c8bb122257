import { findProgram, installOnDebian } from "./browser.mjs";

/** The programs with which the tests check fiscal requests and exports, and their Debian packages. */
const packages = {
  xmllint: "libxml2-utils",
  xmlsec1: "xmlsec1",
  openssl: "openssl",
  unzip: "unzip",
};

export function installFiscalTools() {
  const missing = Object.entries(packages).filter(([program]) => !findProgram([program]));
  if (missing.length > 0) installOnDebian(...missing.map(([, name]) => name));
}
