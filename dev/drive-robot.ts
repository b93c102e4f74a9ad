import { useLiveOverlayStore } from '@/src/skiav1/scene/live-overlay-store';

/** A robot that goes round the building, or the hall, in a minute and reports ten times a second. */
export function driveRobot() {
  const timer = setInterval(() => {
    const now = Date.now();
    const angle = (now / 60_000) * 2 * Math.PI;
    useLiveOverlayStore.getState().upsertRobots([
      {
        id: 'robot',
        mapId: '',
        x: 700 + 600 * Math.cos(angle),
        y: -600 + 500 * Math.sin(angle),
        angle: angle + Math.PI / 2,
        imageKey: '',
        visible: true,
        version: now,
        updatedAt: now,
      },
    ]);
  }, 100);
  return () => clearInterval(timer);
}
