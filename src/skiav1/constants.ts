/** Scene units a metre: scene x = metres × this, scene y = −metres × this (the scene's y points down). */
export const SCENE_COORDINATE_RESOLUTION = 10;

/** Scene units a map image pixel: maps have 0.05 m a pixel. */
export const RASTER_IMAGE_DISPLAY_SCALE = 0.5;

/** The lower-left corner, in metres, of a map that names none. */
export const DEFAULT_MAP_ORIGIN: Readonly<{ x: number; y: number }> = { x: 0, y: 0 };

/** Scene units between two grid lines: one metre. */
export const DEFAULT_GRID_SPACING = 10;
