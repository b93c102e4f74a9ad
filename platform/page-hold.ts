/** A phone has no page that could be closed: it keeps the app as it is. */
export const holdPage = (): (() => void) => () => {};
