/**
 * Renders nothing: a browser page has no system status bar to style.
 */
export const AppStatusBar = () => null;
