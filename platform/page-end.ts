/** Calls back when the browser's page is closed or loaded anew; a phone has none. Returns its own undo. */
export const onPageEnd = (_listener: () => void) => () => {};
