/**
 * Base64 of the password that the first page has checked, for the second one: a route parameter
 * would show it in the browser's address bar and history. "" while there is none.
 */
let checked = '';

export const keepPassword = (encoded: string) => {
  checked = encoded;
};
export const checkedPassword = () => checked;
