import type { GraphicStyle } from './types';

/* Style records are shared by many graphics: give a graphic a copy, never change one in place. */

export const SelectedStrokeColor = 'rgba(25, 137, 25, 1)';

const base = {
  strokeWidth: 0,
  selectedStrokeWidth: 1,
  selectedStrokeColor: SelectedStrokeColor,
  opacity: 1,
  order: 0,
};

/** For zones of a type without a style of its own, and for new ones. */
export const DEFAULT_STYLE: GraphicStyle = {
  ...base,
  fillColor: 'rgba(100, 149, 237, 0.3)',
  strokeColor: '#6495ED',
};

export const PLANNING_STYLE: GraphicStyle = {
  ...base,
  fillColor: 'rgba(57, 120, 246, 0.2)',
  strokeColor: '#FFAE36',
  strokeWidth: 1,
};

export const ROBOT_WALL_STYLE: GraphicStyle = {
  ...base,
  fillColor: 'rgba(100, 149, 237, 0.8)',
  strokeColor: '#6495ED',
  strokeWidth: 1,
};

export const CLOUD_WALL_STYLE: GraphicStyle = {
  ...ROBOT_WALL_STYLE,
  selectedStrokeColor: 'rgba(0, 255, 0, 0.64)',
};

/** By zone type. */
export type ShapeStyles = Readonly<Record<number, GraphicStyle>>;

export const SHAPE_STYLE: ShapeStyles = {
  // without a type
  0: {
    ...base,
    fillColor: 'rgba(231, 54, 54, .81)',
    strokeColor: '#E73636',
    strokeWidth: 1,
    selectedStrokeColor: 'rgba(100, 149, 237, 0.64)',
    order: 3,
  },
  // forbidden
  1: {
    ...base,
    fillColor: 'rgba(255, 145, 145, 0.8)',
    strokeColor: '#ff9191',
    strokeWidth: 1,
    order: 2,
  },
  // slope
  2: {
    ...base,
    fillColor: 'rgba(100, 149, 237, 0.5)',
    strokeColor: '#6495ED',
    strokeWidth: 1,
    order: 1,
  },
  // passable
  3: { ...base, fillColor: 'rgba(255, 255, 255, 1)', strokeColor: '#d6d6d6' },
  // entrance
  5: { ...base, fillColor: 'rgba(244, 232, 232, 0.5)', strokeColor: '#D4B8AD', order: 4 },
  // carpet
  6: { ...base, fillColor: 'rgba(183, 137, 118, 0.8)', strokeColor: '#B78876', order: 4 },
  // drop
  7: { ...base, fillColor: '#F6E7BC', strokeColor: '#F6E7BC', order: 4 },
};

/** For the zone editors, where a passable zone must show its outline. */
export const SHAPE_STYLE_EDIT: ShapeStyles = {
  ...SHAPE_STYLE,
  3: { ...SHAPE_STYLE[3]!, strokeWidth: 1 },
};
