import type {
  BoxGraphic,
  CircleGraphic,
  ControlPointId,
  GraphicPatch,
  GraphicTransform,
  SceneGraphic,
  ScenePoint,
  VertexGraphic,
} from '../graphics/types';
import { getVertexIndex, RESIZE_DIRECTIONS } from './handles';

/** Scene units: 10 cm. What is smaller already may stay so, but can't shrink. */
const MIN_SIZE = 1;

interface GraphicHandler {
  /**
   * One step of a drag: the fields that change, or null. `delta` is the finger's movement in scene
   * units; for boxes and circles turned into their own frame.
   */
  calculateResize(
    graphic: SceneGraphic,
    handle: ControlPointId,
    delta: ScenePoint,
    transform?: GraphicTransform,
  ): GraphicPatch | null;
}

/** The new length of a side when its end moves outwards by `change`. */
function resized(length: number, change: number): number {
  'worklet';
  return Math.max(length + change, Math.min(length, MIN_SIZE));
}

function resizeBox(graphic: SceneGraphic, handle: ControlPointId, delta: ScenePoint) {
  'worklet';
  const direction = RESIZE_DIRECTIONS[handle];
  if (!direction) return null;
  const box = graphic as BoxGraphic;
  const width = resized(box.width, delta.x * direction[0]);
  const height = resized(box.height, delta.y * direction[1]);
  return {
    x: direction[0] < 0 ? box.x + box.width - width : box.x,
    y: direction[1] < 0 ? box.y + box.height - height : box.y,
    width,
    height,
  };
}

function resizeCircle(graphic: SceneGraphic, handle: ControlPointId, delta: ScenePoint) {
  'worklet';
  const direction = RESIZE_DIRECTIONS[handle];
  if (!direction) return null;
  const { r } = graphic as CircleGraphic;
  const change = delta.x * direction[0] + delta.y * direction[1];
  return { r: resized(r * 2, change * 2) / 2 };
}

function moveVertex(graphic: SceneGraphic, handle: ControlPointId, delta: ScenePoint) {
  'worklet';
  const { points } = graphic as VertexGraphic;
  const index = getVertexIndex(handle);
  if (!points[index]) return null;
  return {
    points: points.map((point, i) =>
      i === index ? { x: point.x + delta.x, y: point.y + delta.y } : point,
    ),
  };
}

const handlers: Readonly<Record<string, GraphicHandler>> = {
  rect: { calculateResize: resizeBox },
  ellipse: { calculateResize: resizeBox },
  circle: { calculateResize: resizeCircle },
  polygon: { calculateResize: moveVertex },
  line: { calculateResize: moveVertex },
};

export function getGraphicHandler(kind: string): GraphicHandler | null {
  'worklet';
  return handlers[kind] ?? null;
}
