import type { PropsWithChildren } from 'react';

/** Leaves for a blank page, which ends all timers and connections. */
export const quitApp = () => window.location.replace('about:blank');

export const QuitBoundary = ({ children }: PropsWithChildren) => children;
