import { Skia } from '@shopify/react-native-skia';
import { pause } from '@/lib/pause';
import { useLiveOverlayStore } from '@/src/skiav1/scene/live-overlay-store';
import type { SceneManager } from '@/src/skiav1/scene/manager';

/** A square image with marks in it, as an address. */
export function drawImage(
  side: number,
  ground: string,
  ...marks: [color: string, x: number, y: number][]
) {
  const surface = Skia.Surface.Make(side, side)!;
  const canvas = surface.getCanvas();
  canvas.clear(Skia.Color(ground));
  const paint = Skia.Paint();
  for (const [color, x, y] of marks) {
    paint.setColor(Skia.Color(color));
    canvas.drawRect(Skia.XYWHRect(x, y, 8, 8), paint);
  }
  const image = surface.makeImageSnapshot();
  const uri = `data:image/png;base64,${image.encodeToBase64()}`;
  for (const tool of [paint, image, surface]) tool.dispose();
  return uri;
}

const item = { mapId: '', planId: 'run', visible: true, version: 1, updatedAt: 1 };

/**
 * Adds all that the scene to edit has not, on a map whose lower left corner is at -3, 2 m. `SPOTS` lists
 * where it is seen.
 */
export function fillScene(manager: SceneManager) {
  manager.setSceneImageSource(
    { uri: drawImage(1000, '#ffffff', ['#ff0000', 460, 200]) },
    { x: -3, y: 2 },
  );
  manager.setCleanAreaJobImages([
    { jobImgUrl: drawImage(40, 'rgba(0, 200, 0, 0.5)'), originX: 15, originY: 25 },
  ]);
  const { replacePlanningScene, setDynamicDrivingPath, setDynamicRaster, upsertRobots } =
    useLiveOverlayStore.getState();
  const box = (x: number, y: number) => [
    { x, y },
    { x: x + 40, y },
    { x: x + 40, y: y + 30 },
    { x, y: y + 30 },
  ];
  replacePlanningScene({
    areas: [{ ...item, id: 'area', planType: 2, points: box(150, -480) }],
    areaPaths: [],
    lines: [],
    walls: [{ ...item, id: 'wall', x: 345, y: -250, width: 40, height: 10, rotation: Math.PI / 2 }],
  });
  setDynamicRaster({ ...item, imageBitmap: drawImage(40, '#ff8800'), originX: 18, originY: 33 });
  setDynamicDrivingPath({ ...item, points: box(340, -20).slice(0, 2) });
  upsertRobots([{ ...item, id: 'robot', x: 370, y: -30, angle: Math.PI / 2, imageKey: '' }]);
}

/**
 * Replaces two hundred times, faster than it is drawn, all that is drawn from pictures, images and paths
 * of its own.
 */
export async function replaceAll(manager: SceneManager) {
  const { replacePlanningScene, setDynamicDrivingPath, setDynamicRaster, upsertRobots } =
    useLiveOverlayStore.getState();
  for (let round = 0; round < 200; round++) {
    const points = [0, 1, 2, 3].map((i) => ({
      x: 100 + 60 * Math.cos(i + round),
      y: -200 + 60 * Math.sin(i + round),
    }));
    replacePlanningScene({
      areas: [{ ...item, id: 'area', planType: 2, points }],
      areaPaths: [{ ...item, paths: [points] }],
      lines: [{ ...item, id: 'line', planType: 6, points, vertexAngles: [] }],
      walls: [{ ...item, id: 'wall', x: 50, y: -90, width: 90, height: 9, rotation: round }],
    });
    setDynamicDrivingPath({ ...item, points });
    const image = drawImage(20, `rgb(${round}, 0, 0)`);
    setDynamicRaster({ ...item, imageBitmap: image, originX: 18, originY: 33 });
    manager.setCleanAreaJobImages([{ jobImgUrl: image, originX: 15, originY: 25 }]);
    manager.setGraphics(manager.graphics.map((zone) => ({ ...zone, name: `${round}` })));
    // It glides on, so that each frame is drawn.
    upsertRobots([
      { ...item, id: 'robot', x: round, y: -50, angle: 0, imageKey: '', version: round },
    ]);
    await pause(round % 25);
  }
}
