/** Ends after so many milliseconds. */
export const pause = (ms = 0) => new Promise<undefined>((end) => setTimeout(end, ms));
