/** For what something else lies over: screen readers pass it by. */
export const covered = (isCovered: boolean) => ({ 'aria-hidden': isCovered });
