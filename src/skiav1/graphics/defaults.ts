/*
 * Starting values for graphics, edit handles, the view and the state of an editing gesture.
 */
import type { EditContext, GraphicTransform, SceneTransform } from './types';

export const DEFAULT_TRANSFORM: GraphicTransform = {
  x: 0,
  y: 0,
  width: 100,
  height: 100,
  rotation: 0,
  scaleX: 1,
  scaleY: 1,
};

/** The look of edit handles. */
export const DEFAULT_CONTROL_POINT_STYLE = {
  size: 10,
  fillColor: '#FFFFFF',
  strokeColor: '#007AFF',
  strokeWidth: 2,
  hoverColor: '#007AFF',
  activeColor: '#FF3B30',
};

/**
 * Leaves coordinates as they are: scene point (30, 40) is drawn at screen point (30, 40).
 */
export const DEFAULT_VIEWPORT: SceneTransform = {
  scale: 1,
  rotation: 0,
  translateX: 0,
  translateY: 0,
};

/**
 * Builds a new object on each call, so one gesture's changes don't reach another's context.
 */
export const createDefaultEditContext = (): EditContext => ({
  state: 'idle',
  selectedGraphicId: null,
  selectedControlPosition: null,
  startPoint: null,
  lastPoint: null,
  viewportGestureEnabled: true,
});
