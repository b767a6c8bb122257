/**
 * A window's first page, empty and in the program's colour. Its address appears in the browser's
 * command line, which every user of the computer can read, so it has no token.
 */
export const emptyPage = "/window.html";
