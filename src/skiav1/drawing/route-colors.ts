/** The marks of a route's vertices and their headings. */
export const ROUTE_COLOR = '#ff6b6b';
/** Those of its first vertex. */
export const ROUTE_START_COLOR = '#4dabf7';
export const ROUTE_DOT_COLOR = '#ffffff';
/** Around a route's selected vertex and a selected wall. */
export const HANDLE_FRAME_COLOR = 'rgba(255, 107, 107, 0.8)';
/** Scene units on, scene units off. */
export const HANDLE_FRAME_DASHES = [8, 8];
