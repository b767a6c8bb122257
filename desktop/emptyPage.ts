/**
 * A window's first page, empty and in the program's colour. Its address stands in the browser's
 * command line, which every user of the computer can read: it bears no token.
 */
export const emptyPage = "/window.html";
