/** "Čičak" gives "Cicak". Letters that are no base letter with an accent, such as đ, are kept. */
export const withoutAccents = (text: string): string =>
  text.normalize("NFD").replace(/[\u0300-\u036f]/g, "");
